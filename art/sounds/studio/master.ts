import { loudness, truePeak } from './measure.ts';
import { many, RATE, samples, type Wave } from './wave.ts';

export interface Aim {
  /** In LUFS, see `measure` */
  loudness: number;
  /** In dB */
  peak: number;
}

/** Turns down just before each peak and lets go slowly, so that nothing clips and nothing pumps. */
const limited = (wave: Wave, ceiling: number): Wave => {
  const [first = new Float32Array(0)] = wave.channels;
  const ahead = samples(0.0025);
  const release = Math.exp(-1 / (0.05 * RATE));
  const wanted = first.map((_, i) => {
    const most = Math.max(...wave.channels.map((channel) => Math.abs(channel[i] ?? 0)));
    return most > ceiling ? ceiling / most : 1;
  });
  const held = new Float32Array(wanted.length);
  const queue: number[] = [];
  for (let i = 0; i < wanted.length + ahead; i++) {
    while (queue.length > 0 && (wanted[queue.at(-1) ?? 0] ?? 1) >= (wanted[i] ?? 1)) queue.pop();
    queue.push(i);
    while ((queue[0] ?? 0) < i - 2 * ahead) queue.shift();
    if (i >= ahead) held[i - ahead] = wanted[queue[0] ?? 0] ?? 1;
  }
  let gain = held[0] ?? 1;
  const gains = held.map((value) => (gain = value < gain ? value : value + (gain - value) * release));
  // Averaged over the way to the peak: a ramp in place of a step.
  let sum = ahead * (gains[0] ?? 1);
  const smooth = gains.map((value, i) => (sum += value - (gains[i - ahead] ?? gains[0] ?? 1)) / ahead);
  return wave.each((channel) => channel.map((value, i) => value * Math.min(smooth[i] ?? 1, held[i] ?? 1)));
};

const trimmed = (wave: Wave): Wave => {
  const most = Math.max(...wave.channels.map(truePeak));
  const starts = wave.channels.map((channel) => channel.findIndex((value) => Math.abs(value) > most * 0.004));
  const start = Math.max(0, Math.min(...starts.filter((place) => place >= 0)) - 20);
  return wave.each((channel) => channel.slice(start));
};

/** Until it is 50 dB under its peak. */
const heardFor = (wave: Wave): number => {
  const least = Math.max(...wave.channels.map(truePeak)) * 0.003;
  const ends = wave.channels.map((channel) => channel.findLastIndex((value) => Math.abs(value) > least));
  return (Math.max(...ends) + 1) / RATE;
};

/** From a recipe's layers to a finished recording, of the wanted length or for as long as it is heard. */
export const master = (raw: Wave, wanted: number | undefined, aim: Aim): Wave => {
  const whole = trimmed(raw.high(28).high(28));
  const seconds = wanted ?? heardFor(whole);
  const length = samples(seconds);
  const fade = samples(Math.min(0.12, seconds * 0.12));
  const cut = whole.each((channel) => {
    const exact = new Float32Array(length);
    exact.set(channel.subarray(0, length));
    for (let i = 0; i < fade; i++) {
      const j = length - 1 - i;
      exact[j] = (exact[j] ?? 0) * (0.5 - 0.5 * Math.cos((Math.PI * i) / fade));
    }
    for (let i = 0; i < 20; i++) exact[i] = ((exact[i] ?? 0) * i) / 20;
    return exact;
  });
  return loudened(cut, aim);
};

/** One of several rounds: the one that begins and ends as if it had always been running. */
export const masterLoop = (raw: Wave, seconds: number, aim: Aim): Wave => {
  const length = samples(seconds);
  const rounds = many(4, (i) => raw.after((i * length) / RATE)).high(28);
  return loudened(rounds, aim).each((channel) => channel.slice(2 * length, 3 * length));
};

const loudened = (wave: Wave, aim: Aim): Wave => {
  const ceiling = 10 ** (aim.peak / 20);
  let result = wave;
  let gain = 1;
  for (let turn = 0; turn < 8; turn++) {
    const off = aim.loudness - loudness(result.channels, RATE);
    if (turn > 0 && Math.abs(off) < 0.1) break;
    gain *= 10 ** (off / 20);
    const loud = wave.level(gain);
    const over = Math.max(...loud.channels.map(truePeak)) / ceiling;
    // Short peaks are rounded first: that keeps a blow's punch where a limiter would duck it.
    const rounded = over > 1 ? loud.each((channel) => channel.map((value) => round(value, ceiling))) : loud;
    result = limited(rounded, ceiling);
  }
  return result;
};

/** Leaves the lower two thirds alone and bends the rest towards 1.4 times the ceiling. */
const round = (value: number, ceiling: number): number => {
  const knee = ceiling * 0.66;
  const size = Math.abs(value);
  if (size <= knee) return value;
  const space = ceiling * 1.4 - knee;
  return Math.sign(value) * (knee + space * Math.tanh((size - knee) / space));
};
