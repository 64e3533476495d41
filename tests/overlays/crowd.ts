import { readdirSync, readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift } from './gifts.ts';

const folder = resolve('tests/overlays/viewers');

/** Viewers with a profile picture, drawn in art/overlays/viewers.pictures.ts */
const FACES = readdirSync(folder).map((file) => ({
  sender: file.slice(0, -'.webp'.length),
  profilePicture: `data:image/webp;base64,${readFileSync(join(folder, file)).toString('base64')}`,
}));

/** That many gifts of a room in which everybody has a face, one viewer after another. */
export const crowd = (gifts: number, given: Partial<GiftEvent> = {}): GiftEvent[] =>
  Array.from({ length: gifts }, (_, i) => gift({ nickname: '', ...FACES[i % FACES.length], ...given }));
