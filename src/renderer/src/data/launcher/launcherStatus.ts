import { type UnknownRecord, asRecord, isRecord, asText } from '../../../../shared/fields.ts';
import { isHigherVersion } from '../../../../shared/versions.ts';
import { useStreamer } from '../account/accountSession.ts';
import { createStore, useStore } from '../createStore.ts';
import { callWebService } from '../account/webService.ts';

const POLL_EVERY_MS = 90_000;

/** A notice that the web service shows to all streamers. Missing texts are empty. */
export interface LauncherNotice {
  id: string;
  title: string;
  body: string;
  /** "critical" or "warning". Anything else is a normal notice. */
  severity: string;
  tag: string;
  /** When the notice was written, as an ISO time. */
  created_at: string;
  /** The target of the notice's button. */
  action_url: string;
  action_label: string;
}

/** Whether a game can be played now. `message` explains why not. */
export interface GameStatus {
  status: 'active' | 'maintenance' | 'hidden';
  message: string | null;
}

/** Data that the web service sends to all launchers. */
export interface LauncherStatus {
  banner: LauncherNotice | null;
  notices: readonly LauncherNotice[];
  /** The status of games that aren't available, by the game's id. Other games are active. */
  games: ReadonlyMap<string, GameStatus>;
  /**
   * Settings that can be changed from the web service. They aren't validated: each reader must check its own.
   */
  config: Readonly<UnknownRecord>;
}

const launcherStatus = createStore<LauncherStatus>(
  { banner: null, notices: [], games: new Map(), config: {} },
  pollLauncherStatus,
);

/**
 * Returns the status, or the part of it that `select` returns. It is updated while a component uses it. If a
 * request fails, the previous status is kept.
 */
export function useLauncherStatus(): LauncherStatus;
export function useLauncherStatus<Part>(select: (status: LauncherStatus) => Part): Part;
export function useLauncherStatus<Part>(select?: (status: LauncherStatus) => Part) {
  return useStore(launcherStatus, (current) => (select ? select(current) : current));
}

/**
 * Keeps the status up to date while the launcher is open, even if no component uses it. The web service may
 * require a newer launcher at any time.
 */
export const keepPollingLauncherStatus = () => launcherStatus.subscribe(() => {});

function readNotice(raw: unknown): LauncherNotice | null {
  if (!isRecord(raw)) return null;
  const text = (field: keyof LauncherNotice) => asText(raw[field]) ?? '';
  return {
    id: typeof raw.id === 'number' ? String(raw.id) : text('id'),
    title: text('title'),
    body: text('body'),
    severity: text('severity'),
    tag: text('tag'),
    created_at: text('created_at'),
    action_url: text('action_url'),
    action_label: text('action_label'),
  };
}

const readGameStatus = (raw: unknown): GameStatus => {
  const { status: rawStatus, message } = asRecord(raw);
  return {
    status: rawStatus === 'maintenance' || rawStatus === 'hidden' ? rawStatus : 'active',
    message: asText(message),
  };
};

/** Reads the fields that are valid. The others keep their previous values. */
export function readLauncherStatus(response: unknown): Partial<LauncherStatus> {
  if (!isRecord(response)) return {};
  const { notices, games, config } = response;
  return {
    ...('banner' in response && { banner: readNotice(response.banner) }),
    ...(Array.isArray(notices) && { notices: notices.map(readNotice).filter((notice) => notice !== null) }),
    ...(isRecord(games) && {
      games: new Map(Object.entries(games).map(([id, raw]) => [id, readGameStatus(raw)])),
    }),
    ...(isRecord(config) && { config }),
  };
}

function pollLauncherStatus() {
  let isConnected = true;
  const loadStatus = async () => {
    const { ok, body } = await callWebService('/api/launcher/status');
    if (!ok || !isConnected) return;
    const statusParts = readLauncherStatus(body);
    launcherStatus.change(statusParts);
    if (statusParts.config) await updateIfTooOld(statusParts.config['min-version']);
  };
  const poll = () => void loadStatus().catch(() => {});
  poll();
  const timer = setInterval(poll, POLL_EVERY_MS);
  return () => {
    isConnected = false;
    clearInterval(timer);
  };
}

let lastRequiredVersion: string | undefined;

/**
 * Looks for an update if the web service requires a newer launcher. Does so only once for each required
 * version.
 */
async function updateIfTooOld(requiredVersion: unknown) {
  if (
    typeof requiredVersion !== 'string' ||
    requiredVersion === lastRequiredVersion ||
    !/^\d+(\.\d+)*$/.test(requiredVersion)
  )
    return;
  lastRequiredVersion = requiredVersion;
  const currentVersion = await window.api?.getAppVersion();
  if (currentVersion && isHigherVersion(requiredVersion, currentVersion))
    await window.api?.checkForLauncherUpdate();
}

/** Functions that the web service can switch on. `aiHost` is the co-host. */
export interface FeatureFlags {
  rooms: boolean;
  coach: boolean;
  aiHost: boolean;
}

/** Reads the functions that are switched on for this account. */
export function readFeatureFlags(config: Readonly<UnknownRecord>, userId: string): FeatureFlags {
  const flags = isRecord(config.flags) ? config.flags : {};
  const userIds = Array.isArray(flags.aiHostUsers) ? flags.aiHostUsers : [];
  const aiHost = flags.aiHost === true || (userId !== '' && userIds.includes(userId));
  return { rooms: flags.rooms === true, coach: flags.coach === true || aiHost, aiHost };
}

export function useFeatureFlags(): FeatureFlags {
  const { userId } = useStreamer();
  return readFeatureFlags(
    useLauncherStatus(({ config }) => config),
    userId,
  );
}
