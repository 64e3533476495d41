import { getValueAt, type Curve, ramp, type CurvePoint } from './curve.ts';
import { applyFilter, type FilterKind } from './filter.ts';
import { SAMPLE_RATE, toSampleCount } from './rate.ts';
import { type ReverbOptions, addReverb } from './reverb.ts';

export { SAMPLE_RATE, toSampleCount };

/** A recorded sound with one or two channels. Its methods change nothing: each returns a new sound. */
export class Wave {
  readonly channels: readonly Float32Array[];

  constructor(...channels: readonly Float32Array[]) {
    this.channels = channels;
  }

  /** Creates a sound with one channel. `getSample` returns the value at each time. */
  static generate(seconds: number, getSample: (seconds: number, index: number) => number): Wave {
    const channel = new Float32Array(toSampleCount(seconds));
    for (let i = 0; i < channel.length; i++) channel[i] = getSample(i / SAMPLE_RATE, i);
    return new Wave(channel);
  }

  get seconds(): number {
    return (this.channels[0]?.length ?? 0) / SAMPLE_RATE;
  }

  /** Applies a function to each channel. */
  mapChannels(transform: (channel: Float32Array) => Float32Array): Wave {
    return new Wave(...this.channels.map(transform));
  }

  /** Multiplies the sound's level by a number or a curve. */
  gain(factor: Curve): Wave {
    return this.mapChannels((channel) =>
      channel.map((value, i) => value * getValueAt(factor, i / SAMPLE_RATE)),
    );
  }

  /**
   * Changes the level in straight lines between points of time and level: `envelope([0, 0], [0.1, 1], [0.8,
   * 0])`.
   */
  envelope(...points: readonly CurvePoint[]): Wave {
    return this.gain(ramp(...points));
  }

  /**
   * Fades the sound like that of a struck thing: it reaches its full level after `attackSeconds`, and then
   * gets 60 dB quieter within `decaySeconds`.
   */
  decay(decaySeconds: number, attackSeconds = 0.001): Wave {
    return this.gain((seconds) =>
      seconds < attackSeconds
        ? seconds / attackSeconds
        : 10 ** ((-3 * (seconds - attackSeconds)) / decaySeconds),
    );
  }

  /** A low-pass filter: removes everything above `hz`. */
  lowPass(hz: Curve, q = 0.7): Wave {
    return this.filter('low', hz, q);
  }

  /** A high-pass filter: removes everything below `hz`. */
  highPass(hz: Curve, q = 0.7): Wave {
    return this.filter('high', hz, q);
  }

  /** A band-pass filter: leaves only the frequencies around `hz`. A higher `q` leaves fewer. */
  bandPass(hz: Curve, q = 1): Wave {
    return this.filter('band', hz, q);
  }

  /** Raises the frequencies around `hz` by `db`, or lowers them if `db` is negative. */
  boost(hz: Curve, db: number, q = 1): Wave {
    return this.filter('peak', hz, q, db);
  }

  private filter(kind: FilterKind, hz: Curve, q: number, db = 0): Wave {
    return this.mapChannels((channel) => applyFilter(channel, kind, hz, q, db));
  }

  /** Distorts the sound: 1 is hardly audible, 3 sounds thick, 10 is heavy distortion. */
  distort(amount: number): Wave {
    const maxOutput = Math.tanh(amount);
    return this.mapChannels((channel) => channel.map((value) => Math.tanh(value * amount) / maxOutput));
  }

  /** Sets the level so that the highest peak is `peak`. Use it before mixing layers. */
  normalize(peak: number): Wave {
    let currentPeak = 1e-9;
    for (const channel of this.channels)
      for (const value of channel) currentPeak = Math.max(currentPeak, Math.abs(value));
    return this.gain(peak / currentPeak);
  }

  /** Delays the sound by some silence. */
  delay(seconds: number): Wave {
    const silenceLength = toSampleCount(seconds) - (seconds === 0 ? 1 : 0);
    return this.mapChannels((channel) => {
      const delayedChannel = new Float32Array(channel.length + silenceLength);
      delayedChannel.set(channel, silenceLength);
      return delayedChannel;
    });
  }

  /** Returns only the start of the sound. */
  truncate(seconds: number): Wave {
    return this.mapChannels((channel) => channel.slice(0, toSampleCount(seconds)));
  }

  /** Places the sound between the left (-1) and the right (1) speaker. */
  pan(position: Curve): Wave {
    const [left = new Float32Array(0), right = left] = this.channels;
    const getAngle = (i: number) => ((getValueAt(position, i / SAMPLE_RATE) + 1) * Math.PI) / 4;
    return new Wave(
      left.map((value, i) => value * Math.cos(getAngle(i)) * Math.SQRT2),
      right.map((value, i) => value * Math.sin(getAngle(i)) * Math.SQRT2),
    );
  }

  /** Adds the reverb of a room. The result is longer than the original sound. */
  reverb(room: ReverbOptions): Wave {
    const [left = new Float32Array(0), right = left] = this.channels;
    return new Wave(...addReverb([left, right], room));
  }

  /** Plays the sound faster or slower, like a tape. This also changes its pitch. */
  changeSpeed(speed: Curve): Wave {
    return this.mapChannels((channel) => {
      const samples: number[] = [];
      for (let position = 0; position >= 0 && position < channel.length - 1;) {
        const i = Math.floor(position);
        const share = position - i;
        samples.push((channel[i] ?? 0) * (1 - share) + (channel[i + 1] ?? 0) * share);
        position += getValueAt(speed, samples.length / SAMPLE_RATE);
        if (samples.length > SAMPLE_RATE * 6) break;
      }
      return Float32Array.from(samples);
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

/** Mixes `count` sounds: `mixMany(40, () => clap().delay(random()))`. */
export const mixMany = (count: number, createSound: (index: number) => Wave): Wave =>
  mix(...Array.from({ length: count }, (_, i) => createSound(i)));
