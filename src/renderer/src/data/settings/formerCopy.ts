import { type FormerCopy, SETTING_KEYS } from '../../../../shared/records/launcher.ts';
import { readStored, writeStored } from '../storedText.ts';
import { getAppPrefs } from './appPrefs.ts';
import { readStudioPrefs } from './studioPrefs.ts';

const OWNER = 'zl-sync-owner';
const TIME = 'zl-sync-';
const MARK = 'zl-sync-seen-';

/** What launchers before this one have kept here of the account's settings. */
export const readFormerCopy = (): FormerCopy => ({
  owner: readStored(OWNER),
  times: Object.fromEntries(
    SETTING_KEYS.flatMap((key) => {
      const time = readStored(TIME + key);
      return time === null ? [] : [[key, time]];
    }),
  ),
  prefs: { 'studio-prefs': { ...readStudioPrefs() }, 'app-prefs': { ...getAppPrefs() } },
});

/** The main process has it now. */
export function forgetFormerCopy() {
  writeStored(OWNER, null);
  for (const key of SETTING_KEYS) {
    writeStored(TIME + key, null);
    writeStored(MARK + key, null);
  }
}
