import type { SupabaseClient } from '@supabase/supabase-js';
import { isRecord } from '../../../../shared/fields.ts';
import { getAppPrefs, keepAppPrefs, normaliseAppPrefs, type AppPrefs } from './appPrefs.ts';
import { applyStudioPrefs, readStudioPrefs } from './studioPrefs.ts';
import { supabaseClient } from '../account/supabaseClient.ts';
import {
  claimStamps,
  markOf,
  ownsStamps,
  readStamp,
  timeAfter,
  writeStamp,
  type SyncStamp,
} from './syncStamps.ts';

export const MAIN_HELD_SETTING_KEYS = [
  'gift-bindings',
  'game-actions',
  'overlay-layouts',
  'sound-effects',
  'game-prefs',
] as const;
export const SYNCED_SETTING_KEYS = [...MAIN_HELD_SETTING_KEYS, 'studio-prefs', 'app-prefs'] as const;

export type SettingKey = (typeof SYNCED_SETTING_KEYS)[number];
type MainHeldKey = (typeof MAIN_HELD_SETTING_KEYS)[number];

/** Changes come in bursts: a slider, a text being typed. */
const QUIET_MS = 2_000;
const RETRY_MS = 60_000;

/** One setting's document in the account. */
interface UserSettingRow {
  key: string;
  value: unknown;
  updated_at: string;
}

/** One signed-in account. What began for another one ends when it sees that this has changed. */
interface Sync {
  client: SupabaseClient;
  userId: string;
  waiting: Map<SettingKey, ReturnType<typeof setTimeout>>;
  retry?: ReturnType<typeof setTimeout>;
  reconciling?: Promise<void>;
  stopListening(): void;
}

let sync: Sync | null = null;

const isMainHeld = (key: SettingKey): key is MainHeldKey =>
  (MAIN_HELD_SETTING_KEYS as readonly string[]).includes(key);

async function readLocalSetting(key: SettingKey): Promise<object | null> {
  if (key === 'app-prefs') return getAppPrefs();
  if (key === 'studio-prefs') return readStudioPrefs();
  return (await window.api?.cloudGetLocal(key)) ?? null;
}

/** Answers whether this computer now has the account's version. */
async function applySetting(key: SettingKey, value: unknown): Promise<boolean> {
  if (isMainHeld(key)) return isRecord(value) && (await window.api?.cloudApply(key, value)) === true;
  if (key === 'app-prefs') keepAppPrefs(normaliseAppPrefs(value));
  else applyStudioPrefs(value);
  return true;
}

interface Versions {
  /** When the account's version was saved; null when it has none, NaN when that can't be read. */
  remote: number | null;
  /** What this computer has; null when that is missing or damaged. */
  mark: string | null;
  stamp: SyncStamp;
}

/** The newer version wins; of versions equally old, the one that has been changed since. */
export function chooseStep({ remote, mark, stamp }: Versions): 'apply' | 'upload' | 'none' {
  if (mark === null) return remote === null ? 'none' : 'apply';
  if (remote === null) return 'upload';
  if (stamp.time === null || remote > stamp.time) return 'apply';
  return remote < stamp.time || (stamp.mark !== null && stamp.mark !== mark) ? 'upload' : 'none';
}

async function pushSetting(own: Sync, key: SettingKey, value: object) {
  const mark = await markOf(value);
  const updated_at = timeAfter(readStamp(key));
  const { error } = await own.client
    .from('user_settings')
    .upsert({ user_id: own.userId, key, value, updated_at }, { onConflict: 'user_id,key' });
  if (error) tryAgainLater(own);
  else if (ownsStamps(own.userId) && Date.parse(updated_at) > (readStamp(key).time ?? 0)) {
    writeStamp(key, updated_at, mark);
  }
}

function tryAgainLater(own: Sync) {
  clearTimeout(own.retry);
  if (own === sync) own.retry = setTimeout(() => void syncSettings(), RETRY_MS);
}

async function reconcile(own: Sync) {
  const { data, error } = await own.client
    .from('user_settings')
    .select('key,value,updated_at')
    .eq('user_id', own.userId);
  if (error) return tryAgainLater(own);
  const rows = new Map((data as UserSettingRow[]).map((row) => [row.key, row]));
  for (const key of SYNCED_SETTING_KEYS) {
    if (own !== sync) return;
    try {
      await reconcileSetting(own, key, rows.get(key));
    } catch (failure) {
      console.error(`The setting ${key} could not be brought to the account or from it`, failure);
    }
  }
}

async function reconcileSetting(own: Sync, key: SettingKey, row: UserSettingRow | undefined) {
  const local = await readLocalSetting(key);
  const mark = local && (await markOf(local));
  const step = chooseStep({ remote: row ? Date.parse(row.updated_at) : null, mark, stamp: readStamp(key) });
  if (own !== sync) return;
  if (step === 'upload' && local) await pushSetting(own, key, local);
  if (step !== 'apply' || !row) return;
  clearTimeout(own.waiting.get(key));
  if (!(await applySetting(key, row.value))) return;
  const applied = await readLocalSetting(key);
  if (ownsStamps(own.userId)) writeStamp(key, row.updated_at, applied && (await markOf(applied)));
}

/** Brings the account's settings and this computer's together. Never fails; what didn't work is tried again. */
export function syncSettings(): Promise<void> {
  const own = sync;
  if (!own) return Promise.resolve();
  own.reconciling ??= reconcile(own)
    .catch(() => tryAgainLater(own))
    .finally(() => (own.reconciling = undefined));
  return own.reconciling;
}

/** Brings a changed document to the account, once it has stopped changing. */
export function queueSettingPush(key: SettingKey, value: object) {
  const own = sync;
  if (!own) return;
  clearTimeout(own.waiting.get(key));
  const push = () => void pushSetting(own, key, value).catch(() => tryAgainLater(own));
  own.waiting.set(key, setTimeout(push, QUIET_MS));
}

/** Changes some preferences, here and on the account's other computers. */
export function setAppPrefs(patch: Partial<AppPrefs>) {
  keepAppPrefs({ ...getAppPrefs(), ...patch });
  queueSettingPush('app-prefs', getAppPrefs());
}

export function startSettingsSync(userId: string) {
  if (!supabaseClient || sync?.userId === userId) return;
  stopSettingsSync();
  claimStamps(userId, SYNCED_SETTING_KEYS);
  const stopChanges = window.api?.onCloudLocalChanged(({ key, data }) => queueSettingPush(key, data));
  const online = () => void syncSettings();
  window.addEventListener('online', online);
  sync = {
    client: supabaseClient,
    userId,
    waiting: new Map(),
    stopListening() {
      stopChanges?.();
      window.removeEventListener('online', online);
    },
  };
  void syncSettings();
}

export function stopSettingsSync() {
  sync?.stopListening();
  sync?.waiting.forEach(clearTimeout);
  clearTimeout(sync?.retry);
  sync = null;
}
