import { createAudioContext, on } from '../../kit/kit.ts';
import type { CharacterOptions } from './character.ts';

/**
 * Creates the audio output of the page. Its volume is that of the co-host, multiplied by the master volume of
 * all widgets.
 */
export function createVoiceOutput(options: CharacterOptions) {
  let volume = 1;
  let device: { context: AudioContext; gain: GainNode } | null = null;
  let masterVolume = 1;
  const updateGain = () => {
    if (device) device.gain.gain.value = volume * masterVolume;
  };
  on('volume', (newVolume) => {
    if (Number.isFinite(newVolume)) masterVolume = Math.min(1, Math.max(0, newVolume));
    updateGain();
  });

  return {
    /** From 0 to 1. This also changes a line that is already playing. */
    setVolume(newVolume: number): void {
      volume = newVolume;
      updateGain();
    },
    openAudio(): AudioContext | null {
      if (!device) {
        try {
          const context = createAudioContext();
          const gain = context.createGain();
          gain.connect(context.destination);
          device = { context, gain };
          options.output = gain;
          updateGain();
        } catch {
          return null;
        }
      }
      const { context } = device;
      if (context.state === 'suspended') context.resume().catch(() => {});
      return context;
    },
  };
}
