import { AVATAR_FRAMES, NAME_COLOURS } from '../../../../shared/cosmetics.ts';
import { cosmeticLabel } from '../../data/account/cosmetics.ts';
import type { WalletAndShop } from '../../data/account/wallet.ts';
import { useTranslator } from '../../i18n/index.ts';
import { AvatarInitial } from '../../people/AvatarInitial.tsx';
import { PersonName } from '../../people/PersonName.tsx';
import { TitleChip } from '../../people/TitleChip.tsx';
import { Card } from '../../ui/Card.tsx';
import { classes } from '../../ui/classes.ts';
import { earnReasonLabel } from './earnReasonLabel.ts';
import { useOwnName } from './useOwnName.ts';

/** Shows the streamer's profile as others see it, their items, and how they earned and spent their tokens. */
export function MyItemsPanel({ wallet }: { wallet: WalletAndShop }) {
  const t = useTranslator();
  const name = useOwnName();
  const { wornItems, ownedCounts, transactions } = wallet;
  return (
    <div className="grid items-start gap-4 @2xl:grid-cols-2">
      <Card className="flex flex-col gap-4 p-5">
        <h2 className="font-display text-lg font-bold">{t('shop.mine.card')}</h2>
        <div className="flex items-center gap-4 rounded-xl bg-zl-inset p-4">
          <AvatarInitial isMe name={name} frame={wornItems.frame} size="xl" />
          <div className="flex min-w-0 flex-col items-start gap-1.5 text-xl leading-tight">
            <PersonName
              name={name}
              cosmetics={wornItems.nameColor ? { name: wornItems.nameColor } : undefined}
            />
            <TitleChip id={wornItems.title} />
          </div>
        </div>
        <p className="text-xs text-gray-400">{t('shop.mine.cardHint')}</p>
        <ul className="flex flex-wrap gap-2 empty:hidden">
          {[...ownedCounts.keys()].map((id) => {
            const colour = AVATAR_FRAMES.get(id) ?? NAME_COLOURS.get(id);
            return (
              <li
                key={id}
                className="flex items-center gap-1.5 rounded-full border border-white/10 bg-white/5 px-3 py-1 text-xs font-semibold wrap-anywhere text-gray-200"
              >
                {colour && <span className="size-2 shrink-0 rounded-full" style={{ background: colour }} />}
                {cosmeticLabel(t, id)}
              </li>
            );
          })}
        </ul>
      </Card>
      <Card className="flex flex-col gap-4 p-5">
        <h2 className="font-display text-lg font-bold">{t('shop.mine.history')}</h2>
        {transactions.length === 0 ? (
          <p className="text-sm text-gray-400">{t('shop.mine.noHistory')}</p>
        ) : (
          <ul className="flex flex-col divide-y divide-white/6 text-sm">
            {transactions.map(({ delta, reason }, index) => (
              <li key={index} className="flex items-center justify-between gap-4 py-2 text-gray-300">
                <span className="min-w-0 wrap-anywhere">{earnReasonLabel(t, reason)}</span>
                <span
                  className={classes('font-bold tabular-nums', delta > 0 ? 'text-white' : 'text-gray-500')}
                >
                  {delta > 0 && '+'}
                  {delta.toLocaleString()}
                </span>
              </li>
            ))}
          </ul>
        )}
      </Card>
    </div>
  );
}
