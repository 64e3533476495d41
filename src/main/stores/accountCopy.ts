import { type Fields, isRecord } from '../../shared/fields.ts';
import type { CloudLocalChange } from '../../shared/records/launcher.ts';
import { type Clock, systemClock } from '../clock.ts';
import type { Handlers } from '../hub/handlers.ts';
import type { SettingsFile } from './settingsFile.ts';

interface CopiedStore {
  file: SettingsFile;
  /** The account's content has taken the place of the file's. */
  onApplied?(): void;
}

/** The stores that the account has a copy of, by the names that the page knows them by. */
export type Copied = Partial<Record<CloudLocalChange['key'], CopiedStore>>;

/** A slider on its way is always a step ahead of the file: only where it stops is told, and not 2 MB at each step. */
const QUIET_MS = 500;

/**
 * The launcher page brings these stores to the streamer's account and back. It hears of every change that did not
 * come from there, once the file has it. A content that may lack something never reaches the account.
 */
export function createAccountCopy(
  stores: Copied,
  tell: {
    changed: (change: CloudLocalChange) => void;
    applied: (key: CloudLocalChange['key']) => void;
  },
  clock: Clock = systemClock,
): Pick<Handlers, 'cloud:get-local' | 'cloud:apply'> {
  const copied = new Map<unknown, CopiedStore>(Object.entries(stores));
  /** What the account is known to have. */
  const agreed = new Map<unknown, Fields>();

  for (const [key, { file }] of Object.entries(stores) as [CloudLocalChange['key'], CopiedStore][]) {
    let stopWaiting = () => {};
    const report = () => {
      const data = file.content();
      if (!file.isSaved() || !file.isComplete() || agreed.get(key) === data) return;
      agreed.set(key, data);
      tell.changed({ key, data });
    };
    file.onSaved(() => {
      stopWaiting();
      stopWaiting = clock.after(QUIET_MS, report);
    });
  }

  return {
    async 'cloud:get-local'(_sender, key) {
      const file = copied.get(key)?.file;
      // Another launcher may have saved since.
      await file?.saved();
      return file?.isComplete() ? file.content() : null;
    },
    async 'cloud:apply'(_sender, key, content) {
      const store = copied.get(key);
      if (!store || !isRecord(content)) return false;
      store.file.replace(content);
      agreed.set(key, content);
      store.onApplied?.();
      tell.applied(key as CloudLocalChange['key']);
      return store.file.saved();
    },
  };
}
