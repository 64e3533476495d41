/**
 * Returns the name in the URL of a TikTok profile or stream, for instance "mia" for
 * "https://www.tiktok.com/@mia/live". Any other text is returned unchanged.
 */
export const extractNameFromUrl = (input: string): string =>
  /tiktok\.com\/@([^/?#\s]+)/i.exec(input)?.[1] ?? input;

/** Reads a TikTok name that was typed or pasted, also as "@mia" or as a URL. */
export const parseTikTokName = (input: string): string => extractNameFromUrl(input).trim().replace(/^@/, '');
