import { type SoundCatalogEntry, soundPack } from './soundPack.ts';

/** The global `ZLPack`: the recorded sounds. Studio shows the list, and the sound engine plays the files. */
export interface ZLPack {
  LIST: readonly SoundCatalogEntry[];
  has(id: string): boolean;
  get(id: string): SoundCatalogEntry | null;
  /** Returns the URL of the sound's file, relative to the overlays folder. Null if there is no such sound. */
  file(id: string): string | null;
}

const entries = new Map(soundPack.map((entry) => [entry.id, entry]));

const pack: ZLPack = {
  LIST: soundPack,
  has: (id) => entries.has(id),
  get: (id) => entries.get(id) ?? null,
  file: (id) => (entries.has(id) ? `sfx/${id}.mp3` : null),
};

Object.assign(window, { ZLPack: pack });
