import type { Launcher } from '../launcher.ts';

/** Whether this account may have a co-host: everybody while developing, else whom the web service names. */
export async function isCohostOffered({
  isPackaged,
  flags,
  session,
}: Pick<Launcher, 'isPackaged' | 'flags' | 'session'>): Promise<boolean> {
  if (!isPackaged) return true;
  const { aiHost, aiHostUsers } = await flags();
  return aiHost === true || (Array.isArray(aiHostUsers) && aiHostUsers.includes(session.userId));
}
