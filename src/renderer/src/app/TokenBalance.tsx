import { useWallet } from '../data/account/wallet.ts';
import { useTranslator } from '../i18n/index.ts';
import { TopBarChip } from '../ui/TopBarChip.tsx';
import { goToPage } from './navigation.ts';
import { usePages } from './usePages.ts';

/** What the streamer has to spend; leads to the shop once there is one. */
export function TokenBalance() {
  const t = useTranslator();
  const { wallet } = useWallet();
  const hasShop = usePages().has('shop');
  return (
    wallet && (
      <TopBarChip
        tip={t('shop.balanceTip')}
        picture="shop/coin.webp"
        onClick={hasShop ? () => goToPage('shop') : undefined}
      >
        {wallet.balance.toLocaleString()}
      </TopBarChip>
    )
  );
}
