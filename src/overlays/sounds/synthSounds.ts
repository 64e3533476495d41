import type { SoundCatalogEntry } from './soundPack.ts';
import { noise, type NoiseOptions, tone, type ToneOptions } from './synth.ts';

/** Schedules a sound from `t` on, in context seconds. */
export type Recipe = (context: BaseAudioContext, out: AudioNode, t: number) => void;

export interface SynthSound extends SoundCatalogEntry {
  play: Recipe;
}

type Tone = Omit<ToneOptions, 'at'> & { at?: number };
type Noise = Omit<NoiseOptions, 'at'> & { at?: number };

const tones =
  (...list: readonly Tone[]): Recipe =>
  (context, out, t) => {
    for (const options of list) tone(context, out, { ...options, at: t + (options.at ?? 0) });
  };

const noises =
  (...list: readonly Noise[]): Recipe =>
  (context, out, t) => {
    for (const options of list) noise(context, out, { ...options, at: t + (options.at ?? 0) });
  };

const together =
  (...recipes: readonly Recipe[]): Recipe =>
  (context, out, t) => {
    for (const recipe of recipes) recipe(context, out, t);
  };

/** For noise that is as soft as it was written: up to the loudness of the recordings, as far as no play of it clips. */
const louder =
  (times: number, recipe: Recipe): Recipe =>
  (context, out, t) => {
    const level = context.createGain();
    level.gain.value = times;
    level.connect(out);
    recipe(context, level, t);
  };

/** The same note shape at rising offsets. */
const scale = (notes: readonly number[], step: number, shape: Omit<Tone, 'f' | 'at'>): Recipe =>
  tones(...notes.map((f, i) => ({ ...shape, f, at: i * step })));

/** Three horns slightly out of tune, each scooping up to its pitch and trembling. */
const horns: Recipe = (context, out, t) => {
  const pitch = 233;
  for (const detune of [-14, 0, 14]) {
    const horn = context.createOscillator();
    horn.type = 'sawtooth';
    horn.detune.setValueAtTime(detune, t);
    horn.frequency.setValueAtTime(pitch * 0.72, t);
    horn.frequency.exponentialRampToValueAtTime(pitch, t + 0.07);
    const volume = context.createGain();
    volume.gain.setValueAtTime(0.0001, t);
    volume.gain.exponentialRampToValueAtTime(0.2, t + 0.05);
    volume.gain.setValueAtTime(0.2, t + 0.85);
    volume.gain.exponentialRampToValueAtTime(0.0001, t + 1.1);
    const vibrato = context.createOscillator();
    vibrato.frequency.setValueAtTime(6.2, t);
    const depth = context.createGain();
    depth.gain.setValueAtTime(5.5, t);
    vibrato.connect(depth).connect(horn.detune);
    horn.connect(volume).connect(out);
    for (const node of [horn, vibrato]) {
      node.start(t);
      node.stop(t + 1.15);
    }
  }
};

/** Claps that gather early and are loudest at 0.7 s. */
const applause: Recipe = (context, out, t) => {
  for (let clap = 0; clap < 90; clap++) {
    const at = Math.random() ** 0.6 * 1.9;
    noise(context, out, {
      at: t + at,
      f0: 1400 + 2400 * Math.random(),
      dur: 0.05 + 0.05 * Math.random(),
      q: 0.9,
      attack: 0.003,
      gain: 0.055 * Math.max(0.2, 1 - Math.abs((at - 0.7) / 1.5)),
    });
  }
};

/** When each hit of the roll falls: ever closer together. */
export const drumrollHits = (): number[] => {
  const hits: number[] = [];
  let gap = 0.085;
  for (let at = 0; at < 1.55; at += gap) {
    hits.push(at);
    gap *= 0.955;
  }
  return hits;
};

const drumroll: Recipe = together(
  noises(...drumrollHits().map((at) => ({ at, filter: 'lowpass' as const, f0: 180, gain: 0.16, dur: 0.06 }))),
  noises({ at: 1.6, filter: 'highpass', f0: 6000, gain: 0.22, dur: 0.5, q: 0.5 }),
);

const boing: Recipe = (context, out, t) => {
  const spring = context.createOscillator();
  spring.frequency.setValueAtTime(680, t);
  spring.frequency.exponentialRampToValueAtTime(120, t + 0.45);
  const wobble = context.createOscillator();
  wobble.frequency.setValueAtTime(17, t);
  const depth = context.createGain();
  depth.gain.setValueAtTime(180, t);
  depth.gain.exponentialRampToValueAtTime(4, t + 0.45);
  wobble.connect(depth).connect(spring.frequency);
  const volume = context.createGain();
  volume.gain.setValueAtTime(0.0001, t);
  volume.gain.exponentialRampToValueAtTime(0.42, t + 0.01);
  volume.gain.exponentialRampToValueAtTime(0.0001, t + 0.5);
  spring.connect(volume).connect(out);
  spring.start(t);
  wobble.start(t);
  wobble.stop(t + 0.5);
  spring.stop(t + 0.52);
};

