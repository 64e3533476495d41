import { useEffect } from 'react';
import { useStreamer } from '../data/account/accountSession.ts';
import { getCommunityClient, keepCommunityConnected } from '../data/community/community.ts';
import { usePlaygroundState } from './gameActions.ts';
import { goToPage } from './navigation.ts';

/** Counts what is unread in the community, and leads from a mention's notice to the message. */
export function useCommunityHold() {
  const { userId } = useStreamer();
  const hasCommunity = usePlaygroundState() !== null;
  useEffect(
    () => (hasCommunity && userId !== '' ? keepCommunityConnected(userId, 'background') : undefined),
    [hasCommunity, userId],
  );
  useEffect(
    () =>
      window.api?.onChatNotifyClick(({ channel, id }) => {
        if (channel && id) getCommunityClient().openAt(channel, id);
        goToPage('community', { tab: 'chat' });
      }),
    [],
  );
}
