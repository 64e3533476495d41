/*
 * Defines the synthesized sounds as functions that schedule oscillators and noise on an audio
 * context. `tones` and `noises` turn lists of options into such functions, `combine` and `amplify`
 * wrap others, and a few sounds build their audio nodes themselves. Nothing is created while the
 * module loads: each call of `play` makes new nodes and hands the same `start` to all layers. A
 * sound can therefore overlap with itself, and times written here count from its start.
 */
import type { SoundCatalogEntry } from './soundPack.ts';
import { type NoiseOptions, scheduleNoise, scheduleTone, type ToneOptions } from './synth.ts';

/** Schedules a sound, which starts at `start`, in seconds of the context's clock. */
export type ScheduleSound = (context: BaseAudioContext, output: AudioNode, start: number) => void;

/**
 * `ZLSynth` copies only the catalog fields into its public list, and keeps `play` to itself.
 */
export interface SynthSound extends SoundCatalogEntry {
  play: ScheduleSound;
}

/** In these two types, `at` is relative to the start of the whole sound. By default, it is 0. */
type Tone = Omit<ToneOptions, 'at'> & { at?: number };
type Noise = Omit<NoiseOptions, 'at'> & { at?: number };

/**
 * Returns a function that can be called again and again, because the oscillators are created only
 * when it runs.
 */
const tones =
  (...list: readonly Tone[]): ScheduleSound =>
  (context, output, start) => {
    // `at` has to come after the spread to replace the relative time. With a `start` of 5 and an
    // `at` of 0.09, the tone begins at 5.09.
    for (const options of list) scheduleTone(context, output, { ...options, at: start + (options.at ?? 0) });
  };

const noises =
  (...list: readonly Noise[]): ScheduleSound =>
  (context, output, start) => {
    for (const options of list) scheduleNoise(context, output, { ...options, at: start + (options.at ?? 0) });
  };

/** Plays several sounds at once. */
const combine =
  (...sounds: readonly ScheduleSound[]): ScheduleSound =>
  (context, output, start) => {
    // All layers go to the same output, where their volumes add up. Keep the sum in mind when
    // choosing each `gain`.
    for (const schedule of sounds) schedule(context, output, start);
  };

/**
 * Makes a sound louder. Some noises are so quiet that they need this to match the recorded sounds. `factor`
 * must be low enough that the sound is never distorted.
 */
const amplify =
  (factor: number, schedule: ScheduleSound): ScheduleSound =>
  (context, output, start) => {
    // The extra node sits between the sound and the output, so the levels within the sound keep
    // their proportions.
    const level = context.createGain();
    level.gain.value = factor;
    level.connect(output);
    schedule(context, level, start);
  };

/** Plays a note every `interval` seconds, or all at once if that is 0. `frequencies` are in Hz. */
const noteSequence = (
  frequencies: readonly number[],
  interval: number,
  options: Omit<Tone, 'frequency' | 'at'>,
): ScheduleSound =>
  tones(...frequencies.map((frequency, i) => ({ ...options, frequency, at: i * interval })));

/** Three horns that are slightly out of tune. Each starts below its pitch, and has a vibrato. */
const horns: ScheduleSound = (context, output, start) => {
  const pitch = 233;
  for (const detune of [-14, 0, 14]) {
    const horn = context.createOscillator();
    horn.type = 'sawtooth';
    horn.detune.setValueAtTime(detune, start);
    // Each horn slides from about 168 Hz up to 233 Hz within 0.07 s.
    horn.frequency.setValueAtTime(pitch * 0.72, start);
    horn.frequency.exponentialRampToValueAtTime(pitch, start + 0.07);
    const volume = context.createGain();
    volume.gain.setValueAtTime(0.0001, start);
    volume.gain.exponentialRampToValueAtTime(0.2, start + 0.05);
    // Holds the volume until 0.85 s. Without this point, the fade would already begin at 0.05 s,
    // where the previous ramp ends.
    volume.gain.setValueAtTime(0.2, start + 0.85);
    volume.gain.exponentialRampToValueAtTime(0.0001, start + 1.1);
    const vibrato = context.createOscillator();
    vibrato.frequency.setValueAtTime(6.2, start);
    const depth = context.createGain();
    depth.gain.setValueAtTime(5.5, start);
    // The vibrato is added to the horn's own detune, in cents: the lowest horn swings between
    // -19.5 and -8.5.
    vibrato.connect(depth).connect(horn.detune);
    horn.connect(volume).connect(output);
    // The vibrato isn't heard itself, but has no effect unless it is started, too. Both stop
    // shortly after the fade has ended at 1.1 s.
    for (const node of [horn, vibrato]) {
      node.start(start);
      node.stop(start + 1.15);
    }
  }
};

