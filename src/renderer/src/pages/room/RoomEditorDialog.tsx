import { goToPage } from '../../app/navigation.ts';
import { useAvailablePages } from '../../app/useAvailablePages.ts';
import { ROOM_SLOTS, type RoomRecord, type RoomSlot, useRoom } from '../../data/account/virtualRoom.ts';
import { useWallet, type WalletAndShop } from '../../data/account/wallet.ts';
import { useIsLive } from '../../data/launcher/livePresence.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { classes } from '../../ui/classes.ts';
import { Modal } from '../../ui/Modal.tsx';
import { SegmentedControl } from '../../ui/SegmentedControl.tsx';
import { TokenAmount } from '../../ui/TokenAmount.tsx';
import { useFurnishing } from './useFurnishing.ts';
import { RoomItemTile } from './RoomItemTile.tsx';
import { closeRoomEditor } from './roomDialogs.ts';
import { RoomPlaceholder } from './RoomPlaceholder.tsx';
import { RoomViewCanvas } from './view/RoomViewCanvas.tsx';

/** The dialog in which streamers furnish their own room. */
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
        {room ? <RoomEditor room={room} /> : <RoomPlaceholder isLoading={isLoading} />}
      </div>
    </Modal>
  );
}

function RoomEditor({ room }: { room: RoomRecord }) {
  const t = useTranslator();
  const { wallet } = useWallet();
  const isLive = useIsLive();
  const hasShop = useAvailablePages().has('shop');
  const furnishing = useFurnishing();
  const { slot, error, selectSlot } = furnishing;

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
          onChange={selectSlot}
          options={ROOM_SLOTS.map((value) => ({ value, label: t(`room.slots.${value}`) }))}
        />
        {/* The items of all positions lie on top of each other, and only those of the selected position are
            visible. So the dialog keeps its height, and all pictures are loaded at the start. */}
        <div className="grid *:[grid-area:1/1]">
          {ROOM_SLOTS.map((itemSlot) => (
            <SlotItems
              key={itemSlot}
              slot={itemSlot}
              placedItemId={room.layout[itemSlot]}
              wallet={wallet}
              furnishing={furnishing}
              className={itemSlot === slot ? undefined : 'invisible'}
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
  /** The id of the item in this position. */
  placedItemId: string | undefined;
  wallet: WalletAndShop | null;
  furnishing: ReturnType<typeof useFurnishing>;
  className?: string;
}

/** The items that can be put into one position of the room. */
function SlotItems({ slot, placedItemId, wallet, furnishing, className }: SlotItemsProps) {
  const t = useTranslator();
  const { purchaseToConfirm, runningPurchases, chooseItem } = furnishing;
  const items = wallet?.catalog.filter((item) => item.kind === 'room' && item.slot === slot) ?? [];

  const getStatusText = (id: string, isDefault: boolean, price: number) => {
    if (placedItemId === id) return t('room.editor.placed');
    if (isDefault) return t('room.editor.free');
    if (wallet?.ownedCounts.has(id)) return t('room.editor.owned');
    return t(purchaseToConfirm?.id === id ? 'room.editor.confirm' : 'room.editor.price', { price });
  };

  return (
    <div className={classes('grid grid-cols-2 content-start gap-2.5', className)}>
      {!items.some(({ isDefault }) => isDefault) && (
        <RoomItemTile
          name={t('room.editor.empty')}
          isPlaced={placedItemId === undefined}
          onClick={() => chooseItem(null, true)}
        />
      )}
      {items.map((item) => (
        <RoomItemTile
          key={item.id}
          item={item.id}
          statusText={getStatusText(item.id, item.isDefault, item.price)}
          isPlaced={placedItemId === item.id}
          needsConfirmation={purchaseToConfirm?.id === item.id}
          isBeingBought={runningPurchases.includes(item.id)}
          onClick={() => chooseItem(item, item.isDefault || wallet?.ownedCounts.has(item.id) === true)}
        />
      ))}
    </div>
  );
}
