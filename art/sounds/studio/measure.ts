/** What can be told of a sound without ears. All levels in dB, all times in seconds. */
export interface Measured {
  seconds: number;
  /** Of the loudest 400 ms (of the whole, if it is shorter), weighted as the ear hears: ITU-R BS.1770 */
  loudness: number;
  /** How much of that a phone keeps, whose speaker plays nothing deep: most viewers have no other */
  onPhone: number;
  /** Also between the samples, where a player's filter would clip */
  peak: number;
  /** Until something is heard */
  head: number;
  /** When the last of it is heard */
  heardUntil: number;
  /** How loud the last 3 ms still are, beside the peak */
  end: number;
  /** A constant shift, which makes speakers click */
  offset: number;
  /** See `distance` */
  print: number[];
}

const db = (amplitude: number): number => 20 * Math.log10(Math.max(1e-9, amplitude));

/** Two filters: a head's lift of the treble, and deafness for the lowest bass. */
const weighted = (channel: Float32Array, rate: number): Float32Array => {
  const result = new Float32Array(channel.length);
  const stage = (hz: number, q: number, lift: number) => {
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
    stage(1681.974450955533, 0.7071752369554196, 3.999843853973347),
    stage(38.13547087602444, 0.5003270373238773, 0),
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

/** 24 dB quieter for every octave under 450 Hz. */
const withoutBass = (channel: Float32Array, rate: number): Float32Array => {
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

export const loudness = (channels: readonly Float32Array[], rate: number): number => {
  // One channel comes out of both speakers.
  const both = channels.length === 1 ? [...channels, ...channels] : channels;
  const power = both.map((channel) => weighted(channel, rate));
  const length = power[0]?.length ?? 0;
  const window = Math.max(1, Math.min(length, Math.round(0.4 * rate)));
  let sum = 0;
  let most = 0;
  for (let i = 0; i < length; i++) {
    for (const channel of power) {
      sum += (channel[i] ?? 0) ** 2;
      if (i >= window) sum -= (channel[i - window] ?? 0) ** 2;
    }
    most = Math.max(most, sum);
  }
  return -0.691 + 10 * Math.log10(Math.max(1e-12, most / window));
};

/** Three more values between every two samples, each from its 16 neighbors. */
const BETWEEN = [0.25, 0.5, 0.75].map((share) =>
  Array.from({ length: 16 }, (_, tap) => {
    const x = Math.PI * (tap - 7 - share);
    const window = 0.5 + 0.5 * Math.cos(x / 8.5);
    return (Math.sin(x) / x) * window;
  }),
);

export const truePeak = (channel: Float32Array): number => {
  let most = 0;
  for (let i = 0; i < channel.length; i++) most = Math.max(most, Math.abs(channel[i] ?? 0));
  const near = most * 0.6;
  for (let i = 8; i < channel.length - 8; i++) {
    if (Math.abs(channel[i] ?? 0) < near) continue;
    for (const taps of BETWEEN) {
      let value = 0;
      for (let tap = 0; tap < 16; tap++) value += (taps[tap] ?? 0) * (channel[i - 7 + tap] ?? 0);
      most = Math.max(most, Math.abs(value));
    }
  }
  return most;
};

const BANDS = 20;
/** The ear is quick at a sound's start and patient later on, in seconds. */
const MOMENTS = [0.015, 0.035, 0.06, 0.1, 0.16, 0.25, 0.4, 0.6, 0.9, 1.3, 2, 3];
/** Under the loudest place: what lies deeper is masked. */
const FLOOR = -40;

/**
 * A coarse picture of the sound: how strong each band is at each moment, in dB under the loudest place. Half the
 * samples are enough for it.
 */
const printOf = (full: Float32Array, fullRate: number): number[] => {
  const rate = fullRate / 2;
  const mono = new Float32Array(full.length >> 1);
  for (let i = 0; i < mono.length; i++) mono[i] = ((full[2 * i] ?? 0) + (full[2 * i + 1] ?? 0)) / 2;
  const ends = MOMENTS.map((end) => Math.round(end * rate));
  const rows = Array.from({ length: BANDS }, (_, band) => {
    const hz = 60 * (9000 / 60) ** (band / (BANDS - 1));
    const g = Math.tan((Math.PI * hz) / rate);
    const k = 1 / 5;
    const a1 = 1 / (1 + g * (g + k));
    // Two filters in a row: one alone lets too much of its neighbors through.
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
  const most = Math.max(...rows.flat(), 1e-12);
  return rows.flat().map((power) => Math.max(FLOOR, 10 * Math.log10(Math.max(1e-12, power / most))));
};

/** How far apart two sounds are in dB, on average over every band and moment in which either is heard. */
export const distance = (one: Measured, other: Measured): number => {
  let sum = 0;
  let heard = 0;
  one.print.forEach((value, i) => {
    const beside = other.print[i] ?? FLOOR;
    if (Math.max(value, beside) <= FLOOR) return;
    sum += Math.abs(value - beside);
    heard++;
  });
  return sum / heard;
};

export const measure = (channels: readonly Float32Array[], rate: number): Measured => {
  const length = channels[0]?.length ?? 0;
  const mono = new Float32Array(length);
  for (const channel of channels) {
    for (let i = 0; i < length; i++) mono[i] = (mono[i] ?? 0) + (channel[i] ?? 0) / channels.length;
  }
  const loudest = (from: number, to = length): number => {
    let most = 0;
    for (const channel of channels) {
      for (let i = Math.max(0, from); i < to; i++) most = Math.max(most, Math.abs(channel[i] ?? 0));
    }
    return most;
  };
  const loud = loudness(channels, rate);
  const top = loudest(0);
  const audible = (i: number, under: number) =>
    channels.some((channel) => Math.abs(channel[i] ?? 0) > top * under);
  let first = 0;
  while (first < length && !audible(first, 0.03)) first++;
  let last = length - 1;
  while (last > 0 && !audible(last, 0.01)) last--;
  return {
    seconds: length / rate,
    loudness: loud,
    onPhone:
      loudness(
        channels.map((channel) => withoutBass(channel, rate)),
        rate,
      ) - loud,
    peak: db(Math.max(...channels.map(truePeak))),
    head: first / rate,
    heardUntil: last / rate,
    end: db(loudest(length - Math.round(0.003 * rate))) - db(top),
    offset: db(Math.abs(mono.reduce((sum, value) => sum + value, 0) / length)),
    print: printOf(mono, rate),
  };
};
