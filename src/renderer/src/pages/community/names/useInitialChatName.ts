import { suggestChatName } from '../../../data/community/chatNames.ts';
import { useChatState } from '../../../data/community/community.ts';
import { useStreamer } from '../../../data/account/accountSession.ts';

/**
 * The name to show at first in the dialog for the chat name: the chosen name, or else a suggestion made from
 * the streamer's other names.
 */
export function useInitialChatName(): string {
  const { displayName, tiktokUsername, email } = useStreamer();
  const me = useChatState((state) => state.me);
  return me?.nameChosen ? me.name : suggestChatName([displayName, tiktokUsername], email);
}
