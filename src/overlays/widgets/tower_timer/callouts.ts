import { createAudioElement, on } from '../../kit/kit.ts';

/** The sound file counts from ten down to one, a number each second. */
const CALLOUTS = 10;

export interface Callouts {
  /** Starts the sound for a countdown that starts now. Only its last ten seconds are counted aloud. */
  start(seconds: number): void;
  stop(): void;
}

/**
 * Counts the last seconds aloud. Only the master volume in Studio changes how loud this is. If the sound file
 * can't be played, the timer is silent.
 */
export const createCallouts = (): Callouts => {
  const clip = createAudioElement('countdown_sound.mp3');
  let startTimer = 0;
  on('volume', (volume) => {
    if (Number.isFinite(volume)) clip.volume = Math.min(1, Math.max(0, volume));
  });

  const play = (position: number): void => {
    clip.pause();
    clip.currentTime = position;
    clip.play().catch(() => {});
  };

  const stop = (): void => {
    clearTimeout(startTimer);
    clip.pause();
  };

  return {
    start(seconds) {
      stop();
      if (seconds <= 0) return;
      if (seconds <= CALLOUTS) play(CALLOUTS - seconds);
      else startTimer = window.setTimeout(() => play(0), (seconds - CALLOUTS) * 1000);
    },
    stop,
  };
};
