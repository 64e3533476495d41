import type { RoomRecord } from '../../data/account/room.ts';
import { useIsLive } from '../../data/launcher/livePresence.ts';
import { formatCompact } from '../../data/formatCompact.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { ROOM_PALETTES } from '../room/view/roomLooks.ts';
import { RoomViewCanvas } from '../room/view/RoomViewCanvas.tsx';

/** The streamer's own room, at the right of today's card. */
export function TodayRoom({ room: { level, layout, likes } }: { room: RoomRecord }) {
  const t = useTranslator();
  const isLive = useIsLive();
  const { ground } = ROOM_PALETTES[level];
  return (
    <div className="absolute inset-0 animate-fade-in" style={{ background: ground }}>
      <div className="absolute inset-y-0 right-0 aspect-[1.72]">
        <RoomViewCanvas
          level={level}
          layout={layout}
          live={isLive}
          className="aspect-auto size-full rounded-none **:data-flat:mask-l-from-65%"
        />
        <p className="absolute right-4 bottom-3 inline-flex items-center gap-1.5 rounded-full bg-black/75 px-2.5 py-1 text-[11px] font-semibold text-white">
          {t(`room.levels.${level}`)}
          <span aria-hidden>·</span>
          <Icon name="faceSmile" className="size-3.5" />
          {formatCompact(likes)}
        </p>
      </div>
      {/* In a narrow window the words reach over the room. */}
      <div
        className="pointer-events-none absolute inset-0 @5xl:hidden"
        style={{ background: `linear-gradient(to right, ${ground} 38%, transparent 58%)` }}
      />
    </div>
  );
}
