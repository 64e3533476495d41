import { useEffect } from 'react';
import { useStreamer } from '../data/account/accountSession.ts';
import { getCommunityClient, keepCommunityConnected } from '../data/community/community.ts';
import { usePlaygroundButtonState } from './launchGame.ts';
import { goToPage } from './navigation.ts';

/**
 * Keeps the community connected in the background, to count unread messages. Also opens the message when the
 * streamer clicks on the notification about a mention.
 */
export function useCommunityConnection() {
  const { userId } = useStreamer();
  // The community is about games that streamers build in the Playground. Without the Playground, don't connect.
  const isCommunityAvailable = usePlaygroundButtonState() !== null;
  useEffect(
    () => (isCommunityAvailable && userId !== '' ? keepCommunityConnected(userId, 'background') : undefined),
    [isCommunityAvailable, userId],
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
