import { cosmeticLabel } from '../../data/account/cosmetics.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Icon } from '../../icons/Icon.tsx';
import { classes } from '../../ui/classes.ts';

interface ItemTileProps {
  /** Nothing empties the place. */
  item?: string;
  name?: string;
  /** What it costs, or that it is there already. */
  state?: string;
  isPlaced: boolean;
  /** Pressed again, it is bought. */
  isAsked?: boolean;
  isBusy: boolean;
  onChoose: () => void;
}

/** What can stand in a place of the room. */
export function ItemTile({ item, name, state, isPlaced, isAsked = false, isBusy, onChoose }: ItemTileProps) {
  const t = useTranslator();
  return (
    <button
      type="button"
      aria-pressed={isPlaced}
      // Disabled, it would lose the keyboard.
      aria-disabled={isBusy}
      onClick={onChoose}
      className={classes(
        'press-97 focus-ring flex min-w-0 flex-col items-center gap-1 rounded-xl border p-2.5 text-center',
        isPlaced
          ? 'border-live/60 bg-live/10'
          : isAsked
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
      {state && (
        <span
          className={classes(
            'text-[11px] leading-tight',
            isPlaced ? 'text-emerald-300' : isAsked ? 'font-bold text-amber-300' : 'text-gray-400',
          )}
        >
          {state}
        </span>
      )}
    </button>
  );
}
