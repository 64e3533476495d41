import { createAudioElement, on } from '../../kit/kit.ts';

/** The clip calls ten numbers, one a second, down to one. */
const CALLOUTS = 10;

export interface Callouts {
  /** Calls along with a countdown of so many seconds that begins now */
  start(seconds: number): void;
  stop(): void;
}

/** Only Studio's master volume counts. A clip that can't be had or played is silence. */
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
