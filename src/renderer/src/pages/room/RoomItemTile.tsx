import { cosmeticLabel } from '../../data/account/cosmetics.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Icon } from '../../icons/Icon.tsx';
import { classes } from '../../ui/classes.ts';

interface ItemTileProps {
  /** The item's id. Undefined for the tile that empties the position. */
  item?: string;
  /** The text of the tile that empties the position. */
  name?: string;
  /** The text below the name: the item's price, or whether the streamer owns or uses it. */
  statusText?: string;
  isPlaced: boolean;
  /** The item has been clicked once. The next click buys it. */
  needsConfirmation?: boolean;
  isBeingBought?: boolean;
  onClick: () => void;
}

/**
 * A button that puts an item into a position of the room. If the streamer doesn't own the item, the button
 * buys it first.
 */
export function RoomItemTile({
  item,
  name,
  statusText,
  isPlaced,
  needsConfirmation = false,
  isBeingBought = false,
  onClick,
}: ItemTileProps) {
  const t = useTranslator();
  return (
    <button
      type="button"
      aria-pressed={isPlaced}
      // Don't use `disabled`: it would take the keyboard focus away from the button.
      aria-disabled={isBeingBought}
      onClick={onClick}
      className={classes(
        'press-97 focus-ring flex min-w-0 flex-col items-center gap-1 rounded-xl border p-2.5 text-center',
        // The delay prevents a flicker: the web service usually responds before it is over.
        isBeingBought && 'opacity-50 delay-300',
        isPlaced
          ? 'border-live/60 bg-live/10'
          : needsConfirmation
            ? 'border-pending/70 bg-pending/10'
            : 'border-white/8 bg-white/4 hover:border-white/20 hover:bg-white/8',
      )}
    >
      <span className="flex h-24 w-full items-center justify-center">
        {item ? (
          <img
            src={`room/${item.replace(/^room:/, '')}.webp`}
            alt=""
            decoding="sync"
            draggable={false}
            className="size-full object-contain"
          />
        ) : (
          <Icon name="x" className="size-8 text-gray-500" />
        )}
      </span>
      <span className="text-xs leading-tight font-bold text-white">
        {item ? cosmeticLabel(t, item) : name}
      </span>
      {statusText && (
        <span
          className={classes(
            'text-[11px] leading-tight',
            isPlaced ? 'text-emerald-300' : needsConfirmation ? 'font-bold text-amber-300' : 'text-gray-400',
          )}
        >
          {statusText}
        </span>
      )}
    </button>
  );
}
