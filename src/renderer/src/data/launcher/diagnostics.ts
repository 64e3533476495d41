/** Only available in Chromium, so TypeScript doesn't know it. */
const { userAgentData } = navigator as { userAgentData?: { platform: string } };

/** The operating system, e.g. "Windows". "" if it is unknown. */
export const PLATFORM = userAgentData?.platform || navigator.platform || '';

/** Information about the launcher that streamers can add to a report. */
export interface Diagnostics {
  appVersion?: string;
  platform?: string;
  /** The ids of the installed games. */
  installedGames?: readonly string[];
}

/** Returns an empty object if the information isn't available. */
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
