import { DownloadError } from './downloadError.ts';

const LOOPBACK = /^(?:localhost|127(?:\.\d{1,3}){3}|\[::1\])$/;

/**
 * Parses the URL of a game's file. Only HTTPS is allowed, because games run on the streamer's computer. URLs
 * of this computer are allowed, too.
 */
export function parseSecureDownloadUrl(text: string, base?: string): URL {
  let url: URL;
  try {
    url = new URL(text, base);
  } catch {
    throw new DownloadError({ code: 'insecure' }, 'The address of the game file is no address');
  }
  if (url.protocol === 'https:' || (url.protocol === 'http:' && LOOPBACK.test(url.hostname))) return url;
  throw new DownloadError({ code: 'insecure' }, `Not over HTTPS: ${removeUrlQuery(url)}`);
}

/** The URL without its query. The query contains a signature that must not be logged. */
export const removeUrlQuery = ({ protocol, host, pathname }: URL) => `${protocol}//${host}${pathname}`;
