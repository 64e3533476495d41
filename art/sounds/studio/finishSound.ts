import { measureLoudness, measureTruePeak } from './measure.ts';
import { mixMany, SAMPLE_RATE, toSampleCount, type Wave } from './wave.ts';

export interface LoudnessTarget {
  /** In LUFS, see `measureLoudness`. */
  loudness: number;
  /** The highest peak, in dB. */
  peak: number;
}

/**
 * A limiter: lowers the level just before each peak and raises it slowly afterwards. This avoids both
 * clipping and audible jumps in loudness.
 */
const limitPeaks = (wave: Wave, maxAmplitude: number): Wave => {
  const [first = new Float32Array(0)] = wave.channels;
  const lookahead = toSampleCount(0.0025);
  const release = Math.exp(-1 / (0.05 * SAMPLE_RATE));
  const neededGains = first.map((_, i) => {
    const peak = Math.max(...wave.channels.map((channel) => Math.abs(channel[i] ?? 0)));
    return peak > maxAmplitude ? maxAmplitude / peak : 1;
  });
  const heldGains = new Float32Array(neededGains.length);
  const queue: number[] = [];
  for (let i = 0; i < neededGains.length + lookahead; i++) {
    while (queue.length > 0 && (neededGains[queue.at(-1) ?? 0] ?? 1) >= (neededGains[i] ?? 1)) queue.pop();
    queue.push(i);
    while ((queue[0] ?? 0) < i - 2 * lookahead) queue.shift();
    if (i >= lookahead) heldGains[i - lookahead] = neededGains[queue[0] ?? 0] ?? 1;
  }
  let gain = heldGains[0] ?? 1;
  const gains = heldGains.map((value) => (gain = value < gain ? value : value + (gain - value) * release));
  // Average the gain over the time before a peak, so that the volume falls gradually.
  let sum = lookahead * (gains[0] ?? 1);
  const smoothGains = gains.map(
    (value, i) => (sum += value - (gains[i - lookahead] ?? gains[0] ?? 1)) / lookahead,
  );
  return wave.mapChannels((channel) =>
    channel.map((value, i) => value * Math.min(smoothGains[i] ?? 1, heldGains[i] ?? 1)),
  );
};

const trimStart = (wave: Wave): Wave => {
  const peak = Math.max(...wave.channels.map(measureTruePeak));
  const starts = wave.channels.map((channel) => channel.findIndex((value) => Math.abs(value) > peak * 0.004));
  const start = Math.max(0, Math.min(...starts.filter((place) => place >= 0)) - 20);
  return wave.mapChannels((channel) => channel.slice(start));
};

/** Returns the time in seconds until the sound stays more than 50 dB below its peak. */
const getAudibleSeconds = (wave: Wave): number => {
  const least = Math.max(...wave.channels.map(measureTruePeak)) * 0.003;
  const ends = wave.channels.map((channel) => channel.findLastIndex((value) => Math.abs(value) > least));
  return (Math.max(...ends) + 1) / SAMPLE_RATE;
};

/**
 * Turns a recipe's layers into a finished recording: trims it, fades it out and sets its loudness.
 * `requestedSeconds` is its length; without it, the recording ends when the sound has faded away.
 */
export const finishSound = (
  rawSound: Wave,
  requestedSeconds: number | undefined,
  loudnessTarget: LoudnessTarget,
): Wave => {
  const trimmedWave = trimStart(rawSound.highPass(28).highPass(28));
  const seconds = requestedSeconds ?? getAudibleSeconds(trimmedWave);
  const length = toSampleCount(seconds);
  const fadeLength = toSampleCount(Math.min(0.12, seconds * 0.12));
  const fadedWave = trimmedWave.mapChannels((channel) => {
    const trimmedChannel = new Float32Array(length);
    trimmedChannel.set(channel.subarray(0, length));
    for (let i = 0; i < fadeLength; i++) {
      const j = length - 1 - i;
      trimmedChannel[j] = (trimmedChannel[j] ?? 0) * (0.5 - 0.5 * Math.cos((Math.PI * i) / fadeLength));
    }
    for (let i = 0; i < 20; i++) trimmedChannel[i] = ((trimmedChannel[i] ?? 0) * i) / 20;
    return trimmedChannel;
  });
  return normalizeLoudness(fadedWave, loudnessTarget);
};

/**
 * Finishes a loop. Mixes four repetitions and returns the third, which contains the reverb of those before
 * it. So the end of the loop fits its start.
 */
export const createSeamlessLoop = (rawSound: Wave, seconds: number, loudnessTarget: LoudnessTarget): Wave => {
  const length = toSampleCount(seconds);
  const overlappingRepetitions = mixMany(4, (i) => rawSound.delay((i * length) / SAMPLE_RATE)).highPass(28);
  return normalizeLoudness(overlappingRepetitions, loudnessTarget).mapChannels((channel) =>
    channel.slice(2 * length, 3 * length),
  );
};

const normalizeLoudness = (wave: Wave, loudnessTarget: LoudnessTarget): Wave => {
  const maxAmplitude = 10 ** (loudnessTarget.peak / 20);
  let result = wave;
  let gain = 1;
  for (let attempt = 0; attempt < 8; attempt++) {
    const missingDb = loudnessTarget.loudness - measureLoudness(result.channels, SAMPLE_RATE);
    if (attempt > 0 && Math.abs(missingDb) < 0.1) break;
    gain *= 10 ** (missingDb / 20);
    const louder = wave.gain(gain);
    const excess = Math.max(...louder.channels.map(measureTruePeak)) / maxAmplitude;
    // Soften short peaks first. A limiter alone would make the whole hit quieter.
    const softenedWave =
      excess > 1
        ? louder.mapChannels((channel) => channel.map((value) => softenPeak(value, maxAmplitude)))
        : louder;
    result = limitPeaks(softenedWave, maxAmplitude);
  }
  return result;
};

/**
 * Softens a value near the ceiling. The lower two thirds stay unchanged; the rest is bent, so that the result
 * never exceeds 1.4 times the ceiling.
 */
const softenPeak = (value: number, maxAmplitude: number): number => {
  const knee = maxAmplitude * 0.66;
  const amplitude = Math.abs(value);
  if (amplitude <= knee) return value;
  const space = maxAmplitude * 1.4 - knee;
  return Math.sign(value) * (knee + space * Math.tanh((amplitude - knee) / space));
};
