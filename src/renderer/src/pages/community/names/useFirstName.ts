import { suggestChatName } from '../../../data/community/chatNames.ts';
import { useCommunity } from '../../../data/community/community.ts';
import { useStreamer } from '../../../data/account/accountSession.ts';

/** What the name picker begins with: the chosen name, or a first one to choose. */
export function useFirstName(): string {
  const { displayName, tiktokUsername, email } = useStreamer();
  const me = useCommunity((state) => state.me);
  return me?.nameChosen ? me.name : suggestChatName([displayName, tiktokUsername], email);
}
