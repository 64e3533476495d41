import { useSoundAlerts } from '../../../data/settings/soundAlerts.ts';
import { useSoundSets } from '../../../data/settings/soundSets.ts';

/** What a sound is called; one that is gone from its set by its id, one that is gone from the library not at all. */
export function useSoundName(): (soundId: string) => string {
  const { library } = useSoundAlerts();
  const { pack, synth } = useSoundSets();
  return (soundId) => {
    const [, set, name = ''] = /^(pack|builtin):(.*)$/s.exec(soundId) ?? [];
    if (!set) return library.find(({ id }) => id === soundId)?.name ?? '';
    return (set === 'pack' ? pack : synth).find(({ id }) => id === name)?.label ?? name;
  };
}
