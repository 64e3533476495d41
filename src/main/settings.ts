/**
 * Every address and key of the world outside. The environment wins over what the release was built with;
 * nothing else in the code knows an address.
 */
export interface Settings {
  /** The web service, without a trailing slash. */
  siteUrl: string;
  /** The realtime server, without a trailing slash. */
  realtimeUrl: string;
  /** The accounts service: accounts, tables and file storage. */
  accountsUrl: string;
  /** The accounts service's public key. */
  accountsKey: string;
  /** Module that talks to TikTok LIVE; the practice room's in development. */
  liveClient: string;
}

/** Where the environment names each setting. */
export const SETTING_VARIABLES = {
  siteUrl: 'ZANDERLOOP_SITE_URL',
  realtimeUrl: 'ZANDERLOOP_REALTIME_URL',
  accountsUrl: 'ZANDERLOOP_ACCOUNTS_URL',
  accountsKey: 'ZANDERLOOP_ACCOUNTS_KEY',
  liveClient: 'ZANDERLOOP_LIVE_CLIENT',
} as const satisfies Record<keyof Settings, string>;

/** Filled in by the release build. */
declare const __RELEASE_SETTINGS__: Partial<Settings> | undefined;

export function readSettings(
  environment: Record<string, string | undefined>,
  release: Partial<Settings> = typeof __RELEASE_SETTINGS__ === 'undefined' ? {} : __RELEASE_SETTINGS__,
): Settings {
  const read = (key: keyof Settings) =>
    (environment[SETTING_VARIABLES[key]] || release[key] || '').replace(/\/+$/, '');
  return {
    siteUrl: read('siteUrl'),
    realtimeUrl: read('realtimeUrl'),
    accountsUrl: read('accountsUrl'),
    accountsKey: read('accountsKey'),
    liveClient: read('liveClient'),
  };
}