const FANFARE = [
  [523.3, 0],
  [523.3, 0.13],
  [523.3, 0.26],
  [698.5, 0.39],
  [880, 0.62],
] as const;

const fanfare: Recipe = tones(
  ...FANFARE.flatMap(([f, at], i): Tone[] => {
    const dur = i === FANFARE.length - 1 ? 0.75 : 0.16;
    return [
      { at, f, type: 'square', gain: 0.18, dur },
      { at, f: f * 1.5, type: 'triangle', gain: 0.11, dur },
    ];
  }),
);

const sound = (id: string, label: string, group: string, dur: number, play: Recipe): SynthSound => ({
  id,
  label,
  group,
  dur,
  play,
});

export const synthSounds: readonly SynthSound[] = [
  sound(
    'ding',
    'Ding',
    'Alerts',
    1.1,
    tones(
      { f: 1318.5, gain: 0.5, dur: 0.9 },
      { f: 2637, gain: 0.16, dur: 0.6 },
      { at: 0.09, f: 1975.5, gain: 0.34, dur: 0.85 },
    ),
  ),
  sound('chime', 'Chime', 'Alerts', 1.5, scale([523.3, 659.3, 784, 1046.5], 0.085, { gain: 0.34, dur: 1 })),
  sound(
    'pop',
    'Pop',
    'Alerts',
    0.22,
    together(
      tones({ f: [420, 1100], gain: 0.55, dur: 0.12, attack: 0.004 }),
      noises({ f0: 2200, gain: 0.1, dur: 0.05, q: 0.8 }),
    ),
  ),
  sound(
    'airhorn',
    'Air Horn',
    'Hype',
    1.25,
    together(horns, tones({ at: 0.05, f: 466, type: 'square', gain: 0.07, dur: 1 })),
  ),
  sound('applause', 'Applause', 'Hype', 2.2, louder(10, applause)),
  sound('fanfare', 'Fanfare', 'Hype', 1.6, fanfare),
  sound('drumroll', 'Drum Roll', 'Hype', 2.1, drumroll),
  sound(
    'coin',
    'Coin',
    'Game',
    0.6,
    tones(
      { f: 988, type: 'square', gain: 0.28, dur: 0.08 },
      { at: 0.08, f: 1319, type: 'square', gain: 0.28, dur: 0.42 },
    ),
  ),
  sound(
    'powerup',
    'Power Up',
    'Game',
    0.7,
    scale([392, 523.3, 659.3, 784, 1046.5], 0.055, { type: 'square', gain: 0.2, dur: 0.14 }),
  ),
  sound('boing', 'Boing', 'Game', 0.6, boing),
  sound(
    'laser',
    'Laser',
    'Game',
    0.4,
    tones({ f: [1800, 90], type: 'sawtooth', gain: 0.28, dur: 0.3, attack: 0.004 }),
  ),
  sound(
    'whoosh',
    'Whoosh',
    'Game',
    0.55,
    louder(
      6,
      noises(
        { f0: 300, f1: 3800, gain: 0.22, dur: 0.26, q: 1.4, attack: 0.06 },
        { at: 0.2, f0: 3200, f1: 400, gain: 0.16, dur: 0.3, q: 1.4, attack: 0.02 },
      ),
    ),
  ),
  sound(
    'explosion',
    'Explosion',
    'Game',
    1.2,
    together(
      noises({ filter: 'lowpass', f0: 900, f1: 60, gain: 0.5, dur: 0.9, q: 0.7, attack: 0.004 }),
      tones({ f: [110, 30], gain: 0.45, dur: 0.55, attack: 0.004 }),
    ),
  ),
  sound(
    'buzzer',
    'Buzzer',
    'Negative',
    0.75,
    scale([138, 104], 0, { type: 'square', gain: 0.2, dur: 0.62, attack: 0.005 }),
  ),
  sound(
    'fail',
    'Sad Trombone',
    'Negative',
    1.5,
    together(
      scale([392, 370, 349.2], 0.24, { type: 'sawtooth', gain: 0.17, dur: 0.26 }),
      tones({ at: 0.72, f: [330, 310.2], type: 'sawtooth', gain: 0.17, dur: 0.7 }),
    ),
  ),
  sound(
    'tick',
    'Tick',
    'Negative',
    0.12,
    tones({ f: [1900, 500], type: 'triangle', gain: 0.3, dur: 0.05, attack: 0.003 }),
  ),
];
