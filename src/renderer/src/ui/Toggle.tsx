import { classes } from './classes.ts';

const SIZES = {
  md: { track: 'h-5 w-9', knob: 'size-4', on: 'translate-x-[18px]' },
  sm: { track: 'h-4 w-7', knob: 'size-3', on: 'translate-x-3.5' },
};

interface ToggleProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  size?: keyof typeof SIZES;
  disabled?: boolean;
  /** Accessible name. */
  label?: string;
  className?: string;
}

export function Toggle({ checked, onChange, size = 'md', disabled = false, label, className }: ToggleProps) {
  const { track, knob, on } = SIZES[size];
  return (
    <button
      type="button"
      role="switch"
      aria-checked={checked}
      aria-label={label}
      disabled={disabled}
      onClick={() => onChange(!checked)}
      className={classes(
        'focus-ring relative inline-block shrink-0 rounded-full transition enabled:hover:shadow-[0_0_0_4px_rgb(255_255_255/0.07)] disabled:cursor-not-allowed disabled:opacity-40',
        track,
        checked ? 'bg-live' : 'bg-white/10 enabled:hover:bg-white/20',
        className,
      )}
    >
      <span
        className={classes(
          'absolute top-0.5 left-0 rounded-full bg-white shadow-sm transition-transform duration-180 ease-settle',
          knob,
          checked ? on : 'translate-x-0.5',
        )}
      />
    </button>
  );
}
