import type { ComponentProps } from 'react';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';

const VARIANTS = {
  primary:
    'bg-white text-black shadow-[0_3px_0_#9ca3af] enabled:hover:bg-gray-100 enabled:active:translate-y-0.5 enabled:active:shadow-[0_1px_0_#9ca3af]',
  secondary:
    'border border-white/10 bg-white/6 text-gray-200 enabled:hover:border-white/20 enabled:hover:bg-white/10 enabled:hover:text-white',
  danger:
    'bg-danger text-white shadow-[0_3px_0_#7f1d1d] enabled:hover:bg-red-700 enabled:active:translate-y-0.5 enabled:active:shadow-[0_1px_0_#7f1d1d]',
  ghost: 'text-gray-400 enabled:hover:bg-white/5 enabled:hover:text-white',
  accent:
    'text-black shadow-[0_3px_0_rgb(0_0_0/0.38)] enabled:hover:brightness-110 enabled:active:translate-y-0.5 enabled:active:shadow-[0_1px_0_rgb(0_0_0/0.38)]',
};

const SIZES = {
  sm: { button: 'min-h-7 gap-1.5 px-2.5 py-1 text-[11px]', icon: 'size-3.5' },
  md: { button: 'min-h-9 gap-2 px-4 py-1.5 text-xs', icon: 'size-4' },
};

interface ButtonProps extends ComponentProps<'button'> {
  variant?: keyof typeof VARIANTS;
  size?: keyof typeof SIZES;
  icon?: IconName;
  /** The background color of the variant "accent", as "#rrggbb". */
  accent?: string;
  /**
   * Another text that the button shows at times. The button is always wide enough for both, so that nothing
   * moves when the text changes.
   */
  alternateText?: string;
}

/** Like every HTML button, it submits the form that contains it, unless `type` is "button". */
export function Button({
  variant = 'secondary',
  size = 'md',
  icon,
  accent,
  alternateText,
  className,
  style,
  children,
  ...rest
}: ButtonProps) {
  return (
    <button
      className={classes(
        'press-97 focus-ring inline-flex max-w-full shrink-0 items-center justify-center rounded-lg leading-tight font-bold wrap-anywhere select-none disabled:cursor-not-allowed disabled:opacity-40',
        VARIANTS[variant],
        SIZES[size].button,
        className,
      )}
      style={variant === 'accent' ? { background: accent, ...style } : style}
      {...rest}
    >
      {icon && <Icon name={icon} strokeWidth={2} className={classes('shrink-0', SIZES[size].icon)} />}
      {alternateText === undefined ? (
        children
      ) : (
        <span
          data-also={alternateText}
          className="after:invisible after:block after:h-0 after:overflow-hidden after:content-[attr(data-also)]"
        >
          {children}
        </span>
      )}
    </button>
  );
}
