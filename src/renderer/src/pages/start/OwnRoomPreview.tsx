import type { RoomRecord } from '../../data/account/virtualRoom.ts';
import { useIsLive } from '../../data/launcher/livePresence.ts';
import { formatCompact } from '../../data/formatCompact.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { RoomViewCanvas } from '../room/view/RoomViewCanvas.tsx';

/** The picture of the streamer's own room, with its level and likes. */
export function OwnRoomPreview({ room: { level, layout, likes } }: { room: RoomRecord }) {
  const t = useTranslator();
  const isLive = useIsLive();
  return (
    <div className="relative flex-[1_1_24rem] animate-fade-in">
      <RoomViewCanvas level={level} layout={layout} live={isLive} />
      <p className="absolute bottom-3 left-3 inline-flex items-center gap-1.5 rounded-full bg-black/75 px-2.5 py-1 text-[11px] font-semibold text-white">
        {t(`room.levels.${level}`)}
        <span aria-hidden>·</span>
        <Icon name="faceSmile" className="size-3.5" />
        {formatCompact(likes)}
      </p>
    </div>
  );
}
