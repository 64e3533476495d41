import { useStreamer } from '../../data/account/accountSession.ts';

/** What others call the streamer: the name that they have chosen, else the one on TikTok. */
export function useOwnName(): string {
  const { displayName, tiktokUsername, shownName } = useStreamer();
  return (displayName.trim() ? shownName : tiktokUsername || shownName) || 'you';
}
