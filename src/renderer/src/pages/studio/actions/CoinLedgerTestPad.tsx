import { useState } from 'react';
import { fireActionInRunningGame } from '../../../data/gifts/gameActions.ts';
import { useGiftCatalog } from '../../../data/gifts/giftCatalog.ts';
import { GiftPicture } from '../../../gifts/GiftPicture.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { Card } from '../../../ui/Card.tsx';
import { classes } from '../../../ui/classes.ts';
import { SectionLabel } from '../../../ui/SectionLabel.tsx';
import { SegmentedControl } from '../../../ui/SegmentedControl.tsx';
import { CoinLedgerRateSettings } from './CoinLedgerRateSettings.tsx';
import { useFlash } from './useFlash.ts';

/** Ids of the gifts to test with, from one coin to many thousands. */
const TEST_GIFT_IDS = [5655, 5487, 5658, 5660, 7168, 11046, 6369, 9101];
/** How many gifts one click sends. */
const GIFTS_PER_CLICK = ['1', '10', '50'] as const;

/**
 * Buttons that send test gifts to the game Coin Ledger. Its actions have no bindings, because every gift pays
 * out money there.
 */
export function CoinLedgerTestPad({ gameId: coinLedgerGameId }: { gameId: string }) {
  const t = useTranslator();
  const { byId: giftsById } = useGiftCatalog();
  const [giftsPerClick, setGiftsPerClick] = useState<(typeof GIFTS_PER_CLICK)[number]>('1');
  const [highlightedGiftId, highlightGift] = useFlash<number>();
  return (
    <>
      <Card className="p-4 text-xs leading-relaxed text-gray-300 shadow-none!">
        {t('actions.coinLedger.intro')}
      </Card>
      <Card className="flex flex-col gap-3 p-4 shadow-none!">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <SectionLabel>{t('actions.coinLedger.title')}</SectionLabel>
          <SegmentedControl
            size="sm"
            value={giftsPerClick}
            onChange={setGiftsPerClick}
            options={GIFTS_PER_CLICK.map((value) => ({
              value,
              label: t('actions.coinLedger.combo', { n: value }),
            }))}
          />
        </div>
        <div className="grid grid-cols-2 gap-2 md:grid-cols-4">
          {TEST_GIFT_IDS.map((giftId) => {
            const gift = giftsById.get(giftId);
            return (
              <button
                key={giftId}
                type="button"
                title={t('actions.panel.test.tooltip')}
                onClick={() => {
                  fireActionInRunningGame({ gameId: coinLedgerGameId, giftId, count: Number(giftsPerClick) });
                  highlightGift(giftId);
                }}
                className={classes(
                  'press-97 focus-ring flex items-center gap-3 rounded-xl border p-3 text-left',
                  highlightedGiftId === giftId
                    ? 'border-emerald-400/50 bg-emerald-400/20'
                    : 'border-white/8 bg-white/3 hover:border-white/25',
                )}
              >
                <GiftPicture gift={gift ?? null} className="size-9" />
                <span className="min-w-0">
                  <span className="block text-xs font-bold wrap-anywhere text-white">
                    {gift?.name ?? `#${giftId}`}
                  </span>
                  {gift && (
                    <span className="text-[11px] text-gray-400">
                      {t('actions.coinLedger.coins', { n: gift.coins.toLocaleString(t.locale) })}
                    </span>
                  )}
                </span>
              </button>
            );
          })}
        </div>
        <p className="text-[11px] text-gray-400">{t('actions.coinLedger.note')}</p>
      </Card>
      <CoinLedgerRateSettings />
    </>
  );
}
