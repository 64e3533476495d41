import { soundPack, type SoundCatalogEntry } from './soundPack.ts';

/** Studio lists the pack from here and the sound engine plays it: one catalogue for both. */
export interface ZLPack {
  LIST: readonly SoundCatalogEntry[];
  has(id: string): boolean;
  get(id: string): SoundCatalogEntry | null;
  /** Relative to the overlays folder; null for what the pack lacks, which nobody should fetch */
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
