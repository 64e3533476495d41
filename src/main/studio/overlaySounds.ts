import type { Clock } from '../clock.ts';
import type { Handlers } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';
import type { DynamicActions } from '../playground/dynamicActions.ts';
import type { GameSettings } from '../stores/gameSettings.ts';
import type { SoundEffects } from '../stores/soundEffects.ts';
import { playOnStream } from './actionSounds.ts';
import { buildSoundConfig, readVolume } from './soundConfig.ts';

/** One answer serves all who ask within this time: on the web link, a stranger may ask without end. */
const ANSWER_MS = 50;

export interface OverlaySoundsNeeds {
  sounds: SoundEffects;
  gameSettings: GameSettings;
  dynamicActions: DynamicActions;
}

/** Keeps the pages that play the sound alerts up to date with what plays, and when. */
export function createOverlaySounds(
  { surfaces, game }: Pick<Launcher, 'surfaces' | 'game'>,
  needs: OverlaySoundsNeeds,
  clock: Pick<Clock, 'after'>,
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

  let isAsked = false;
  return {
    'sounds:request'() {
      if (isAsked) return;
      isAsked = true;
      clock.after(ANSWER_MS, () => {
        isAsked = false;
        pushSoundConfig();
      });
    },
    'sounds:test': (_sender, soundId, volume) =>
      playOnStream({ surfaces }, sounds, soundId, readVolume(volume)),
  };
}
