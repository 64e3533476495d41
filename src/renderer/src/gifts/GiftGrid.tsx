import { useLayoutEffect, useMemo, useRef, useState, type ReactNode } from 'react';
import type { GiftWithAliases } from '../data/gifts/buildGiftCatalog.ts';
import { pluralText, useTranslator } from '../i18n/index.ts';
import { classes } from '../ui/classes.ts';
import { GiftPicture } from './GiftPicture.tsx';

/**
 * How many gifts are rendered at first, which is enough to fill the picker. The others are rendered once the
 * streamer scrolls. So the picker stays fast while they type.
 */
const INITIAL_GIFTS = 24;

interface GiftGridProps {
  gifts: readonly GiftWithAliases[];
  selectedGiftId: number | null;
  onPick: (gift: GiftWithAliases) => void;
  /** A note below the gifts. */
  children?: ReactNode;
}

export function GiftGrid({ gifts, selectedGiftId, onPick, children }: GiftGridProps) {
  const t = useTranslator();
  const scrollAreaRef = useRef<HTMLDivElement>(null);
  /** The list that the streamer has scrolled. Only this list is rendered completely. */
  const [fullyRenderedGifts, setFullyRenderedGifts] = useState<readonly GiftWithAliases[]>();
  const numberFormat = useMemo(() => new Intl.NumberFormat(t.locale), [t]);
  useLayoutEffect(() => {
    if (scrollAreaRef.current) scrollAreaRef.current.scrollTop = 0;
  }, [gifts]);
  return (
    <div
      ref={scrollAreaRef}
      onScroll={({ currentTarget }) => currentTarget.scrollTop > 0 && setFullyRenderedGifts(gifts)}
      className="h-full overflow-y-auto px-4 pb-4 [scrollbar-gutter:stable]"
    >
      <div className="grid grid-cols-[repeat(auto-fill,minmax(7.5rem,1fr))] gap-2">
        {(fullyRenderedGifts === gifts ? gifts : gifts.slice(0, INITIAL_GIFTS)).map((gift, index) => {
          const { id, name } = gift;
          const isChosen = id === selectedGiftId;
          const coins = pluralText(t, 'actions.panel.giftPicker.coins', gift.coins, {
            coins: numberFormat.format(gift.coins),
          });
          return (
            <button
              // The index as key lets React reuse the buttons for other gifts. That is faster than creating
              // new ones.
              key={index}
              type="button"
              title={t('actions.panel.giftPicker.giftTooltip', { name, coins, id })}
              aria-pressed={isChosen}
              onClick={() => onPick(gift)}
              className={classes(
                'focus-ring flex flex-col items-center gap-1 rounded-xl border p-2.5 text-center transition-colors hover:border-white/25 hover:bg-white/8',
                isChosen ? 'border-white/60 bg-white/10' : 'border-white/5 bg-white/3',
              )}
            >
              <GiftPicture gift={gift} className="size-12" />
              <span className="line-clamp-4 max-w-full text-xs font-semibold wrap-anywhere text-white">
                {name}
              </span>
              <span className="line-clamp-3 max-w-full text-[10px] wrap-anywhere text-gray-400">
                {t('actions.panel.giftPicker.coinsId', { coins, id })}
              </span>
            </button>
          );
        })}
      </div>
      <p role="status" className="py-4 text-center text-xs wrap-anywhere text-gray-400">
        {children}
      </p>
    </div>
  );
}
