import type { Thumbnail } from '../createThumbnail.ts';

export const thumb: Thumbnail = { query: { title: 'SPIN TO WIN', idle: 'off' } };
