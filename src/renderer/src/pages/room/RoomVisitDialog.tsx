import { useEffect, useState } from 'react';
import { likeRoom, loadRoomByHandle, type RoomRecord } from '../../data/account/room.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { NestedModal } from '../../ui/NestedModal.tsx';
import { leaveRoom } from './roomDialogs.ts';
import { RoomMissing } from './RoomMissing.tsx';
import { RoomStatsLine } from './RoomStatsLine.tsx';
import { RoomViewCanvas } from './view/RoomViewCanvas.tsx';

/** Another streamer's room. Give it the handle as its key: late answers then belong to the room that was left. */
export function RoomVisitDialog({ handle }: { handle: string }) {
  const t = useTranslator();
  /** Undefined until the answer. */
  const [room, setRoom] = useState<RoomRecord | null>();
  useEffect(() => {
    let isGone = false;
    void loadRoomByHandle(handle).then((found) => isGone || setRoom(found));
    return () => {
      isGone = true;
    };
  }, [handle]);
  return (
    <NestedModal
      onClose={leaveRoom}
      title={t('room.visit.title', { handle })}
      icon="home"
      // As wide as the window is high enough for.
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
          <RoomMissing isLoading={room === undefined} />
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
  const [wasLiked, setWasLiked] = useState(false);
  async function like() {
    if (isBusy || isLiked) return;
    setBusy(true);
    const liked = await likeRoom(handle);
    setBusy(false);
    if (!liked) return;
    setWasLiked(true);
    onLiked(liked);
  }
  return (
    <Button
      variant={isLiked ? 'secondary' : 'primary'}
      icon="faceSmile"
      // Disabled, it would lose the keyboard.
      aria-disabled={isBusy || isLiked}
      className={wasLiked ? 'animate-celebrate-pop' : undefined}
      onClick={() => void like()}
    >
      {t(isLiked ? 'room.visit.liked' : 'room.visit.like')}
    </Button>
  );
}
