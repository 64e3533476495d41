import { classes } from './classes.ts';

/** What something costs or brings, in the streamer's tokens. */
export const TokenAmount = ({ amount, className }: { amount: number; className?: string }) => (
  <span className={classes('inline-flex items-center gap-1 whitespace-nowrap tabular-nums', className)}>
    <img src="shop/coin.webp" alt="" draggable={false} className="size-4" />
    {amount.toLocaleString()}
  </span>
);
