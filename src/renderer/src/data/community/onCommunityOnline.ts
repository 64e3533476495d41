import type { ChatState } from './chatState.ts';
import type { CommunityClient } from './communityClient.ts';

/**
 * Calls `callback` each time that the community is connected and `condition` is met. Calls it at once if that
 * is already so. Returns a function that ends this.
 */
export function onCommunityOnline(
  { getState, subscribe }: Pick<CommunityClient, 'getState' | 'subscribe'>,
  callback: () => void,
  condition: (state: ChatState) => boolean = () => true,
): () => void {
  let wasOnline = false;
  const handleState = () => {
    const state = getState();
    const isOnline = state.conn === 'online' && condition(state);
    const hasJustConnected = isOnline && !wasOnline;
    wasOnline = isOnline;
    if (hasJustConnected) callback();
  };
  handleState();
  return subscribe(handleState);
}
