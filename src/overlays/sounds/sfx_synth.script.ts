import { getAudioContext } from '../kit/show/audioContext.ts';
import type { SoundCatalogEntry } from './soundPack.ts';
import { synthSounds } from './synthSounds.ts';

/** The global `ZLSynth`: synthesized sounds. They have no files, so they start at once. */
export interface ZLSynth {
  LIST: readonly SoundCatalogEntry[];
  has(id: string): boolean;
  /** `volume` is from 0 to 1. Returns false if the sound is unknown, or if the computer can't play it. */
  play(id: string, volume?: number): boolean;
}

/** A short delay, in seconds. Otherwise the start of the sound could already be over when it is scheduled. */
const START_DELAY = 0.01;

const sounds = new Map(synthSounds.map((sound) => [sound.id, sound]));

const synth: ZLSynth = {
  LIST: synthSounds.map(({ id, label, group, dur }) => ({ id, label, group, dur })),
  has: (id) => sounds.has(id),
  play(id, volume = 1) {
    const sound = sounds.get(id);
    if (!sound) return false;
    try {
      const context = getAudioContext();
      if (!context) return false;
      const level = context.createGain();
      level.gain.value = Math.min(1, Math.max(0, volume));
      level.connect(context.destination);
      sound.play(context, level, context.currentTime + START_DELAY);
      return true;
    } catch {
      return false;
    }
  },
};

// If a page loads this script twice, keep the first object.
if (!('ZLSynth' in window)) Object.assign(window, { ZLSynth: synth });
