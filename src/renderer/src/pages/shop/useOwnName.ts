import { useStreamer } from '../../data/account/accountSession.ts';

/** The name under which others see the streamer: the chosen one, or else the TikTok name. */
export function useOwnName(): string {
  const { displayName, tiktokUsername, shownName } = useStreamer();
  return (displayName.trim() ? shownName : tiktokUsername || shownName) || 'you';
}
