import type { ThumbnailOptions } from '../createThumbnail.ts';

export const thumbnail: ThumbnailOptions = { query: { title: 'SPIN TO WIN', idle: 'off' } };
