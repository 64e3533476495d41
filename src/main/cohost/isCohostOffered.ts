import type { Launcher } from '../launcher.ts';

/**
 * Whether this account can use the co-host. In development, every account can. In a release, the web service
 * decides.
 */
export async function isCohostOffered({
  isPackaged,
  getFeatureFlags,
  session,
}: Pick<Launcher, 'isPackaged' | 'getFeatureFlags' | 'session'>): Promise<boolean> {
  if (!isPackaged) return true;
  const { aiHost, aiHostUsers } = await getFeatureFlags();
  return aiHost === true || (Array.isArray(aiHostUsers) && aiHostUsers.includes(session.userId));
}
