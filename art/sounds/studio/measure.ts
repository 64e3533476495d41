/** Measurements of a sound. All levels are in dB, all times in seconds. */
export interface SoundMeasurement {
  seconds: number;
  /**
   * The loudness of the loudest 400 ms, or of the whole sound if it is shorter. It is weighted like human
   * hearing, by ITU-R BS.1770.
   */
  loudness: number;
  /** How much quieter the sound is on a phone, whose speaker plays no bass. Most viewers use a phone. */
  loudnessChangeOnPhoneSpeaker: number;
  /**
   * The highest level, including the curve between two samples: a player may distort the sound there, too.
   */
  peak: number;
  /** The silence at the start. */
  leadingSilence: number;
  /** The time at which the sound has faded away. */
  audibleUntil: number;
  /** The level of the last 3 ms, compared with the peak. A high value means that the sound is cut off. */
  endLevel: number;
  /** The DC offset. It makes speakers click. */
  dcOffset: number;
  /** The sound's spectrum over time, which `getDifference` compares. */
  spectrum: number[];
}

const toDecibels = (amplitude: number): number => 20 * Math.log10(Math.max(1e-9, amplitude));

/**
 * Weights a channel like human hearing, by the two filters of ITU-R BS.1770: one raises the treble, the other
 * removes the lowest bass.
 */
const applyHearingCurve = (channel: Float32Array, rate: number): Float32Array => {
  const result = new Float32Array(channel.length);
  const createStage = (hz: number, q: number, lift: number) => {
    const k = Math.tan((Math.PI * hz) / rate);
    const top = 10 ** (lift / 20);
    const mid = top ** 0.4996667741545416;
    const a0 = 1 + k / q + k * k;
    const isShelf = lift > 0;
    return {
      b0: isShelf ? (top + (mid * k) / q + k * k) / a0 : 1,
      b1: isShelf ? (2 * (k * k - top)) / a0 : -2,
      b2: isShelf ? (top - (mid * k) / q + k * k) / a0 : 1,
      a1: (2 * (k * k - 1)) / a0,
      a2: (1 - k / q + k * k) / a0,
    };
  };
  let input = channel;
  for (const { b0, b1, b2, a1, a2 } of [
    createStage(1681.974450955533, 0.7071752369554196, 3.999843853973347),
    createStage(38.13547087602444, 0.5003270373238773, 0),
  ]) {
    let [x1, x2, y1, y2] = [0, 0, 0, 0];
    for (let i = 0; i < input.length; i++) {
      const x = input[i] ?? 0;
      const y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
      [x2, x1, y2, y1] = [x1, x, y1, y];
      result[i] = y;
    }
    input = result;
  }
  return result;
};

/** Removes what a phone's speaker doesn't play: each octave below 450 Hz is 24 dB quieter. */
const removeBass = (channel: Float32Array, rate: number): Float32Array => {
  const g = Math.tan((Math.PI * 450) / rate);
  const a1 = 1 / (1 + g * (g + Math.SQRT2));
  let result = channel;
  for (let turn = 0; turn < 2; turn++) {
    let [memory1, memory2] = [0, 0];
    result = result.map((input) => {
      const rest = input - memory2;
      const band = a1 * memory1 + g * a1 * rest;
      const low = memory2 + g * a1 * memory1 + g * g * a1 * rest;
      memory1 = 2 * band - memory1;
      memory2 = 2 * low - memory2;
      return input - Math.SQRT2 * band - low;
    });
  }
  return result;
};

export const measureLoudness = (channels: readonly Float32Array[], rate: number): number => {
  // Both speakers play a mono sound.
  const speakerChannels = channels.length === 1 ? [...channels, ...channels] : channels;
  const weightedChannels = speakerChannels.map((channel) => applyHearingCurve(channel, rate));
  const length = weightedChannels[0]?.length ?? 0;
  const windowLength = Math.max(1, Math.min(length, Math.round(0.4 * rate)));
  let sum = 0;
  let peak = 0;
  for (let i = 0; i < length; i++) {
    for (const channel of weightedChannels) {
      sum += (channel[i] ?? 0) ** 2;
      if (i >= windowLength) sum -= (channel[i - windowLength] ?? 0) ** 2;
    }
    peak = Math.max(peak, sum);
  }
  return -0.691 + 10 * Math.log10(Math.max(1e-12, peak / windowLength));
};

/**
 * The signal at 1/4, 1/2 and 3/4 of the way between two samples is estimated from the 16 samples around it.
 * These are their weights.
 */
const INTERPOLATION_TAPS = [0.25, 0.5, 0.75].map((share) =>
  Array.from({ length: 16 }, (_, tap) => {
    const x = Math.PI * (tap - 7 - share);
    const window = 0.5 + 0.5 * Math.cos(x / 8.5);
    return (Math.sin(x) / x) * window;
  }),
);

export const measureTruePeak = (channel: Float32Array): number => {
  let peak = 0;
  for (let i = 0; i < channel.length; i++) peak = Math.max(peak, Math.abs(channel[i] ?? 0));
  const interpolationThreshold = peak * 0.6;
  for (let i = 8; i < channel.length - 8; i++) {
    if (Math.abs(channel[i] ?? 0) < interpolationThreshold) continue;
    for (const taps of INTERPOLATION_TAPS) {
      let value = 0;
      for (let tap = 0; tap < 16; tap++) value += (taps[tap] ?? 0) * (channel[i - 7 + tap] ?? 0);
      peak = Math.max(peak, Math.abs(value));
    }
  }
  return peak;
};

