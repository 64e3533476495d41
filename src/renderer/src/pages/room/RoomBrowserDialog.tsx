import { useEffect, useState } from 'react';
import { loadRoomList, type RoomListEntry, type RoomListName } from '../../data/account/virtualRoom.ts';
import { pluralText, type TextKey, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { EmptyState } from '../../ui/EmptyState.tsx';
import { Modal } from '../../ui/Modal.tsx';
import { SegmentedControl } from '../../ui/SegmentedControl.tsx';
import { YouTag } from '../progress/league/LeagueMemberList.tsx';
import { closeRoomBrowser, visitRoom } from './roomDialogs.ts';
import { LiveBadge } from './view/LiveBadge.tsx';

const EMPTY_TEXTS: Record<RoomListName, TextKey> = {
  live: 'room.browse.emptyLive',
  top: 'room.browse.emptyTop',
};
const GRID_CLASSES = 'grid grid-cols-2 gap-4 md:grid-cols-3';

/** Lists the rooms of other streamers. A click on a room opens it. */
export function RoomBrowserDialog() {
  const t = useTranslator();
  const [list, setList] = useState<RoomListName>('live');
  return (
    <Modal
      open
      onClose={closeRoomBrowser}
      title={t('room.browse.title')}
      subtitle={t('room.browse.subtitle')}
      icon="users"
      maxWidth="max-w-3xl"
    >
      <div className="flex min-h-96 flex-col items-start gap-4 p-5">
        <SegmentedControl
          title={t('room.browse.title')}
          value={list}
          onChange={setList}
          options={[
            { value: 'live', label: t('room.browse.live') },
            { value: 'top', label: t('room.browse.top') },
          ]}
        />
        <RoomList key={list} list={list} />
      </div>
    </Modal>
  );
}

function RoomList({ list }: { list: RoomListName }) {
  const t = useTranslator();
  /** Undefined while the rooms are loading. Null if they couldn't be loaded. */
  const [rooms, setRooms] = useState<readonly RoomListEntry[] | null>();
  const [attempt, setAttempt] = useState(0);
  useEffect(() => {
    let isOutdated = false;
    void loadRoomList(list).then((loadedRooms) => isOutdated || setRooms(loadedRooms));
    return () => {
      isOutdated = true;
    };
  }, [list, attempt]);
  const retry = () => {
    setRooms(undefined);
    setAttempt(attempt + 1);
  };

  if (rooms === undefined) {
    return (
      <div aria-busy className={`${GRID_CLASSES} w-full`}>
        {Array.from({ length: 6 }, (_, index) => (
          <div key={index} className="aspect-3/2 animate-pulse rounded-xl bg-white/6" />
        ))}
      </div>
    );
  }
  if (rooms === null) {
    return (
      <EmptyState icon="warning" title={t('room.editor.errGeneric')} className="w-full">
        <Button onClick={retry}>{t('common.failed.retry')}</Button>
      </EmptyState>
    );
  }
  if (rooms.length === 0) return <EmptyState icon="home" title={t(EMPTY_TEXTS[list])} className="w-full" />;
  return (
    <div className={`${GRID_CLASSES} w-full`}>
      {rooms.map((room) => (
        <RoomTile key={room.handle} room={room} />
      ))}
    </div>
  );
}

function RoomTile({ room: { handle, level, likes, live, mine } }: { room: RoomListEntry }) {
  const t = useTranslator();
  return (
    <button
      type="button"
      onClick={() => visitRoom(handle)}
      className="group flex min-w-0 flex-col gap-2 text-left outline-hidden"
    >
      <span className="relative block aspect-3/2 w-full overflow-hidden rounded-xl">
        <img src={`room3d/thumb-${level}.webp`} alt="" draggable={false} className="size-full object-cover" />
        <span className="absolute inset-0 rounded-xl ring-1 ring-white/10 transition-shadow ring-inset group-hover:ring-white/45 group-focus-visible:ring-3 group-focus-visible:ring-white/80" />
        {live && <LiveBadge className="absolute top-2 left-2" />}
      </span>
      <span className="flex min-w-0 flex-col">
        <span className="flex flex-wrap items-center gap-x-1.5 text-[13px] font-semibold text-white">
          <span translate="no" className="wrap-anywhere">
            @{handle}
          </span>
          {mine && <YouTag />}
        </span>
        <span className="text-[11px] text-gray-400">
          {t(`room.levels.${level}`)} · {pluralText(t, 'room.likes', likes)}
        </span>
      </span>
    </button>
  );
}
