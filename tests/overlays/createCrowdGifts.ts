import { readdirSync, readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import type { GiftEvent } from '../../src/shared/records/live.ts';
import { gift } from './gifts.ts';

const FOLDER = resolve('tests/overlays/viewers');

/** Viewers with profile pictures. `art/overlays/viewers.pictures.ts` draws these pictures. */
const VIEWERS = readdirSync(FOLDER).map((file) => ({
  sender: file.slice(0, -'.webp'.length),
  profilePicture: `data:image/webp;base64,${readFileSync(join(FOLDER, file)).toString('base64')}`,
}));

/** Creates gifts from viewers with profile pictures. Each gift is from the next viewer. */
export const createCrowdGifts = (count: number, fields: Partial<GiftEvent> = {}): GiftEvent[] =>
  Array.from({ length: count }, (_, i) => gift({ nickname: '', ...VIEWERS[i % VIEWERS.length], ...fields }));
