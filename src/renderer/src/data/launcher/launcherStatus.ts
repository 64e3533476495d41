import { type Fields, fieldsOf, isRecord, textOf } from '../../../../shared/fields.ts';
import { isHigherVersion } from '../../../../shared/versions.ts';
import { useStreamer } from '../account/accountSession.ts';
import { createStore, useStore } from '../createStore.ts';
import { callWebService } from '../account/webService.ts';

const POLL_MS = 90_000;

/** A piece of news from the web service. Texts that it leaves out are empty. */
export interface LauncherNotice {
  id: string;
  title: string;
  body: string;
  /** `critical`, `warning`, or anything else for a mere hint. */
  severity: string;
  tag: string;
  /** ISO time. */
  created_at: string;
  /** For `openActionLink`. */
  action_url: string;
  action_label: string;
}

export interface GameStatus {
  status: 'active' | 'maintenance' | 'hidden';
  message: string | null;
}

/** What the web service tells all launchers at once. */
export interface LauncherStatus {
  banner: LauncherNotice | null;
  notices: readonly LauncherNotice[];
  /** Single games' availability, by id. What isn't named is active. */
  games: ReadonlyMap<string, GameStatus>;
  /** Remote settings; each reader checks its own. */
  config: Readonly<Fields>;
}

const status = createStore<LauncherStatus>(
  { banner: null, notices: [], games: new Map(), config: {} },
  follow,
);

/** Up to date for as long as somebody uses it; what fails leaves the last good answer. */
export function useLauncherStatus(): LauncherStatus;
export function useLauncherStatus<Part>(select: (status: LauncherStatus) => Part): Part;
export function useLauncherStatus<Part>(select?: (status: LauncherStatus) => Part) {
  return useStore(status, (now) => (select ? select(now) : now));
}

/** For as long as the launcher is open, whatever it shows: the web service may demand a newer one at any time. */
export const keepLauncherStatusFresh = () => status.subscribe(() => {});

function readNotice(raw: unknown): LauncherNotice | null {
  if (!isRecord(raw)) return null;
  const text = (field: keyof LauncherNotice) => textOf(raw[field]) ?? '';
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

const readGame = (raw: unknown): GameStatus => {
  const { status: named, message } = fieldsOf(raw);
  return {
    status: named === 'maintenance' || named === 'hidden' ? named : 'active',
    message: textOf(message),
  };
};

/** The parts that the answer carries in a usable form, each whole. */
export function readLauncherStatus(answer: unknown): Partial<LauncherStatus> {
  if (!isRecord(answer)) return {};
  const { notices, games, config } = answer;
  return {
    ...('banner' in answer && { banner: readNotice(answer.banner) }),
    ...(Array.isArray(notices) && { notices: notices.map(readNotice).filter((notice) => notice !== null) }),
    ...(isRecord(games) && {
      games: new Map(Object.entries(games).map(([id, raw]) => [id, readGame(raw)])),
    }),
    ...(isRecord(config) && { config }),
  };
}

function follow() {
  let isFollowed = true;
  const ask = async () => {
    const { ok, body } = await callWebService('/api/launcher/status');
    if (!ok || !isFollowed) return;
    const parts = readLauncherStatus(body);
    status.change(parts);
    if (parts.config) await demandVersion(parts.config['min-version']);
  };
  const poll = () => void ask().catch(() => {});
  poll();
  const timer = setInterval(poll, POLL_MS);
  return () => {
    isFollowed = false;
    clearInterval(timer);
  };
}

let demanded: string | undefined;

/** A launcher that is older than the web service can bear looks for its update at once; for each version, once. */
async function demandVersion(version: unknown) {
  if (typeof version !== 'string' || version === demanded || !/^\d+(\.\d+)*$/.test(version)) return;
  demanded = version;
  const running = await window.api?.getAppVersion();
  if (running && isHigherVersion(version, running)) await window.api?.checkForLauncherUpdate();
}

export interface FeatureFlags {
  rooms: boolean;
  coach: boolean;
  aiHost: boolean;
}

/** What is switched on for this account from afar. Only a plain true counts. */
export function readFeatureFlags(config: Readonly<Fields>, userId: string): FeatureFlags {
  const flags = isRecord(config.flags) ? config.flags : {};
  const chosen = Array.isArray(flags.aiHostUsers) ? flags.aiHostUsers : [];
  const aiHost = flags.aiHost === true || (userId !== '' && chosen.includes(userId));
  return { rooms: flags.rooms === true, coach: flags.coach === true || aiHost, aiHost };
}

export function useFeatureFlags(): FeatureFlags {
  const { userId } = useStreamer();
  return readFeatureFlags(
    useLauncherStatus(({ config }) => config),
    userId,
  );
}
