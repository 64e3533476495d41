import type { Handlers } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';
import type { DynamicActions } from '../playground/dynamicActions.ts';
import type { GameSettings } from '../stores/gameSettings.ts';
import type { SoundEffects } from '../stores/soundEffects.ts';
import { playOnStream } from './actionSounds.ts';
import { buildSoundConfig, readVolume } from './soundConfig.ts';

export interface OverlaySoundsNeeds {
  sounds: SoundEffects;
  gameSettings: GameSettings;
  dynamicActions: DynamicActions;
}

/** Keeps the pages that play the sound alerts up to date with what plays, and when. */
export function createOverlaySounds(
  { surfaces, game }: Pick<Launcher, 'surfaces' | 'game'>,
  needs: OverlaySoundsNeeds,
): Pick<Handlers, 'sounds:request' | 'sounds:test'> {
  const { sounds, gameSettings, dynamicActions } = needs;
  const pushSoundConfig = () =>
    surfaces.toEachOverlay('sounds:config', ({ soundFiles }) =>
      buildSoundConfig(soundFiles, { ...needs, game }),
    );
  game.watch(pushSoundConfig);
  dynamicActions.watch(pushSoundConfig);
  sounds.onChange(pushSoundConfig);
  gameSettings.onTriggers(pushSoundConfig);

  return {
    'sounds:request': pushSoundConfig,
    'sounds:test': (_sender, soundId, volume) =>
      playOnStream({ surfaces }, sounds, soundId, readVolume(volume)),
  };
}
