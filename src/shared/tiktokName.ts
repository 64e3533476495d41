/** Whoever is asked for a TikTok name may paste the address of their page or stream: only the name in it counts. */
export const withoutAddress = (typed: string): string =>
  /tiktok\.com\/@([^/?#\s]+)/i.exec(typed)?.[1] ?? typed;

/** A TikTok name as somebody has typed or pasted it. */
export const readTikTokName = (typed: string): string => withoutAddress(typed).trim().replace(/^@/, '');
