import { getAudioContext } from '../kit/show/audioContext.ts';
import type { SoundCatalogEntry } from './soundPack.ts';
import { synthSounds } from './synthSounds.ts';

/** Sounds made while they play: nothing to download, and heard 10 ms after the call. */
export interface ZLSynth {
  LIST: readonly SoundCatalogEntry[];
  has(id: string): boolean;
  /** Volume 0 to 1. False for an unknown sound, or when this machine can't play */
  play(id: string, volume?: number): boolean;
}

const START_DELAY = 0.01;

const sounds = new Map(synthSounds.map((sound) => [sound.id, sound]));

const synth: ZLSynth = {
  LIST: synthSounds.map(({ id, label, group, dur }) => ({ id, label, group, dur })),
  has: (id) => sounds.has(id),
  play(id, volume = 1) {
    const sound = sounds.get(id);
    if (!sound) return false;
    try {
      const device = getAudioContext();
      if (!device) return false;
      const level = device.createGain();
      level.gain.value = Math.min(1, Math.max(0, volume));
      level.connect(device.destination);
      sound.play(device, level, device.currentTime + START_DELAY);
      return true;
    } catch {
      return false;
    }
  },
};

// A page that loads the script again keeps its audio context.
if (!('ZLSynth' in window)) Object.assign(window, { ZLSynth: synth });
