import { useWallet } from '../data/account/wallet.ts';
import { useTranslator } from '../i18n/index.ts';
import { TopBarChip } from '../ui/TopBarChip.tsx';
import { goToPage } from './navigation.ts';

/** The streamer's balance of tokens in the top bar. A click opens the shop. */
export function TokenBalance() {
  const t = useTranslator();
  const { wallet } = useWallet();
  return (
    wallet && (
      <TopBarChip
        tooltip={t('shop.balanceTip')}
        accessibleName={t('streak.rewards.tokens', { count: wallet.balance.toLocaleString() })}
        picture="shop/coin.webp"
        onClick={() => goToPage('shop')}
      >
        {wallet.balance.toLocaleString()}
      </TopBarChip>
    )
  );
}
