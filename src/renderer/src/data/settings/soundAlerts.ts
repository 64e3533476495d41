import type { SoundRule, SoundsState, SoundTrigger } from '../../../../shared/records/sounds.ts';
import { createStore, useStore } from '../createStore.ts';
import { recordOwnRemoval } from '../ownRemovals.ts';
import { readSoundLibrary, readSoundRules } from './readSounds.ts';

interface SoundAlerts extends SoundsState {
  isLoading: boolean;
}

let changeCount = 0;
const soundAlerts = createStore<SoundAlerts>({ library: [], rules: [], isLoading: true }, () => {
  let isConnected = true;
  const load = async () => {
    const countBefore = changeCount;
    const storedSounds = await window.api?.getSounds();
    if (!isConnected) return;
    // If the streamer has changed something during the request, this response is outdated.
    if (changeCount !== countBefore) return loadOrRetry();
    soundAlerts.set({
      library: readSoundLibrary(storedSounds?.library ?? []),
      rules: readSoundRules(storedSounds?.rules ?? []),
      isLoading: false,
    });
  };
  let retryTimer: ReturnType<typeof setTimeout> | undefined;
  // Keep `isLoading` until the rules have been read. Otherwise the streamer's next change would overwrite the
  // stored ones.
  const loadOrRetry = () => {
    clearTimeout(retryTimer);
    void load().catch(() => (retryTimer = setTimeout(loadOrRetry, 1_000)));
  };
  loadOrRetry();
  // This event means that the account's settings have been loaded. Read the rules again: otherwise, the
  // streamer's next change would save the old ones.
  const stopSyncListener = window.desktop?.ipc.on('studio:copy-applied', (key) => {
    if (key === 'sound-effects') loadOrRetry();
  });
  return () => {
    isConnected = false;
    clearTimeout(retryTimer);
    stopSyncListener?.();
  };
});
/** The rules that decide when a sound plays, for all games, and the sounds that the streamer has added. */
export const useSoundAlerts = () => useStore(soundAlerts);

function changeRules(update: (rules: readonly SoundRule[]) => SoundRule[]) {
  if (soundAlerts.get().isLoading) return;
  changeCount += 1;
  const { rules: previousRules } = soundAlerts.get();
  const rules = update(previousRules);
  soundAlerts.change({ rules });
  // The main process changes only what differs from `previousRules`, because the account may have sent other
  // changes in the meantime.
  void window.api?.setSoundRules(rules, [...previousRules]).catch(() => {});
}

const newSoundRuleId = () =>
  `r_${Date.now().toString(36)}_${Math.random().toString(36).slice(2, 6).padEnd(4, '0')}`;

export const addSoundRule = (rule: {
  gameId: string;
  actionId?: string;
  soundId: string;
  trigger: SoundTrigger;
}) => changeRules((rules) => [...rules, { id: newSoundRuleId(), ...rule, volume: 100, cooldownMs: 400 }]);

export const changeSoundRule = (ruleId: string, changes: Partial<SoundRule>) =>
  changeRules((rules) => rules.map((rule) => (rule.id === ruleId ? { ...rule, ...changes } : rule)));

export function removeSoundRule(ruleId: string) {
  recordOwnRemoval(ruleId);
  changeRules((rules) => rules.filter(({ id }) => id !== ruleId));
}

/** Plays a sound on the stream, as viewers will hear it. */
export const testSound = ({ soundId, volume }: Pick<SoundRule, 'soundId' | 'volume'>) =>
  window.api?.testSound(soundId, volume);

export function renameSound(soundId: string, newName: string) {
  const name = newName.trim();
  if (name === '') return;
  changeCount += 1;
  soundAlerts.change({
    library: soundAlerts.get().library.map((sound) => (sound.id === soundId ? { ...sound, name } : sound)),
  });
  void window.api?.renameSound(soundId, name).catch(() => {});
}

/** Deletes a sound and all rules that play it. */
export async function deleteSound(soundId: string) {
  if (!(await window.api?.deleteSound(soundId).catch(() => false))) return;
  changeCount += 1;
  const { library, rules } = soundAlerts.get();
  const usesOtherSound = (rule: SoundRule) => rule.soundId !== soundId;
  for (const rule of rules) if (!usesOtherSound(rule)) recordOwnRemoval(rule.id);
  soundAlerts.change({
    library: library.filter(({ id }) => id !== soundId),
    rules: rules.filter(usesOtherSound),
  });
}
