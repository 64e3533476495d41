import type { Thumbnail } from '../createThumbnail.ts';

export const thumbnail: Thumbnail = { query: { title: 'SPIN TO WIN', idle: 'off' } };
