import { useEffect, useState } from 'react';
import { likeRoom, loadRoomByHandle, type RoomRecord } from '../../data/account/virtualRoom.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { NestedModal } from '../../ui/NestedModal.tsx';
import { closeVisitedRoom } from './roomDialogs.ts';
import { RoomPlaceholder } from './RoomPlaceholder.tsx';
import { RoomStatsLine } from './RoomStatsLine.tsx';
import { RoomViewCanvas } from './view/RoomViewCanvas.tsx';

/**
 * Shows another streamer's room. Use the handle as `key`: otherwise a late response for one room could appear
 * in the next.
 */
export function RoomVisitDialog({ handle }: { handle: string }) {
  const t = useTranslator();
  /** Undefined while the room is loading. Null if it couldn't be loaded. */
  const [room, setRoom] = useState<RoomRecord | null>();
  useEffect(() => {
    let isOutdated = false;
    void loadRoomByHandle(handle).then((loadedRoom) => isOutdated || setRoom(loadedRoom));
    return () => {
      isOutdated = true;
    };
  }, [handle]);
  return (
    <NestedModal
      onClose={closeVisitedRoom}
      title={t('room.visit.title', { handle })}
      icon="home"
      // The picture of the room gets higher with the dialog's width. So the width is limited by the window's
      // height.
      maxWidth="max-w-[clamp(20rem,127vh-17rem,42rem)]"
    >
      <div className="flex flex-col gap-4 p-5">
        {room ? (
          <>
            <RoomViewCanvas level={room.level} layout={room.layout} live={room.live} />
            <div className="flex flex-wrap items-center justify-between gap-3">
              <div className="min-w-0">
                <p translate="no" className="font-display text-base font-bold wrap-anywhere text-white">
                  @{room.handle}
                </p>
                <RoomStatsLine room={room} />
              </div>
              {!room.mine && <LikeButton handle={handle} isLiked={room.likedToday} onLiked={setRoom} />}
            </div>
            {!room.mine && <p className="text-[11px] text-gray-400">{t('room.visit.likeHint')}</p>}
          </>
        ) : (
          <RoomPlaceholder isLoading={room === undefined} />
        )}
      </div>
    </NestedModal>
  );
}

interface LikeButtonProps {
  handle: string;
  isLiked: boolean;
  onLiked: (room: RoomRecord) => void;
}

function LikeButton({ handle, isLiked, onLiked }: LikeButtonProps) {
  const t = useTranslator();
  const [isBusy, setBusy] = useState(false);
  const [hasJustLiked, setHasJustLiked] = useState(false);
  async function like() {
    if (isBusy || isLiked) return;
    setBusy(true);
    const likedRoom = await likeRoom(handle);
    setBusy(false);
    if (!likedRoom) return;
    setHasJustLiked(true);
    onLiked(likedRoom);
  }
  return (
    <Button
      variant={isLiked ? 'secondary' : 'primary'}
      icon="faceSmile"
      // Don't use `disabled`: it would take the keyboard focus away from the button.
      aria-disabled={isBusy || isLiked}
      className={hasJustLiked ? 'animate-celebrate-pop' : undefined}
      onClick={() => void like()}
    >
      {t(isLiked ? 'room.visit.liked' : 'room.visit.like')}
    </Button>
  );
}
