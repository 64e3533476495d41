import { soundPack } from '../../src/overlays/sounds/soundPack.ts';
import { SECONDS } from '../games/Trailer.ts';
import { seed } from './studio/luck.ts';
import { type Aim, master, masterLoop } from './studio/master.ts';
import { type Measured, measure } from './studio/measure.ts';
import { spectrogram } from './studio/spectrogram.ts';
import { RATE, type Wave } from './studio/wave.ts';

export { distance, measure } from './studio/measure.ts';

export type Recipes = Readonly<Record<string, () => Wave>>;
/** Sounds that run on until they are stopped, and how long one round takes. */
export type Loops = Readonly<Record<string, { seconds: number; make: () => Wave }>>;

/** Where the recordings of each folder lie, beside the widget pages. */
const FOLDERS: Readonly<Record<string, string>> = { pack: 'sfx/', cues: 'wsfx/', clips: '' };
const files = import.meta.glob<{ sounds: Recipes; loops?: Loops }>('./*/*.sounds.ts', { eager: true });
const trailers = import.meta.glob<{ sound: () => Wave }>('./trailers/*.ts', { eager: true });

export interface Order {
  id: string;
  file: string;
  /** Without it, until nothing is heard any more */
  seconds?: number | undefined;
  isLoop?: boolean;
  make: () => Wave;
}

const seconds = new Map(soundPack.map((entry) => [entry.id, entry.dur]));

export const orders: readonly Order[] = Object.entries(files).flatMap(([path, { sounds, loops = {} }]) => {
  const folder = path.split('/')[1] ?? '';
  const place = (name: string) => ({ id: `${folder}/${name}`, file: `${FOLDERS[folder]}${name}.mp3` });
  return [
    ...Object.entries(sounds).map(([name, make]) => ({
      ...place(name),
      make,
      seconds: folder === 'pack' ? seconds.get(name) : undefined,
    })),
    ...Object.entries(loops).map(([name, loop]) => ({ ...place(name), ...loop, isLoop: true })),
  ];
});

/** Every sound as loud as its neighbors in the list, with room for what an encoder adds to the peaks. */
export const AIM: Aim = { loudness: -14, peak: -2.2 };

export const record = ({ id, seconds, isLoop = false, make }: Order, aim: Aim): Wave => {
  seed(id);
  const raw = make();
  return isLoop ? masterLoop(raw, seconds ?? raw.seconds, aim) : master(raw, seconds, aim);
};

/** What is heard in a game's trailer; it runs in a circle, as the picture does. */
export const soundOfTrailer = (game: string): Uint8Array => {
  const trailer = trailers[`./trailers/${game}.ts`];
  if (!trailer) throw new Error(`The trailer of ${game} has no sound`);
  seed(game);
  return toWav(masterLoop(trailer.sound(), SECONDS, { ...AIM, loudness: -16 }));
};

/** 16 bits, channels in turn, behind the header that encoders expect. */
export const toWav = ({ channels }: Wave): Uint8Array => {
  const [first = new Float32Array(0)] = channels;
  const frame = channels.length * 2;
  const size = first.length * frame;
  const wav = new DataView(new ArrayBuffer(44 + size));
  const word = (place: number, letters: string) =>
    new Uint8Array(wav.buffer).set(new TextEncoder().encode(letters), place);
  word(0, 'RIFF');
  wav.setUint32(4, 36 + size, true);
  word(8, 'WAVEfmt ');
  wav.setUint32(16, 16, true);
  wav.setUint16(20, 1, true);
  wav.setUint16(22, channels.length, true);
  wav.setUint32(24, RATE, true);
  wav.setUint32(28, RATE * frame, true);
  wav.setUint16(32, frame, true);
  wav.setUint16(34, 16, true);
  word(36, 'data');
  wav.setUint32(40, size, true);
  channels.forEach((channel, side) =>
    channel.forEach((value, i) => wav.setInt16(44 + i * frame + side * 2, Math.round(value * 32_767), true)),
  );
  return new Uint8Array(wav.buffer);
};

export const fromPcm = (bytes: Uint8Array, count: number): Float32Array[] => {
  const pcm = new Int16Array(bytes.buffer, bytes.byteOffset, bytes.byteLength / 2);
  return Array.from({ length: count }, (_, side) =>
    Float32Array.from({ length: pcm.length / count }, (_value, i) => (pcm[i * count + side] ?? 0) / 32_768),
  );
};

export const examine = (channels: readonly Float32Array[]): Measured => measure(channels, RATE);
export const draw = (channels: readonly Float32Array[]) => spectrogram(channels, RATE);
