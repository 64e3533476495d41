import { TokenAmount } from '../../../ui/TokenAmount.tsx';

export const EarnedTokens = ({ amount }: { amount: number }) => (
  <span className="flex items-center gap-1 font-bold text-white">
    +<TokenAmount amount={amount} />
  </span>
);
