import { memo, useDeferredValue, useMemo, useState, type KeyboardEvent } from 'react';
import { findGifts, type ListedGift } from '../data/buildGiftCatalog.ts';
import { useGiftCatalog } from '../data/giftCatalog.ts';
import { type Translator, useTranslator } from '../i18n/index.ts';
import { classes } from '../ui/classes.ts';
import { InnerModal } from '../ui/InnerModal.tsx';
import { SearchField } from '../ui/SearchField.tsx';
import { GiftPicture } from './GiftPicture.tsx';

const MOST = 200;

interface GiftPickerProps {
  /** The id of the gift that is chosen now, to stand out among the others. */
  chosen?: number | null;
  /** Doesn't close the picker. */
  onPick: (gift: ListedGift) => void;
  onClose: () => void;
}

/** All of TikTok's gifts, to choose one. Show it to open it. */
export function GiftPicker({ chosen, onPick, onClose }: GiftPickerProps) {
  const t = useTranslator();
  const { gifts, familyOf } = useGiftCatalog();
  const [typed, setTyped] = useState('');
  // The field answers each key at once; the gifts follow when there is time.
  const query = useDeferredValue(typed.trim());
  const found = useMemo(() => findGifts(gifts, query, MOST), [gifts, query]);
  const count = (number: number) => number.toLocaleString(t.locale);
  const chosenId = chosen ? (familyOf.get(chosen)?.[0] ?? chosen) : null;
  return (
    <InnerModal
      onClose={onClose}
      title={t('actions.panel.giftPicker.title')}
      subtitle={t('actions.panel.giftPicker.subtitle', { count: count(gifts.length) })}
      icon="search"
      maxWidth="max-w-2xl"
    >
      {/* As high for one gift as for all: nothing moves while the streamer types. */}
      <div role="presentation" onKeyDown={moveFocus} className="flex h-[min(36rem,60vh)] flex-col">
        <SearchField
          autoFocus
          value={typed}
          onChange={(event) => setTyped(event.target.value)}
          placeholder={t('actions.panel.giftPicker.search')}
          aria-label={t('actions.panel.giftPicker.search')}
          className="m-4 shrink-0"
        />
        <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-4 [scrollbar-gutter:stable]">
          {found.length === 0 && (
            <p role="status" className="py-10 text-center text-xs wrap-anywhere text-gray-400">
              {t('actions.panel.giftPicker.noMatch', { q: typed })}
            </p>
          )}
          <div className="grid grid-cols-[repeat(auto-fill,minmax(7.5rem,1fr))] gap-2">
            {found.map((gift) => (
              <GiftTile key={gift.id} t={t} gift={gift} isChosen={gift.id === chosenId} onPick={onPick} />
            ))}
          </div>
          {query === '' && gifts.length > MOST && (
            <p className="pt-4 text-center text-[11px] text-gray-400">
              {t('actions.panel.giftPicker.limit', { n: count(MOST) })}
            </p>
          )}
        </div>
      </div>
    </InnerModal>
  );
}

interface GiftTileProps {
  t: Translator;
  gift: ListedGift;
  isChosen: boolean;
  onPick: GiftPickerProps['onPick'];
}

const GiftTile = memo(function GiftTile({ t, gift, isChosen, onPick }: GiftTileProps) {
  const { id, name } = gift;
  const amount = gift.coins.toLocaleString(t.locale);
  const coins = t(`actions.panel.giftPicker.${gift.coins === 1 ? 'coinsOne' : 'coinsMany'}`, {
    coins: amount,
  });
  return (
    <button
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
      <span className="max-w-full text-xs font-semibold wrap-anywhere text-white">{name}</span>
      <span className="max-w-full text-[10px] wrap-anywhere text-gray-400">
        {t('actions.panel.giftPicker.coinsId', { coins, id })}
      </span>
    </button>
  );
});

/** Arrow keys lead from the search field into the gifts, through their rows, and back. */
function moveFocus(event: KeyboardEvent<HTMLElement>) {
  const tiles = [...event.currentTarget.querySelectorAll('button')];
  const at = tiles.findIndex((tile) => tile === document.activeElement);
  const columns = tiles.filter(({ offsetTop }) => offsetTop === tiles[0]?.offsetTop).length;
  const steps: Record<string, number> = { ArrowDown: columns, ArrowUp: -columns };
  const step =
    at < 0 ? Number(event.key === 'ArrowDown') : { ...steps, ArrowRight: 1, ArrowLeft: -1 }[event.key];
  if (!step) return;
  event.preventDefault();
  const next = tiles[at + step];
  if (next) next.focus();
  else if (at + step < 0) event.currentTarget.querySelector('input')?.focus();
}
