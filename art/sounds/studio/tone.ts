import { getValueAt, type Curve } from './curve.ts';
import { random } from './random.ts';
import { mix, SAMPLE_RATE, Wave } from './wave.ts';

export type Waveform = 'sine' | 'triangle' | 'saw' | 'square';

/** Smooths the jump in a saw or square wave. Without this, high notes would have additional false tones. */
const smoothJump = (phase: number, phasePerSample: number): number => {
  if (phase < phasePerSample) return 2 * (phase / phasePerSample) - (phase / phasePerSample) ** 2 - 1;
  if (phase > 1 - phasePerSample)
    return ((phase - 1) / phasePerSample) ** 2 + 2 * ((phase - 1) / phasePerSample) + 1;
  return 0;
};

const WAVEFORMS: Record<Waveform, (phase: number, step: number) => number> = {
  sine: (phase) => Math.sin(2 * Math.PI * phase),
  triangle: (phase) => 1 - 4 * Math.abs(((phase + 0.25) % 1) - 0.5),
  saw: (phase, phasePerSample) => 2 * phase - 1 - smoothJump(phase, phasePerSample),
  square: (phase, phasePerSample) =>
    (phase < 0.5 ? 1 : -1) +
    smoothJump(phase, phasePerSample) -
    smoothJump((phase + 0.5) % 1, phasePerSample),
};

export const tone = (seconds: number, hz: Curve, waveform: Waveform = 'sine', startPhase = 0): Wave => {
  const getSample = WAVEFORMS[waveform];
  let phase = startPhase;
  return Wave.generate(seconds, (now) => {
    const phasePerSample = Math.min(0.5, Math.max(0, getValueAt(hz, now) / SAMPLE_RATE));
    const value = getSample(phase, phasePerSample);
    phase = (phase + phasePerSample) % 1;
    return value;
  });
};

/**
 * Several voices that play the same note. They are slightly out of tune and spread from left to right, which
 * makes the sound wide and warm. `detuneCents` is the largest detuning, in hundredths of a semitone.
 */
export const detunedTones = (
  seconds: number,
  hz: Curve,
  waveform: Waveform,
  voiceCount = 5,
  detuneCents = 12,
): Wave =>
  mix(
    ...Array.from({ length: voiceCount }, (_, i) => {
      const position = voiceCount === 1 ? 0 : (2 * i) / (voiceCount - 1) - 1;
      const detuning = 2 ** ((position * detuneCents + random(-2, 2)) / 1200);
      return tone(seconds, (now) => getValueAt(hz, now) * detuning, waveform, random())
        .gain(1 / voiceCount)
        .pan(position * 0.7);
    }),
  );

export const noise = (seconds: number): Wave => Wave.generate(seconds, () => random(-1, 1));

/** Noise with strong bass: wind, fire, thunder. */
export const rumble = (seconds: number): Wave => {
  let value = 0;
  return Wave.generate(seconds, () => (value = value * 0.985 + random(-1, 1) * 0.12));
};

/** Short clicks at random times: fire, drops, gravel. */
export const crackle = (seconds: number, clicksPerSecond: Curve): Wave =>
  Wave.generate(seconds, (now) =>
    random() < getValueAt(clicksPerSecond, now) / SAMPLE_RATE ? random(-1, 1) : 0,
  );
