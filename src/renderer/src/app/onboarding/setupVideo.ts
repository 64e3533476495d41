import { openInBrowser } from '../../data/account/webService.ts';

/**
 * The YouTube id of a video about the setup. There is none yet: while this is empty, the launcher shows no
 * button for it.
 */
export const SETUP_VIDEO: string = '';

export const openYouTubeVideo = (id: string) =>
  openInBrowser(`https://www.youtube.com/watch?v=${encodeURIComponent(id)}`);
