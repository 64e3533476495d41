import type { ChatState } from './chatState.ts';
import type { CommunityClient } from './communityClient.ts';

/**
 * Runs now, if the community is connected and `isMeant`, and each time that it is so again. The answer ends it.
 */
export function onCommunityOnline(
  { getState, subscribe }: Pick<CommunityClient, 'getState' | 'subscribe'>,
  run: () => void,
  isMeant: (state: ChatState) => boolean = () => true,
): () => void {
  let wasOnline = false;
  const follow = () => {
    const state = getState();
    const isOnline = state.conn === 'online' && isMeant(state);
    const isNews = isOnline && !wasOnline;
    wasOnline = isOnline;
    if (isNews) run();
  };
  follow();
  return subscribe(follow);
}