const BAND_COUNT = 20;
/**
 * When each section of the spectrum ends, in seconds. The first sections are shorter, because the ear notices
 * more at a sound's start.
 */
const MOMENT_ENDS = [0.015, 0.035, 0.06, 0.1, 0.16, 0.25, 0.4, 0.6, 0.9, 1.3, 2, 3];
/** The lowest level in the spectrum. Quieter parts are masked by the louder ones. */
const MIN_LEVEL = -40;

/**
 * Returns a coarse spectrum over time: the level of each frequency band in each section, in dB below the
 * loudest one. Half the samples are enough.
 */
const computeSpectrum = (full: Float32Array, fullRate: number): number[] => {
  const rate = fullRate / 2;
  const mono = new Float32Array(full.length >> 1);
  for (let i = 0; i < mono.length; i++) mono[i] = ((full[2 * i] ?? 0) + (full[2 * i + 1] ?? 0)) / 2;
  const ends = MOMENT_ENDS.map((end) => Math.round(end * rate));
  const rows = Array.from({ length: BAND_COUNT }, (_, band) => {
    const hz = 60 * (9000 / 60) ** (band / (BAND_COUNT - 1));
    const g = Math.tan((Math.PI * hz) / rate);
    const k = 1 / 5;
    const a1 = 1 / (1 + g * (g + k));
    // Two filters in a row: a single one would let too much of the neighbouring bands pass.
    let [memory1, memory2, memory3, memory4] = [0, 0, 0, 0];
    let start = 0;
    return ends.map((end) => {
      let power = 0;
      for (let i = start; i < Math.min(end, mono.length); i++) {
        const v3 = (mono[i] ?? 0) - memory2;
        const pass = a1 * memory1 + g * a1 * v3;
        const low = memory2 + g * a1 * memory1 + g * g * a1 * v3;
        memory1 = 2 * pass - memory1;
        memory2 = 2 * low - memory2;
        const rest = k * pass - memory4;
        const second = a1 * memory3 + g * a1 * rest;
        const deep = memory4 + g * a1 * memory3 + g * g * a1 * rest;
        memory3 = 2 * second - memory3;
        memory4 = 2 * deep - memory4;
        power += (k * second) ** 2;
      }
      const mean = power / (end - start);
      start = end;
      return mean;
    });
  });
  const peak = Math.max(...rows.flat(), 1e-12);
  return rows.flat().map((power) => Math.max(MIN_LEVEL, 10 * Math.log10(Math.max(1e-12, power / peak))));
};

/**
 * Returns how different two sounds are, in dB: the average difference over all bands and sections in which at
 * least one of them is audible.
 */
export const getDifference = (first: SoundMeasurement, second: SoundMeasurement): number => {
  let sum = 0;
  let comparedCount = 0;
  first.spectrum.forEach((value, i) => {
    const otherValue = second.spectrum[i] ?? MIN_LEVEL;
    if (Math.max(value, otherValue) <= MIN_LEVEL) return;
    sum += Math.abs(value - otherValue);
    comparedCount++;
  });
  return sum / comparedCount;
};

export const measureChannels = (channels: readonly Float32Array[], rate: number): SoundMeasurement => {
  const length = channels[0]?.length ?? 0;
  const mono = new Float32Array(length);
  for (const channel of channels) {
    for (let i = 0; i < length; i++) mono[i] = (mono[i] ?? 0) + (channel[i] ?? 0) / channels.length;
  }
  const getPeak = (from: number, to = length): number => {
    let peak = 0;
    for (const channel of channels) {
      for (let i = Math.max(0, from); i < to; i++) peak = Math.max(peak, Math.abs(channel[i] ?? 0));
    }
    return peak;
  };
  const loudnessValue = measureLoudness(channels, rate);
  const highestSample = getPeak(0);
  const isAudible = (i: number, threshold: number) =>
    channels.some((channel) => Math.abs(channel[i] ?? 0) > highestSample * threshold);
  let firstAudible = 0;
  while (firstAudible < length && !isAudible(firstAudible, 0.03)) firstAudible++;
  let lastAudible = length - 1;
  while (lastAudible > 0 && !isAudible(lastAudible, 0.01)) lastAudible--;
  return {
    seconds: length / rate,
    loudness: loudnessValue,
    loudnessChangeOnPhoneSpeaker:
      measureLoudness(
        channels.map((channel) => removeBass(channel, rate)),
        rate,
      ) - loudnessValue,
    peak: toDecibels(Math.max(...channels.map(measureTruePeak))),
    leadingSilence: firstAudible / rate,
    audibleUntil: lastAudible / rate,
    endLevel: toDecibels(getPeak(length - Math.round(0.003 * rate))) - toDecibels(highestSample),
    dcOffset: toDecibels(Math.abs(mono.reduce((sum, value) => sum + value, 0) / length)),
    spectrum: computeSpectrum(mono, rate),
  };
};
