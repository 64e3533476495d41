import { useStreamer } from '../../data/account/accountSession.ts';

/** The name under which others see the streamer: the chosen one, or else the TikTok name. */
export function useOwnName(): string {
  const { displayName, tiktokUsername, displayNameOrFallback } = useStreamer();
  return (displayName.trim() ? displayNameOrFallback : tiktokUsername || displayNameOrFallback) || 'you';
}
