import { openInBrowser } from '../../data/account/webService.ts';

/** The YouTube id of the film that shows the whole setup; while there is none, nothing offers it. */
export const SETUP_VIDEO: string = '';

export const openVideo = (id: string) =>
  openInBrowser(`https://www.youtube.com/watch?v=${encodeURIComponent(id)}`);
