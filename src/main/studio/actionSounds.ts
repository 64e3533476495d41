import type { Clock } from '../clock.ts';
import type { Launcher } from '../launcher.ts';
import type { SoundEffects } from '../stores/soundEffects.ts';
import { readCooldown, readVolume, soundSource } from './soundConfig.ts';

/** Plays a sound at once, wherever widgets show. */
export const playOnStream = (
  { surfaces }: Pick<Launcher, 'surfaces'>,
  sounds: Pick<SoundEffects, 'fileOf'>,
  soundId: unknown,
  volume: number,
): void => {
  if (!soundSource(sounds, soundId, 'file')) return;
  surfaces.toEachOverlay('sounds:play', ({ soundFiles }) => ({
    ...soundSource(sounds, soundId, soundFiles),
    volume,
  }));
};

/**
 * The sound of an action that the launcher fires itself. Those that a gift fires play where the gift arrives, as their
 * games do.
 */
export function createActionSounds(
  launcher: Pick<Launcher, 'surfaces' | 'game'>,
  sounds: Pick<SoundEffects, 'rules' | 'fileOf'>,
  clock: Pick<Clock, 'now'>,
): (actionId: string) => void {
  /** By rule. */
  const lastPlayed = new Map<unknown, number>();
  return (actionId) => {
    const rules = sounds
      .rules()
      .filter((rule) => rule.gameId === launcher.game.id && rule.actionId === actionId);
    for (const { id, soundId, volume, cooldownMs } of rules) {
      const at = clock.now();
      if (at - (lastPlayed.get(id) ?? -Infinity) < readCooldown(cooldownMs)) continue;
      lastPlayed.set(id, at);
      playOnStream(launcher, sounds, soundId, readVolume(volume));
    }
  };
}