/** 90 claps within two seconds. They are loudest after 0.7 s. */
const applause: ScheduleSound = (context, output, start) => {
  for (let clap = 0; clap < 90; clap++) {
    // An exponent below 1 moves the claps towards the end: a random value of 0.5 gives about 1.25
    // s, not 0.95 s. The last claps start before 1.9 s and last at most 0.1 s, which fits the
    // listed 2.2 s.
    const at = Math.random() ** 0.6 * 1.9;
    scheduleNoise(context, output, {
      at: start + at,
      filterFrequency: 1400 + 2400 * Math.random(),
      duration: 0.05 + 0.05 * Math.random(),
      q: 0.9,
      attack: 0.003,
      gain: 0.055 * Math.max(0.2, 1 - Math.abs((at - 0.7) / 1.5)),
    });
  }
};

/** Returns when the drum is hit, in seconds from the start. The hits come faster and faster. */
export const getDrumrollTimes = (): number[] => {
  const times: number[] = [];
  let gap = 0.085;
  // The gap shrinks before it is first added, so the second hit comes at about 0.081 s. This gives
  // 43 hits, the last at about 1.54 s. The times approach 1.8 s but never reach it, so an end
  // above that would make the loop endless.
  for (let at = 0; at < 1.55; at += gap) {
    times.push(at);
    gap *= 0.955;
  }
  return times;
};

/**
 * Low thuds make the roll. The bright noise at 1.6 s is the final crash, and must stay behind the
 * last hit.
 */
const drumroll: ScheduleSound = combine(
  noises(
    ...getDrumrollTimes().map((at) => ({
      at,
      filter: 'lowpass' as const,
      filterFrequency: 180,
      gain: 0.16,
      duration: 0.06,
    })),
  ),
  noises({ at: 1.6, filter: 'highpass', filterFrequency: 6000, gain: 0.22, duration: 0.5, q: 0.5 }),
);

/**
 * A falling tone whose pitch wobbles 17 times a second. The wobble shrinks along with the pitch,
 * like a spring that comes to rest.
 */
const boing: ScheduleSound = (context, output, start) => {
  const spring = context.createOscillator();
  spring.frequency.setValueAtTime(680, start);
  spring.frequency.exponentialRampToValueAtTime(120, start + 0.45);
  const wobble = context.createOscillator();
  wobble.frequency.setValueAtTime(17, start);
  const depth = context.createGain();
  depth.gain.setValueAtTime(180, start);
  depth.gain.exponentialRampToValueAtTime(4, start + 0.45);
  // Here the wobble is added to the frequency, so its depth is in Hz: at first, the pitch swings
  // between 500 and 860.
  wobble.connect(depth).connect(spring.frequency);
  const volume = context.createGain();
  volume.gain.setValueAtTime(0.0001, start);
  volume.gain.exponentialRampToValueAtTime(0.42, start + 0.01);
  volume.gain.exponentialRampToValueAtTime(0.0001, start + 0.5);
  spring.connect(volume).connect(output);
  spring.start(start);
  wobble.start(start);
  wobble.stop(start + 0.5);
  spring.stop(start + 0.52);
};

/** The notes of the fanfare: the frequency in Hz, and the start in seconds. */
const FANFARE = [
  [523.3, 0],
  [523.3, 0.13],
  [523.3, 0.26],
  [698.5, 0.39],
  [880, 0.62],
] as const;

/**
 * Each note is doubled by a softer one at 1.5 times its frequency, a fifth higher: 880 Hz comes
 * with 1320 Hz.
 */
const fanfare: ScheduleSound = tones(
  ...FANFARE.flatMap(([frequency, at], i): Tone[] => {
    // The last note is held. The others last 0.16 s, so the first ones, 0.13 s apart, overlap a
    // little.
    const duration = i === FANFARE.length - 1 ? 0.75 : 0.16;
    return [
      { at, frequency, type: 'square', gain: 0.18, duration },
      { at, frequency: frequency * 1.5, type: 'triangle', gain: 0.11, duration },
    ];
  }),
);

