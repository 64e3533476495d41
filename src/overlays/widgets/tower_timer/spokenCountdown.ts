import { createAudioElement, on } from '../../kit/kit.ts';

/** The sound file counts from ten down to one, a number each second. */
const SPOKEN_SECONDS = 10;

export interface SpokenCountdown {
  /** Starts the sound for a countdown that starts now. Only its last ten seconds are counted aloud. */
  start(seconds: number): void;
  stop(): void;
}

/**
 * Counts the last seconds aloud. Only the master volume in Studio changes how loud this is. If the sound file
 * can't be played, the timer is silent.
 */
export const createSpokenCountdown = (): SpokenCountdown => {
  const countdownSound = createAudioElement('countdown_sound.mp3');
  let startTimer = 0;
  on('volume', (volume) => {
    if (Number.isFinite(volume)) countdownSound.volume = Math.min(1, Math.max(0, volume));
  });

  const play = (startSecond: number): void => {
    countdownSound.pause();
    countdownSound.currentTime = startSecond;
    countdownSound.play().catch(() => {});
  };

  const stop = (): void => {
    clearTimeout(startTimer);
    countdownSound.pause();
  };

  return {
    start(seconds) {
      stop();
      if (seconds <= 0) return;
      if (seconds <= SPOKEN_SECONDS) play(SPOKEN_SECONDS - seconds);
      else startTimer = window.setTimeout(() => play(0), (seconds - SPOKEN_SECONDS) * 1000);
    },
    stop,
  };
};
