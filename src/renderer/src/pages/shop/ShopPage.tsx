import { useState } from 'react';
import { type ItemKind, loadWallet, useWallet, type WalletAndShop } from '../../data/account/wallet.ts';
import { type TextKey, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { Card } from '../../ui/Card.tsx';
import { EmptyState } from '../../ui/EmptyState.tsx';
import { SegmentedControl } from '../../ui/SegmentedControl.tsx';
import { BalanceCard } from './BalanceCard.tsx';
import { EarnCard } from './EarnCard.tsx';
import { MyItemsPanel } from './MyItemsPanel.tsx';
import { ShopItemGrid } from './ShopItemGrid.tsx';

/** The page on which streamers spend the tokens that they have earned. */
export function ShopPage() {
  const t = useTranslator();
  const { wallet, isShopClosed, isLoading } = useWallet();
  if (wallet) return <OpenShop wallet={wallet} />;
  if (isLoading) return <Card className="h-44 animate-pulse" />;
  return (
    <Card>
      {isShopClosed ? (
        <EmptyState icon="coin" title={t('shop.disabled')} />
      ) : (
        <EmptyState icon="coin" title={t('shop.unavailable')}>
          <Button onClick={() => void loadWallet(true)}>{t('common.failed.retry')}</Button>
        </EmptyState>
      )}
    </Card>
  );
}

interface ShopSection {
  kind: ItemKind;
  title?: TextKey;
}

const TAB_SECTIONS: Record<'chat' | 'themes' | 'skins', { hint: TextKey; sections: readonly ShopSection[] }> =
  {
    chat: {
      hint: 'shop.chatHint',
      sections: [
        { kind: 'name', title: 'shop.sections.name' },
        { kind: 'title', title: 'shop.sections.title' },
        { kind: 'frame', title: 'shop.sections.frame' },
      ],
    },
    themes: { hint: 'shop.themesHint', sections: [{ kind: 'theme' }] },
    skins: { hint: 'shop.skinsHint', sections: [{ kind: 'skin' }] },
  };
const TABS = ['chat', 'themes', 'skins', 'mine'] as const;

function OpenShop({ wallet }: { wallet: WalletAndShop }) {
  const t = useTranslator();
  const [tab, setTab] = useState<(typeof TABS)[number]>('chat');
  return (
    <div className="@container flex flex-col gap-6">
      <div className="grid gap-4 @2xl:grid-cols-[minmax(15rem,2fr)_3fr]">
        <BalanceCard tokens={wallet.balance} />
        <EarnCard earn={wallet.tokenRewards} />
      </div>
      <SegmentedControl
        title={t('shop.nav')}
        value={tab}
        onChange={setTab}
        options={TABS.map((value) => ({ value, label: t(`shop.tabs.${value}`) }))}
        className="self-start"
      />
      {tab === 'mine' ? (
        <MyItemsPanel wallet={wallet} />
      ) : (
        <>
          <p className="-mt-2 max-w-3xl text-sm leading-relaxed text-gray-400">{t(TAB_SECTIONS[tab].hint)}</p>
          {TAB_SECTIONS[tab].sections.map(({ kind, title }) => (
            <section key={kind}>
              {title && <h2 className="mb-3 font-display text-lg font-bold text-white">{t(title)}</h2>}
              <ShopItemGrid wallet={wallet} items={wallet.catalog.filter((item) => item.kind === kind)} />
            </section>
          ))}
        </>
      )}
    </div>
  );
}
