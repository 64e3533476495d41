/** Missing in the types, as it is in other browsers. */
const { userAgentData } = navigator as { userAgentData?: { platform: string } };

/** The system that the launcher runs on; "" where it can't be told. */
export const PLATFORM = userAgentData?.platform || navigator.platform || '';

/** What helps us to understand a report. */
export interface Diagnostics {
  appVersion?: string;
  platform?: string;
  /** Ids. */
  installedGames?: readonly string[];
}

/** Empty where the launcher can't tell. */
export async function collectDiagnostics(): Promise<Diagnostics> {
  try {
    const [appVersion, installedGames = []] = await Promise.all([
      window.api?.getAppVersion(),
      window.api?.getInstalledGames(),
    ]);
    return { ...(appVersion && { appVersion }), ...(PLATFORM && { platform: PLATFORM }), installedGames };
  } catch {
    return {};
  }
}
