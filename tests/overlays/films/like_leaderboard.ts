import type { Thumbnail } from '../createThumbnail.ts';

export const thumbnail: Thumbnail = { screenshotTime: 1500 };
