import { valueAt, type Curve, line, type Point } from './curve.ts';
import { applyFilter, type FilterKind } from './filter.ts';
import { SAMPLE_RATE, toSampleCount } from './rate.ts';
import { type RoomOptions, addReverb } from './room.ts';

export { SAMPLE_RATE, toSampleCount };

/** A recorded sound with one or two channels. Its methods change nothing: each returns a new sound. */
export class Wave {
  readonly channels: readonly Float32Array[];

  constructor(...channels: readonly Float32Array[]) {
    this.channels = channels;
  }

  /** Creates a sound with one channel. `sample` returns the value at each time. */
  static of(seconds: number, sample: (seconds: number, index: number) => number): Wave {
    const channel = new Float32Array(toSampleCount(seconds));
    for (let i = 0; i < channel.length; i++) channel[i] = sample(i / SAMPLE_RATE, i);
    return new Wave(channel);
  }

  get seconds(): number {
    return (this.channels[0]?.length ?? 0) / SAMPLE_RATE;
  }

  /** Applies a function to each channel. */
  mapChannels(change: (channel: Float32Array) => Float32Array): Wave {
    return new Wave(...this.channels.map(change));
  }

  /** Multiplies the sound's level by a number or a curve. */
  level(course: Curve): Wave {
    return this.mapChannels((channel) => channel.map((value, i) => value * valueAt(course, i / SAMPLE_RATE)));
  }

  /**
   * Changes the level in straight lines between points of time and level: `shape([0, 0], [0.1, 1], [0.8,
   * 0])`.
   */
  shape(...points: readonly Point[]): Wave {
    return this.level(line(...points));
  }

  /**
   * Gives the sound the level of something struck: full after `attack` seconds, then 60 dB quieter within
   * `decay` seconds.
   */
  hit(decay: number, attack = 0.001): Wave {
    return this.level((seconds) =>
      seconds < attack ? seconds / attack : 10 ** ((-3 * (seconds - attack)) / decay),
    );
  }

  /** A low-pass filter: removes everything above `hz`. */
  low(hz: Curve, q = 0.7): Wave {
    return this.filter('low', hz, q);
  }

  /** A high-pass filter: removes everything below `hz`. */
  high(hz: Curve, q = 0.7): Wave {
    return this.filter('high', hz, q);
  }

  /** A band-pass filter: leaves only the frequencies around `hz`. A higher `q` leaves fewer. */
  band(hz: Curve, q = 1): Wave {
    return this.filter('band', hz, q);
  }

  /** Raises the frequencies around `hz` by `db`, or lowers them if `db` is negative. */
  peak(hz: Curve, db: number, q = 1): Wave {
    return this.filter('peak', hz, q, db);
  }

  private filter(kind: FilterKind, hz: Curve, q: number, db = 0): Wave {
    return this.mapChannels((channel) => applyFilter(channel, kind, hz, q, db));
  }

  /** Distorts the sound: 1 is hardly audible, 3 sounds thick, 10 is heavy distortion. */
  drive(amount: number): Wave {
    const top = Math.tanh(amount);
    return this.mapChannels((channel) => channel.map((value) => Math.tanh(value * amount) / top));
  }

  /** Sets the level so that the highest peak is `peak`. Use it before mixing layers. */
  to(peak: number): Wave {
    let most = 1e-9;
    for (const channel of this.channels) for (const value of channel) most = Math.max(most, Math.abs(value));
    return this.level(peak / most);
  }

  /** Delays the sound by some silence. */
  after(seconds: number): Wave {
    const start = toSampleCount(seconds) - (seconds === 0 ? 1 : 0);
    return this.mapChannels((channel) => {
      const later = new Float32Array(channel.length + start);
      later.set(channel, start);
      return later;
    });
  }

  /** Returns only the start of the sound. */
  cut(seconds: number): Wave {
    return this.mapChannels((channel) => channel.slice(0, toSampleCount(seconds)));
  }

  /** Places the sound between the left (-1) and the right (1) speaker. */
  pan(place: Curve): Wave {
    const [left = new Float32Array(0), right = left] = this.channels;
    const angle = (i: number) => ((valueAt(place, i / SAMPLE_RATE) + 1) * Math.PI) / 4;
    return new Wave(
      left.map((value, i) => value * Math.cos(angle(i)) * Math.SQRT2),
      right.map((value, i) => value * Math.sin(angle(i)) * Math.SQRT2),
    );
  }

  /** Adds the reverb of a room. The result is longer than the original sound. */
  room(room: RoomOptions): Wave {
    const [left = new Float32Array(0), right = left] = this.channels;
    return new Wave(...addReverb([left, right], room));
  }

  /** Plays the sound faster or slower, like a tape. This also changes its pitch. */
  speed(course: Curve): Wave {
    return this.mapChannels((channel) => {
      const played: number[] = [];
      for (let place = 0; place >= 0 && place < channel.length - 1;) {
        const i = Math.floor(place);
        const share = place - i;
        played.push((channel[i] ?? 0) * (1 - share) + (channel[i + 1] ?? 0) * share);
        place += valueAt(course, played.length / SAMPLE_RATE);
        if (played.length > SAMPLE_RATE * 6) break;
      }
      return Float32Array.from(played);
    });
  }
}

/** Plays several sounds at the same time. */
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

/** Mixes `count` sounds: `many(40, () => clap().after(luck()))`. */
export const many = (count: number, make: (index: number) => Wave): Wave =>
  mix(...Array.from({ length: count }, (_, i) => make(i)));
