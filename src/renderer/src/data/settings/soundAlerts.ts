import type { SoundRule, SoundsState, SoundTrigger } from '../../../../shared/records/sounds.ts';
import { createStore, useStore } from '../createStore.ts';
import { readSoundLibrary, readSoundRules } from './readSounds.ts';

interface SoundAlerts extends SoundsState {
  isLoading: boolean;
}

let changes = 0;
const alerts = createStore<SoundAlerts>({ library: [], rules: [], isLoading: true }, () => {
  let isFollowed = true;
  const load = async () => {
    const before = changes;
    const read = await window.api?.getSounds();
    // What the streamer has changed meanwhile is newer.
    if (!isFollowed) return;
    if (changes !== before) return loadSoon();
    alerts.set({
      library: readSoundLibrary(read?.library ?? []),
      rules: readSoundRules(read?.rules ?? []),
      isLoading: false,
    });
  };
  let retry: ReturnType<typeof setTimeout> | undefined;
  // Rules that nobody could read must not be overwritten.
  const loadSoon = () => {
    clearTimeout(retry);
    void load().catch(() => (retry = setTimeout(loadSoon, 1_000)));
  };
  loadSoon();
  // The next edit would put the old rules over the account's.
  const stopHearing = window.desktop?.ipc.on('studio:copy-applied', (key) => {
    if (key === 'sound-effects') loadSoon();
  });
  return () => {
    isFollowed = false;
    clearTimeout(retry);
    stopHearing?.();
  };
});
/** Which sound plays when, for all games, and the streamer's own sounds. */
export const useSoundAlerts = () => useStore(alerts);

function changeRules(step: (rules: readonly SoundRule[]) => SoundRule[]) {
  if (alerts.get().isLoading) return;
  changes += 1;
  const { rules: former } = alerts.get();
  const rules = step(former);
  alerts.change({ rules });
  // Others may have arrived from the account: only what differs changes.
  void window.api?.setSoundRules(rules, [...former]).catch(() => {});
}

const newSoundRuleId = () =>
  `r_${Date.now().toString(36)}_${Math.random().toString(36).slice(2, 6).padEnd(4, '0')}`;

export const addSoundRule = (rule: {
  gameId: string;
  actionId?: string;
  soundId: string;
  trigger: SoundTrigger;
}) => changeRules((rules) => [...rules, { id: newSoundRuleId(), ...rule, volume: 100, cooldownMs: 400 }]);

export const changeSoundRule = (ruleId: string, part: Partial<SoundRule>) =>
  changeRules((rules) => rules.map((rule) => (rule.id === ruleId ? { ...rule, ...part } : rule)));

export const removeSoundRule = (ruleId: string) =>
  changeRules((rules) => rules.filter(({ id }) => id !== ruleId));

/** On the stream, as viewers would hear it. */
export const testSound = ({ soundId, volume }: Pick<SoundRule, 'soundId' | 'volume'>) =>
  window.api?.testSound(soundId, volume);

export function renameSound(soundId: string, typed: string) {
  const name = typed.trim();
  if (name === '') return;
  changes += 1;
  alerts.change({
    library: alerts.get().library.map((sound) => (sound.id === soundId ? { ...sound, name } : sound)),
  });
  void window.api?.renameSound(soundId, name).catch(() => {});
}

/** With every rule that plays it, in all games. */
export async function deleteSound(soundId: string) {
  if (!(await window.api?.deleteSound(soundId).catch(() => false))) return;
  changes += 1;
  const { library, rules } = alerts.get();
  const isOther = (rule: SoundRule) => rule.soundId !== soundId;
  alerts.change({ library: library.filter(({ id }) => id !== soundId), rules: rules.filter(isOther) });
}
