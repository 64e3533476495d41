import { useDeferredValue, useMemo, useState, type KeyboardEvent } from 'react';
import { searchGifts, type PickerGift } from '../data/gifts/buildGiftCatalog.ts';
import { useGiftCatalog } from '../data/gifts/giftCatalog.ts';
import { useTranslator } from '../i18n/index.ts';
import { InnerModal } from '../ui/InnerModal.tsx';
import { SearchField } from '../ui/SearchField.tsx';
import { GiftGrid } from './GiftGrid.tsx';

const MOST = 200;

interface GiftPickerProps {
  /** The id of the gift that is chosen now, to stand out among the others. */
  chosen?: number | null;
  /** Doesn't close the picker. */
  onPick: (gift: PickerGift) => void;
  onClose: () => void;
}

/** All of TikTok's gifts, to choose one. Show it to open it. */
export function GiftPicker({ chosen, onPick, onClose }: GiftPickerProps) {
  const t = useTranslator();
  const { gifts, familyOf } = useGiftCatalog();
  const [typed, setTyped] = useState('');
  // The field answers each key at once; the gifts follow when there is time.
  const query = useDeferredValue(typed.trim());
  const found = useMemo(() => searchGifts(gifts, query, MOST), [gifts, query]);
  const chosenId = chosen ? (familyOf.get(chosen)?.[0] ?? chosen) : null;
  return (
    <InnerModal
      onClose={onClose}
      title={t('actions.panel.giftPicker.title')}
      subtitle={t('actions.panel.giftPicker.subtitle', {
        count: gifts.length.toLocaleString(t.locale),
      })}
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
        <div className="min-h-0 flex-1">
          <GiftGrid gifts={found} chosenId={chosenId} onPick={onPick}>
            {found.length === 0 && t('actions.panel.giftPicker.noMatch', { q: typed })}
            {query === '' &&
              gifts.length > MOST &&
              t('actions.panel.giftPicker.limit', { n: MOST.toLocaleString(t.locale) })}
          </GiftGrid>
        </div>
      </div>
    </InnerModal>
  );
}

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
