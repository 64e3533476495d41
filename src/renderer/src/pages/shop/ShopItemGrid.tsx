import { useState } from 'react';
import { AVATAR_FRAMES, cosmeticLabel, NAME_COLOURS } from '../../data/account/cosmetics.ts';
import type { ShopItem, Wallet } from '../../data/account/wallet.ts';
import { useTranslator } from '../../i18n/index.ts';
import { THEMES } from '../../styles/launcherThemes.ts';
import { classes } from '../../ui/classes.ts';
import { CosmeticPreview } from './CosmeticPreview.tsx';
import { isWorn, ShopItemButton } from './ShopItemButton.tsx';

export const ShopItemGrid = ({ wallet, items }: { wallet: Wallet; items: readonly ShopItem[] }) => (
  <ul className="grid gap-3 @xl:grid-cols-2 @5xl:grid-cols-3">
    {items.map((item) => (
      <ItemCard key={item.id} wallet={wallet} item={item} />
    ))}
  </ul>
);

/** A little of the item's own colour. */
function tintOf(id: string) {
  const colour = NAME_COLOURS.get(id) ?? AVATAR_FRAMES.get(id) ?? '#a3e635';
  return THEMES.get(id)?.swatch ?? `${colour}30`;
}

function ItemCard({ wallet, item }: { wallet: Wallet; item: ShopItem }) {
  const t = useTranslator();
  /** How often the streamer has just bought it or put it on. */
  const [cheers, setCheers] = useState(0);
  const { id, earnedOnly } = item;
  const isOn = isWorn(wallet, id);
  const hint = `shop.earnedHint.${id.slice(id.indexOf(':') + 1)}`;
  return (
    <li
      className={classes(
        'flex gap-4 rounded-2xl border bg-zl-panel p-3',
        isOn ? 'border-live/50' : 'border-white/8',
      )}
    >
      <div
        className="relative flex min-h-24 w-36 shrink-0 items-center justify-center overflow-hidden rounded-xl bg-zl-inset"
        style={{ backgroundImage: `radial-gradient(circle at 50% 110%, ${tintOf(id)} 20%, transparent)` }}
      >
        <div key={cheers} className={classes('min-w-0', cheers > 0 && 'animate-celebrate-pop')}>
          <CosmeticPreview item={item} />
        </div>
        {isOn && (
          <span className="absolute top-1.5 left-1.5 rounded-full bg-black/75 px-2 py-0.5 text-[11px] leading-4 font-bold text-live">
            {t('shop.wearing')}
          </span>
        )}
      </div>
      {/* From the top: what a press adds then moves no button. */}
      <div className="flex min-w-0 flex-1 flex-col items-start gap-1.5 pt-1">
        <h3 className="text-sm leading-tight font-semibold wrap-anywhere text-white">
          {cosmeticLabel(t, id)}
        </h3>
        {earnedOnly && t.has(hint) && <p className="text-xs text-gray-400">{t(hint)}</p>}
        <ShopItemButton wallet={wallet} item={item} onDone={() => setCheers(cheers + 1)} />
      </div>
    </li>
  );
}
