/*
 * Sets only the picture time of the thumbnail and sends no events.
 */
import type { ThumbnailOptions } from '../createThumbnail.ts';

export const thumbnail: ThumbnailOptions = { screenshotTimeMs: 1500 };
