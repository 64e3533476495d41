import type { Thumbnail } from '../createThumbnail.ts';

export const thumb: Thumbnail = { timeMs: 1500 };