const createSound = (
  id: string,
  label: string,
  group: string,
  dur: number,
  play: ScheduleSound,
): SynthSound => ({
  id,
  label,
  group,
  dur,
  play,
});

/**
 * `dur` is only information for the list: playing doesn't use it, so adjust it by hand when the
 * timing changes. For "ding", the last tone ends at 0.09 + 0.85 = 0.94 s, within the listed 1.1 s.
 * Ids must be unique here, since `ZLSynth` puts them into a map.
 */
export const synthSounds: readonly SynthSound[] = [
  createSound(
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
  createSound(
    'chime',
    'Chime',
    'Alerts',
    1.5,
    noteSequence([523.3, 659.3, 784, 1046.5], 0.085, { gain: 0.34, duration: 1 }),
  ),
  createSound(
    'pop',
    'Pop',
    'Alerts',
    0.22,
    combine(
      tones({ frequency: [420, 1100], gain: 0.55, duration: 0.12, attack: 0.004 }),
      noises({ filterFrequency: 2200, gain: 0.1, duration: 0.05, q: 0.8 }),
    ),
  ),
  createSound(
    'airhorn',
    'Air Horn',
    'Hype',
    1.25,
    combine(horns, tones({ at: 0.05, frequency: 466, type: 'square', gain: 0.07, duration: 1 })),
  ),
  createSound('applause', 'Applause', 'Hype', 2.2, amplify(10, applause)),
  createSound('fanfare', 'Fanfare', 'Hype', 1.6, fanfare),
  createSound('drumroll', 'Drum Roll', 'Hype', 2.1, drumroll),
  createSound(
    'coin',
    'Coin',
    'Game',
    0.6,
    tones(
      { frequency: 988, type: 'square', gain: 0.28, duration: 0.08 },
      { at: 0.08, frequency: 1319, type: 'square', gain: 0.28, duration: 0.42 },
    ),
  ),
  createSound(
    'powerup',
    'Power Up',
    'Game',
    0.7,
    noteSequence([392, 523.3, 659.3, 784, 1046.5], 0.055, { type: 'square', gain: 0.2, duration: 0.14 }),
  ),
  createSound('boing', 'Boing', 'Game', 0.6, boing),
  createSound(
    'laser',
    'Laser',
    'Game',
    0.4,
    tones({ frequency: [1800, 90], type: 'sawtooth', gain: 0.28, duration: 0.3, attack: 0.004 }),
  ),
  createSound(
    'whoosh',
    'Whoosh',
    'Game',
    0.55,
    amplify(
      6,
      noises(
        { filterFrequency: 300, filterFrequencyEnd: 3800, gain: 0.22, duration: 0.26, q: 1.4, attack: 0.06 },
        {
          at: 0.2,
          filterFrequency: 3200,
          filterFrequencyEnd: 400,
          gain: 0.16,
          duration: 0.3,
          q: 1.4,
          attack: 0.02,
        },
      ),
    ),
  ),
  createSound(
    'explosion',
    'Explosion',
    'Game',
    1.2,
    combine(
      noises({
        filter: 'lowpass',
        filterFrequency: 900,
        filterFrequencyEnd: 60,
        gain: 0.5,
        duration: 0.9,
        q: 0.7,
        attack: 0.004,
      }),
      tones({ frequency: [110, 30], gain: 0.45, duration: 0.55, attack: 0.004 }),
    ),
  ),
  createSound(
    'buzzer',
    'Buzzer',
    'Negative',
    0.75,
    noteSequence([138, 104], 0, { type: 'square', gain: 0.2, duration: 0.62, attack: 0.005 }),
  ),
  createSound(
    'fail',
    'Sad Trombone',
    'Negative',
    1.5,
    combine(
      noteSequence([392, 370, 349.2], 0.24, { type: 'sawtooth', gain: 0.17, duration: 0.26 }),
      tones({ at: 0.72, frequency: [330, 310.2], type: 'sawtooth', gain: 0.17, duration: 0.7 }),
    ),
  ),
  createSound(
    'tick',
    'Tick',
    'Negative',
    0.12,
    tones({ frequency: [1900, 500], type: 'triangle', gain: 0.3, duration: 0.05, attack: 0.003 }),
  ),
];
