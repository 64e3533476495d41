import { goToPage } from '../../app/navigation.ts';
import { useAvailablePages } from '../../app/useAvailablePages.ts';
import type { RoomRecord } from '../../data/account/virtualRoom.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { openRoomBrowser, openRoomEditor } from '../room/roomDialogs.ts';

/**
 * Buttons that open the editor of the streamer's room, the list of other rooms, and the page on which to
 * verify the TikTok name.
 */
export function VirtualRoomButtons({ room }: { room: RoomRecord | null }) {
  const t = useTranslator();
  const canVerifyTikTokName = useAvailablePages().has('progress') && room?.handle === '';
  return (
    <div className="-ml-2.5 flex flex-wrap gap-1 text-gray-200">
      {room && (
        <Button size="sm" variant="ghost" icon="palette" onClick={openRoomEditor}>
          {t('room.home.customize')}
        </Button>
      )}
      <Button size="sm" variant="ghost" icon="users" onClick={openRoomBrowser}>
        {t('room.home.browse')}
      </Button>
      {canVerifyTikTokName && (
        <Button
          size="sm"
          variant="ghost"
          icon="shield"
          onClick={() => goToPage('progress', { tab: 'streak', section: 'verify-handle' })}
        >
          {t('room.home.verifyShort')}
        </Button>
      )}
    </div>
  );
}
