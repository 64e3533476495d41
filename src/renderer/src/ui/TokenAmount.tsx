import { classes } from './classes.ts';

/** An amount of tokens, such as a price or a reward. */
export const TokenAmount = ({ amount, className }: { amount: number; className?: string }) => (
  <span className={classes('inline-flex items-center gap-1 whitespace-nowrap tabular-nums', className)}>
    <img src="shop/coin.webp" alt="" draggable={false} className="size-4" />
    {amount.toLocaleString()}
  </span>
);
