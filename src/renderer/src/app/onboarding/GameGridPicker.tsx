/*
 * Draws the games as a grid of image buttons and marks the one whose id equals the value. It holds
 * no selection of its own: a click only reports the id, and the ring, the check mark and
 * aria-pressed move once the parent passes the new value back. If the value is undefined or
 * matches no game, nothing is marked.
 */
import { GameCardImage } from '../../cards/GameCardImage.tsx';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { Icon } from '../../icons/Icon.tsx';
import { classes } from '../../ui/classes.ts';

interface GameGridPickerProps {
  /**
   * Shown in this order. The ids must be unique, because they serve as React keys and decide which
   * card is marked.
   */
  games: readonly StoreGame[];
  /** The id of the selected game. */
  value: string | undefined;
  /**
   * Also called for a click on the game that is already selected; a second click doesn't clear the
   * selection.
   */
  onChange: (gameId: string) => void;
}

export const GameGridPicker = ({ games, value, onChange }: GameGridPickerProps) => (
  <div className="grid grid-cols-3 gap-3 md:grid-cols-5">
    {games.map(({ id, title, image, verticalImage }) => (
      <button
        key={id}
        type="button"
        aria-pressed={id === value}
        onClick={() => onChange(id)}
        className={classes(
          'press-98 relative aspect-3/4 overflow-hidden rounded-xl text-left outline-hidden focus-visible:ring-3 focus-visible:ring-white/50',
          id === value && 'ring-3 ring-[#c4f13a]!',
        )}
      >
        <GameCardImage gameId={id} image={verticalImage ?? image} alt="" />
        <span className="absolute inset-x-0 bottom-0 bg-linear-to-t from-black/90 via-black/60 to-transparent px-2.5 pt-8 pb-2.5">
          <span className="line-clamp-2 text-xs leading-tight font-bold text-white">{title}</span>
        </span>
        {id === value && (
          <span className="absolute top-2 right-2 flex size-6 items-center justify-center rounded-full bg-[#c4f13a] text-black">
            <Icon name="check" strokeWidth={3} className="size-3.5" />
          </span>
        )}
      </button>
    ))}
  </div>
);
