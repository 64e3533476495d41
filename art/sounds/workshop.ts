/*
 * Turns recipes into finished recordings. The recipe files are found by their path and become a
 * list of jobs, and `renderSound` seeds the random numbers, makes the raw wave and brings it to
 * the wanted loudness. Trailers skip the job list and go straight to a WAV file. The remaining
 * functions convert samples to and from 16 bits, or pass channels on to be measured and drawn.
 */
import { soundPack } from '../../src/overlays/sounds/soundPack.ts';
import { TRAILER_SECONDS } from '../games/Trailer.ts';
import { seedRandom } from './studio/random.ts';
import { type LoudnessTarget, finishSound, createSeamlessLoop } from './studio/finishSound.ts';
import { type SoundMeasurement, measureChannels } from './studio/measure.ts';
import { createSpectrogram } from './studio/spectrogram.ts';
import { SAMPLE_RATE, type Wave } from './studio/wave.ts';

export { getDifference, measureChannels } from './studio/measure.ts';

export type Recipes = Readonly<Record<string, () => Wave>>;
/** Sounds that repeat until they are stopped. `seconds` is the length of one repetition. */
export type Loops = Readonly<Record<string, { seconds: number; make: () => Wave }>>;

/** The folder of each group's recordings, in `src/overlays`. */
const FOLDERS: Readonly<Record<string, string>> = { pack: 'sfx/', cues: 'wsfx/', clips: '' };
/**
 * Vite replaces this call with an object from path to module, so a new recipe file needs no import
 * here. The trailers don't end in `.sounds.ts`, so they never become jobs.
 */
const files = import.meta.glob<{ sounds: Recipes; loops?: Loops }>('./*/*.sounds.ts', { eager: true });
const trailers = import.meta.glob<{ sound: () => Wave }>('./trailers/*.ts', { eager: true });

export interface SoundJob {
  id: string;
  file: string;
  /** The length of the recording. Without it, the recording ends when the sound has faded away. */
  seconds?: number | undefined;
  isLoop?: boolean;
  make: () => Wave;
}

const packSeconds = new Map(soundPack.map((entry) => [entry.id, entry.dur]));

export const soundJobs: readonly SoundJob[] = Object.entries(files).flatMap(
  ([path, { sounds, loops = {} }]) => {
    const folder = path.split('/')[1] ?? '';
    // For `./pack/impact.sounds.ts` the folder is `pack`, so `stomp` gets the id `pack/stomp` and
    // the file `sfx/stomp.mp3`. The recipe file's own name is left out, so names must be unique
    // within a folder. A new folder also needs a line in `FOLDERS`.
    const getFile = (name: string) => ({ id: `${folder}/${name}`, file: `${FOLDERS[folder]}${name}.mp3` });
    return [
      ...Object.entries(sounds).map(([name, make]) => ({
        ...getFile(name),
        make,
        seconds: folder === 'pack' ? packSeconds.get(name) : undefined,
      })),
      ...Object.entries(loops).map(([name, loop]) => ({ ...getFile(name), ...loop, isLoop: true })),
    ];
  },
);

/** All recordings have the same loudness. The peak leaves some room, because the encoder raises peaks. */
export const LOUDNESS_TARGET: LoudnessTarget = { loudness: -14, peak: -2.2 };

export const renderSound = (
  { id, seconds, isLoop = false, make }: SoundJob,
  loudnessTarget: LoudnessTarget,
): Wave => {
  // Seeding must come before `make`. With the id as the seed, a sound doesn't depend on which
  // others were rendered before it.
  seedRandom(id);
  const rawSound = make();
  return isLoop
    ? createSeamlessLoop(rawSound, seconds ?? rawSound.seconds, loudnessTarget)
    : finishSound(rawSound, seconds, loudnessTarget);
};

/** Returns the sound of a game's trailer as a WAV file. It is a loop, like the video. */
export const renderTrailerSound = (game: string): Uint8Array => {
  const trailer = trailers[`./trailers/${game}.ts`];
  if (!trailer) throw new Error(`The trailer of ${game} has no sound`);
  seedRandom(game);
  return encodeWav(
    createSeamlessLoop(trailer.sound(), TRAILER_SECONDS, { ...LOUDNESS_TARGET, loudness: -16 }),
  );
};

/** Encodes a sound as a WAV file with 16 bits per sample. */
export const encodeWav = ({ channels }: Wave): Uint8Array => {
  const [firstChannel = new Float32Array(0)] = channels;
  const bytesPerFrame = channels.length * 2;
  const dataSize = firstChannel.length * bytesPerFrame;
  // The header takes 44 bytes. The size at byte 4 leaves out the first 8 of them, hence 36. `true`
  // writes the low byte first, as WAV requires.
  const wav = new DataView(new ArrayBuffer(44 + dataSize));
  const writeText = (offset: number, letters: string) =>
    new Uint8Array(wav.buffer).set(new TextEncoder().encode(letters), offset);
  writeText(0, 'RIFF');
  wav.setUint32(4, 36 + dataSize, true);
  writeText(8, 'WAVEfmt ');
  wav.setUint32(16, 16, true);
  wav.setUint16(20, 1, true);
  wav.setUint16(22, channels.length, true);
  wav.setUint32(24, SAMPLE_RATE, true);
  wav.setUint32(28, SAMPLE_RATE * bytesPerFrame, true);
  wav.setUint16(32, bytesPerFrame, true);
  wav.setUint16(34, 16, true);
  writeText(36, 'data');
  wav.setUint32(40, dataSize, true);
  // The channels take turns: in stereo, sample 3 of the second channel goes to byte 44 + 3 * 4 + 2
  // = 58. Values must stay within -1 and 1, because `setInt16` wraps around: 1.1 would become
  // -29492.
  channels.forEach((channel, side) =>
    channel.forEach((value, i) =>
      wav.setInt16(44 + i * bytesPerFrame + side * 2, Math.round(value * 32_767), true),
    ),
  );
  return new Uint8Array(wav.buffer);
};

export const decodePcm = (bytes: Uint8Array, channelCount: number): Float32Array[] => {
  // A view on the same memory, not a copy. `byteOffset` must be even, or the constructor throws.
  const pcm = new Int16Array(bytes.buffer, bytes.byteOffset, bytes.byteLength / 2);
  return Array.from({ length: channelCount }, (_, side) =>
    Float32Array.from(
      { length: pcm.length / channelCount },
      (_value, i) => (pcm[i * channelCount + side] ?? 0) / 32_768,
    ),
  );
};

export const measureSound = (channels: readonly Float32Array[]): SoundMeasurement =>
  measureChannels(channels, SAMPLE_RATE);
export const drawSpectrogram = (channels: readonly Float32Array[]) =>
  createSpectrogram(channels, SAMPLE_RATE);
