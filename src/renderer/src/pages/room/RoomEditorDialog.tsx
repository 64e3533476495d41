import { goToPage } from '../../app/navigation.ts';
import { useAvailablePages } from '../../app/useAvailablePages.ts';
import { ROOM_SLOTS, type RoomRecord, type RoomSlot, useRoom } from '../../data/account/room.ts';
import { useWallet, type Wallet } from '../../data/account/wallet.ts';
import { useIsLive } from '../../data/launcher/livePresence.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { Modal } from '../../ui/Modal.tsx';
import { SegmentedControl } from '../../ui/SegmentedControl.tsx';
import { TokenAmount } from '../../ui/TokenAmount.tsx';
import { useFurnishing } from './furnishing.ts';
import { ItemTile } from './ItemTile.tsx';
import { closeRoomEditor } from './roomDialogs.ts';
import { RoomMissing } from './RoomMissing.tsx';
import { RoomViewCanvas } from './view/RoomViewCanvas.tsx';

/** Furnishes the streamer's own room. */
export function RoomEditorDialog() {
  const t = useTranslator();
  const { room, isLoading } = useRoom();
  return (
    <Modal
      open
      onClose={closeRoomEditor}
      title={t('room.editor.title')}
      subtitle={room ? t('room.editor.subtitle', { level: t(`room.levels.${room.level}`) }) : undefined}
      icon="palette"
      maxWidth="max-w-5xl"
    >
      <div className="grid gap-5 p-5 md:grid-cols-[minmax(0,3fr)_minmax(0,2fr)]">
        {room ? <Editor room={room} /> : <RoomMissing isLoading={isLoading} />}
      </div>
    </Modal>
  );
}

function Editor({ room }: { room: RoomRecord }) {
  const t = useTranslator();
  const { wallet } = useWallet();
  const isLive = useIsLive();
  const hasShop = useAvailablePages().has('shop');
  const furnishing = useFurnishing();
  const { slot, error, chooseSlot } = furnishing;

  return (
    <>
      <div className="flex flex-col gap-3">
        <RoomViewCanvas level={room.level} layout={room.layout} live={isLive} highlight={slot} />
        <p className="text-[11px] leading-relaxed text-gray-400">{t('room.editor.levelHint')}</p>
      </div>
      <div className="flex min-w-0 flex-col gap-4">
        <p className="flex flex-wrap items-center justify-between gap-2 text-xs text-gray-400">
          {t('room.editor.balance')}
          {wallet ? <TokenAmount amount={wallet.balance} className="text-sm font-bold text-white" /> : '—'}
        </p>
        <SegmentedControl
          title={t('room.editor.slots')}
          size="sm"
          className="grid! w-full grid-cols-4"
          value={slot}
          onChange={chooseSlot}
          options={ROOM_SLOTS.map((value) => ({ value, label: t(`room.slots.${value}`) }))}
        />
        {/* One on the other: the dialog is as high for every place, and no picture has to come first. */}
        <div
          className={classes(
            'grid transition-opacity duration-300 *:[grid-area:1/1]',
            // An answer seldom takes so long that its wait shows.
            furnishing.isBusy && 'opacity-50 delay-300',
          )}
        >
          {ROOM_SLOTS.map((one) => (
            <SlotItems
              key={one}
              slot={one}
              placed={room.layout[one]}
              wallet={wallet}
              furnishing={furnishing}
              className={one === slot ? undefined : 'invisible'}
            />
          ))}
        </div>
        <div className="mt-auto flex items-center gap-3">
          {hasShop && (
            <Button
              icon="sparkles"
              onClick={() => {
                closeRoomEditor();
                goToPage('shop');
              }}
            >
              {t('room.editor.earn')}
            </Button>
          )}
          <p role="status" className="min-w-0 flex-1 text-[11px] leading-tight text-red-300">
            {error && t(error)}
          </p>
        </div>
      </div>
    </>
  );
}

interface SlotItemsProps {
  slot: RoomSlot;
  /** What stands there. */
  placed: string | undefined;
  wallet: Wallet | null;
  furnishing: ReturnType<typeof useFurnishing>;
  className?: string;
}

/** What can stand in one place of the room. */
function SlotItems({ slot, placed, wallet, furnishing, className }: SlotItemsProps) {
  const t = useTranslator();
  const { asked, isBusy, choose } = furnishing;
  const items = wallet?.catalog.filter((item) => item.kind === 'room' && item.slot === slot) ?? [];

  const stateOf = (id: string, isDefault: boolean, price: number) => {
    if (placed === id) return t('room.editor.placed');
    if (isDefault) return t('room.editor.free');
    if (wallet?.ownedCounts.has(id)) return t('room.editor.owned');
    return t(asked?.id === id ? 'room.editor.confirm' : 'room.editor.price', { price });
  };

  return (
    <div className={classes('grid grid-cols-2 content-start gap-2.5', className)}>
      {!items.some(({ isDefault }) => isDefault) && (
        <ItemTile
          name={t('room.editor.empty')}
          isPlaced={placed === undefined}
          isBusy={isBusy}
          onChoose={() => choose(null, true)}
        />
      )}
      {items.map((item) => (
        <ItemTile
          key={item.id}
          item={item.id}
          state={stateOf(item.id, item.isDefault, item.price)}
          isPlaced={placed === item.id}
          isAsked={asked?.id === item.id}
          isBusy={isBusy}
          onChoose={() => choose(item, item.isDefault || wallet?.ownedCounts.has(item.id) === true)}
        />
      ))}
    </div>
  );
}
