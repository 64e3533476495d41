import { SITE_URL } from './supabaseClient.ts';

/** Opens a page of the web site in the streamer's browser. */
export const openSitePage = (path: string) => window.api?.openExternal(`${SITE_URL}/${path}`);
