import { classes } from '../../ui/classes.ts';

const letters = new Intl.Segmenter();
const firstLetter = (name: string) => [...letters.segment(name)][0]?.segment ?? '?';

/** The first letter of the name, in the product's own green. */
export const Avatar = ({ name, className }: { name: string; className?: string }) => (
  <span
    aria-hidden
    className={classes(
      'flex shrink-0 items-center justify-center rounded-full bg-linear-to-br from-[#d4f76a] to-[#6fbf1f] font-display font-bold text-[#0b0b0e]',
      className,
    )}
  >
    {firstLetter(name).toLocaleUpperCase()}
  </span>
);
