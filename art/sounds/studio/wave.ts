import { at, type Course, line, type Point } from './curve.ts';
import { filtered, type FilterKind } from './filter.ts';
import { RATE, samples } from './rate.ts';
import { type Room, roomed } from './room.ts';

export { RATE, samples };

/** A piece of sound, one channel or two. Every step gives a new one. */
export class Wave {
  readonly channels: readonly Float32Array[];

  constructor(...channels: readonly Float32Array[]) {
    this.channels = channels;
  }

  /** One channel, sample by sample. */
  static of(seconds: number, sample: (seconds: number, index: number) => number): Wave {
    const channel = new Float32Array(samples(seconds));
    for (let i = 0; i < channel.length; i++) channel[i] = sample(i / RATE, i);
    return new Wave(channel);
  }

  get seconds(): number {
    return (this.channels[0]?.length ?? 0) / RATE;
  }

  each(change: (channel: Float32Array) => Float32Array): Wave {
    return new Wave(...this.channels.map(change));
  }

  level(course: Course): Wave {
    return this.each((channel) => channel.map((value, i) => value * at(course, i / RATE)));
  }

  /** The level's course in straight lines: `shape([0, 0], [0.1, 1], [0.8, 0])`. */
  shape(...points: readonly Point[]): Wave {
    return this.level(line(...points));
  }

  /** Struck: full after `attack` seconds, then 60 dB quieter after every `decay` seconds. */
  hit(decay: number, attack = 0.001): Wave {
    return this.level((seconds) =>
      seconds < attack ? seconds / attack : 10 ** ((-3 * (seconds - attack)) / decay),
    );
  }

  low(hz: Course, q = 0.7): Wave {
    return this.filter('low', hz, q);
  }

  high(hz: Course, q = 0.7): Wave {
    return this.filter('high', hz, q);
  }

  band(hz: Course, q = 1): Wave {
    return this.filter('band', hz, q);
  }

  /** Lifts (or with a negative `db` lowers) what lies around a frequency. */
  peak(hz: Course, db: number, q = 1): Wave {
    return this.filter('peak', hz, q, db);
  }

  private filter(kind: FilterKind, hz: Course, q: number, db = 0): Wave {
    return this.each((channel) => filtered(channel, kind, hz, q, db));
  }

  /** Warmth up to distortion: 1 hardly colors, 3 is thick, 10 is torn. */
  drive(amount: number): Wave {
    const top = Math.tanh(amount);
    return this.each((channel) => channel.map((value) => Math.tanh(value * amount) / top));
  }

  /** As loud at its peak as asked, so that layers can be weighed against each other. */
  to(peak: number): Wave {
    let most = 1e-9;
    for (const channel of this.channels) for (const value of channel) most = Math.max(most, Math.abs(value));
    return this.level(peak / most);
  }

  after(seconds: number): Wave {
    const start = samples(seconds) - (seconds === 0 ? 1 : 0);
    return this.each((channel) => {
      const later = new Float32Array(channel.length + start);
      later.set(channel, start);
      return later;
    });
  }

  cut(seconds: number): Wave {
    return this.each((channel) => channel.slice(0, samples(seconds)));
  }

  /** -1 is left, 1 is right. */
  pan(place: Course): Wave {
    const [left = new Float32Array(0), right = left] = this.channels;
    const angle = (i: number) => ((at(place, i / RATE) + 1) * Math.PI) / 4;
    return new Wave(
      left.map((value, i) => value * Math.cos(angle(i)) * Math.SQRT2),
      right.map((value, i) => value * Math.sin(angle(i)) * Math.SQRT2),
    );
  }

  /** Sets the sound into a space, which goes on ringing after its end. */
  room(room: Room): Wave {
    const [left = new Float32Array(0), right = left] = this.channels;
    return new Wave(...roomed([left, right], room));
  }

  /** Plays faster or slower, as a tape or a record would. */
  speed(course: Course): Wave {
    return this.each((channel) => {
      const played: number[] = [];
      for (let place = 0; place >= 0 && place < channel.length - 1;) {
        const i = Math.floor(place);
        const share = place - i;
        played.push((channel[i] ?? 0) * (1 - share) + (channel[i + 1] ?? 0) * share);
        place += at(course, played.length / RATE);
        if (played.length > RATE * 6) break;
      }
      return Float32Array.from(played);
    });
  }
}

/** Layers on top of each other, each from its own start. */
export const mix = (...layers: readonly Wave[]): Wave => {
  const stereo = layers.some((layer) => layer.channels.length > 1);
  const length = Math.max(1, ...layers.map((layer) => layer.channels[0]?.length ?? 0));
  const sums = Array.from({ length: stereo ? 2 : 1 }, () => new Float32Array(length));
  for (const layer of layers) {
    sums.forEach((sum, side) => {
      const channel = layer.channels[side] ?? layer.channels[0] ?? new Float32Array(0);
      for (let i = 0; i < channel.length; i++) sum[i] = (sum[i] ?? 0) + (channel[i] ?? 0);
    });
  }
  return new Wave(...sums);
};

/** The same thing several times: `many(40, (i) => clap().after(luck()))`. */
export const many = (count: number, make: (index: number) => Wave): Wave =>
  mix(...Array.from({ length: count }, (_, i) => make(i)));
