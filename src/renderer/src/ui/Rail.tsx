import type { HTMLAttributes } from 'react';
import { classes } from './classes.ts';

type SidebarPartProps = HTMLAttributes<HTMLDivElement>;

const WIDTHS = { md: 'w-[252px]', sm: 'w-[208px]' };

/**
 * The left column of a page with two columns. It contains a `RailHeader`, a `RailBody` and a `RailFooter`.
 */
export const Rail = ({
  width = 'md',
  className,
  ...rest
}: SidebarPartProps & { width?: keyof typeof WIDTHS }) => (
  <div
    className={classes('flex shrink-0 flex-col border-r border-white/5 bg-zl-rail', WIDTHS[width], className)}
    {...rest}
  />
);

export const RailHeader = ({ className, ...rest }: SidebarPartProps) => (
  <div className={classes('border-b border-white/5 p-4', className)} {...rest} />
);

export const RailBody = ({ className, ...rest }: SidebarPartProps) => (
  <div className={classes('min-h-0 flex-1 overflow-y-auto py-3', className)} {...rest} />
);

export const RailFooter = ({ className, ...rest }: SidebarPartProps) => (
  <div className={classes('border-t border-white/5 p-3', className)} {...rest} />
);

export const RailSection = ({ className, ...rest }: SidebarPartProps) => (
  <div className={classes('px-3 pb-3', className)} {...rest} />
);

export const RailLabel = ({ className, ...rest }: SidebarPartProps) => (
  <div
    className={classes(
      'p-2 font-display text-[9px] font-bold tracking-[0.14em] text-gray-500 uppercase',
      className,
    )}
    {...rest}
  />
);

export const RailNav = ({ className, ...rest }: HTMLAttributes<HTMLUListElement>) => (
  <ul className={classes('flex flex-col gap-1', className)} {...rest} />
);
