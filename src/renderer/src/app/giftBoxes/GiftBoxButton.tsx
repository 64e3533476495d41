import { useGiftBoxes } from '../../data/account/giftBoxes.ts';
import { useTranslator } from '../../i18n/index.ts';
import { classes } from '../../ui/classes.ts';
import { CornerCard } from '../../ui/CornerCard.tsx';
import './giftBox.css';
import { setShownGiftBox, useShownGiftBox } from './shownGiftBox.ts';

/** A card in the corner that opens the next gift box. Shown while there are unopened ones. */
export function GiftBoxButton() {
  const t = useTranslator();
  const boxes = useGiftBoxes();
  const [nextBox] = boxes;
  const isOpening = useShownGiftBox() !== null;
  if (!nextBox) return null;
  const count = boxes.length;
  const title = count > 1 ? t('giftbox.badgeMany', { n: count }) : t('giftbox.badge');
  return (
    <CornerCard
      label={title}
      // While the dialog is open, the card is invisible but stays in the page. So the focus can return to its
      // button.
      className={classes(
        isOpening && 'invisible',
        'ml-auto w-64! border-[#ffc928]/35! transition-colors hover:border-[#ffc928]/70! has-focus-visible:ring-2 has-focus-visible:ring-white/40',
      )}
      picture={
        <span className="relative">
          <img
            src="shop/gift-closed.webp"
            alt=""
            draggable={false}
            className="size-12 animate-[gift-wiggle_3.2s_ease-in-out_infinite_var(--endless)]"
          />
          {count > 1 && (
            <span className="absolute -top-1 -right-1 flex h-4.5 min-w-4.5 items-center justify-center rounded-full bg-white px-1 text-[10px] font-bold text-black tabular-nums">
              {count}
            </span>
          )}
        </span>
      }
    >
      <button
        type="button"
        data-gift-fab
        onClick={() => setShownGiftBox(nextBox)}
        // `after:inset-0` makes the whole card clickable.
        className="text-left outline-hidden after:absolute after:inset-0"
      >
        <b className="block font-display text-sm text-white">{title}</b>
        <span className="text-gray-300">{t('giftbox.tap')}</span>
      </button>
    </CornerCard>
  );
}
