import { useSoundAlerts } from '../../../data/settings/soundAlerts.ts';
import { useBundledSounds } from '../../../data/settings/bundledSounds.ts';

/**
 * Returns a function that finds the name of a sound. If the sound no longer exists, the function returns the
 * sound's id if it was a built-in one, and "" if it was one of the streamer's own.
 */
export function useGetSoundName(): (soundId: string) => string {
  const { library } = useSoundAlerts();
  const { recordedSounds, synthesizedSounds } = useBundledSounds();
  return (soundId) => {
    const [, soundSet, soundName = ''] = /^(pack|builtin):(.*)$/s.exec(soundId) ?? [];
    if (!soundSet) return library.find(({ id }) => id === soundId)?.name ?? '';
    return (
      (soundSet === 'pack' ? recordedSounds : synthesizedSounds).find(({ id }) => id === soundName)?.label ??
      soundName
    );
  };
}
