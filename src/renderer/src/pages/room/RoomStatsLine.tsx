import type { RoomRecord } from '../../data/account/virtualRoom.ts';
import { Icon } from '../../icons/Icon.tsx';
import { pluralText, useTranslator } from '../../i18n/index.ts';

/** The room's level and likes, and the streak of its owner. */
export function RoomStatsLine({ room: { level, streak, likes } }: { room: RoomRecord }) {
  const t = useTranslator();
  return (
    <p className="flex flex-wrap items-center gap-x-1.5 text-xs text-gray-400">
      {t(`room.levels.${level}`)}
      {streak > 0 && (
        <>
          <span aria-hidden>·</span>
          <span className="inline-flex items-center gap-0.5">
            <Icon name="fire" className="size-3.5" />
            {streak}
          </span>
        </>
      )}
      <span aria-hidden>·</span>
      {pluralText(t, 'room.likes', likes)}
    </p>
  );
}
