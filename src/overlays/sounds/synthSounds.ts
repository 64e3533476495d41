import type { SoundCatalogEntry } from './soundPack.ts';
import { scheduleNoise, type NoiseOptions, scheduleTone, type ToneOptions } from './synth.ts';

/** Schedules a sound from `t` on, in context seconds. */
export type ScheduleSound = (context: BaseAudioContext, out: AudioNode, t: number) => void;

export interface SynthSound extends SoundCatalogEntry {
  play: ScheduleSound;
}

type Tone = Omit<ToneOptions, 'at'> & { at?: number };
type Noise = Omit<NoiseOptions, 'at'> & { at?: number };

const tones =
  (...list: readonly Tone[]): ScheduleSound =>
  (context, out, t) => {
    for (const options of list) scheduleTone(context, out, { ...options, at: t + (options.at ?? 0) });
  };

const noises =
  (...list: readonly Noise[]): ScheduleSound =>
  (context, out, t) => {
    for (const options of list) scheduleNoise(context, out, { ...options, at: t + (options.at ?? 0) });
  };

const together =
  (...recipes: readonly ScheduleSound[]): ScheduleSound =>
  (context, out, t) => {
    for (const recipe of recipes) recipe(context, out, t);
  };

/** For noise that is as soft as it was written: up to the loudness of the recordings, as far as no play of it clips. */
const louder =
  (times: number, recipe: ScheduleSound): ScheduleSound =>
  (context, out, t) => {
    const level = context.createGain();
    level.gain.value = times;
    level.connect(out);
    recipe(context, level, t);
  };

/** The same note shape at rising offsets. */
const scale = (notes: readonly number[], step: number, shape: Omit<Tone, 'frequency' | 'at'>): ScheduleSound =>
  tones(...notes.map((f, i) => ({ ...shape, f, at: i * step })));

/** Three horns slightly out of tune, each scooping up to its pitch and trembling. */
const horns: ScheduleSound = (context, out, t) => {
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
const applause: ScheduleSound = (context, out, t) => {
  for (let clap = 0; clap < 90; clap++) {
    const at = Math.random() ** 0.6 * 1.9;
    scheduleNoise(context, out, {
      at: t + at,
      filterFrequency: 1400 + 2400 * Math.random(),
      duration: 0.05 + 0.05 * Math.random(),
      q: 0.9,
      attack: 0.003,
      gain: 0.055 * Math.max(0.2, 1 - Math.abs((at - 0.7) / 1.5)),
    });
  }
};

/** When each hit of the roll falls: ever closer together. */
export const getDrumrollTimes = (): number[] => {
  const hits: number[] = [];
  let gap = 0.085;
  for (let at = 0; at < 1.55; at += gap) {
    hits.push(at);
    gap *= 0.955;
  }
  return hits;
};

const drumroll: ScheduleSound = together(
  noises(...getDrumrollTimes().map((at) => ({ at, filter: 'lowpass' as const, f0: 180, gain: 0.16, dur: 0.06 }))),
  noises({ at: 1.6, filter: 'highpass', filterFrequency: 6000, gain: 0.22, duration: 0.5, q: 0.5 }),
);

const boing: ScheduleSound = (context, out, t) => {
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

const fanfare: ScheduleSound = tones(
  ...FANFARE.flatMap(([f, at], i): Tone[] => {
    const dur = i === FANFARE.length - 1 ? 0.75 : 0.16;
    return [
      { at, frequency: f, type: 'square', gain: 0.18, duration: dur },
      { at, frequency: f * 1.5, type: 'triangle', gain: 0.11, duration: dur },
    ];
  }),
);

const sound = (id: string, label: string, group: string, dur: number, play: ScheduleSound): SynthSound => ({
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
      { frequency: 1318.5, gain: 0.5, duration: 0.9 },
      { frequency: 2637, gain: 0.16, duration: 0.6 },
      { at: 0.09, frequency: 1975.5, gain: 0.34, duration: 0.85 },
    ),
  ),
  sound('chime', 'Chime', 'Alerts', 1.5, scale([523.3, 659.3, 784, 1046.5], 0.085, { gain: 0.34, duration: 1 })),
  sound(
    'pop',
    'Pop',
    'Alerts',
    0.22,
    together(
      tones({ frequency: [420, 1100], gain: 0.55, duration: 0.12, attack: 0.004 }),
      noises({ filterFrequency: 2200, gain: 0.1, duration: 0.05, q: 0.8 }),
    ),
  ),
  sound(
    'airhorn',
    'Air Horn',
    'Hype',
    1.25,
    together(horns, tones({ at: 0.05, frequency: 466, type: 'square', gain: 0.07, duration: 1 })),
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
      { frequency: 988, type: 'square', gain: 0.28, duration: 0.08 },
      { at: 0.08, frequency: 1319, type: 'square', gain: 0.28, duration: 0.42 },
    ),
  ),
  sound(
    'powerup',
    'Power Up',
    'Game',
    0.7,
    scale([392, 523.3, 659.3, 784, 1046.5], 0.055, { type: 'square', gain: 0.2, duration: 0.14 }),
  ),
  sound('boing', 'Boing', 'Game', 0.6, boing),
  sound(
    'laser',
    'Laser',
    'Game',
    0.4,
    tones({ frequency: [1800, 90], type: 'sawtooth', gain: 0.28, duration: 0.3, attack: 0.004 }),
  ),
  sound(
    'whoosh',
    'Whoosh',
    'Game',
    0.55,
    louder(
      6,
      noises(
        { filterFrequency: 300, filterFrequencyEnd: 3800, gain: 0.22, duration: 0.26, q: 1.4, attack: 0.06 },
        { at: 0.2, filterFrequency: 3200, filterFrequencyEnd: 400, gain: 0.16, duration: 0.3, q: 1.4, attack: 0.02 },
      ),
    ),
  ),
  sound(
    'explosion',
    'Explosion',
    'Game',
    1.2,
    together(
      noises({ filter: 'lowpass', filterFrequency: 900, filterFrequencyEnd: 60, gain: 0.5, duration: 0.9, q: 0.7, attack: 0.004 }),
      tones({ frequency: [110, 30], gain: 0.45, duration: 0.55, attack: 0.004 }),
    ),
  ),
  sound(
    'buzzer',
    'Buzzer',
    'Negative',
    0.75,
    scale([138, 104], 0, { type: 'square', gain: 0.2, duration: 0.62, attack: 0.005 }),
  ),
  sound(
    'fail',
    'Sad Trombone',
    'Negative',
    1.5,
    together(
      scale([392, 370, 349.2], 0.24, { type: 'sawtooth', gain: 0.17, duration: 0.26 }),
      tones({ at: 0.72, frequency: [330, 310.2], type: 'sawtooth', gain: 0.17, duration: 0.7 }),
    ),
  ),
  sound(
    'tick',
    'Tick',
    'Negative',
    0.12,
    tones({ frequency: [1900, 500], type: 'triangle', gain: 0.3, duration: 0.05, attack: 0.003 }),
  ),
];
