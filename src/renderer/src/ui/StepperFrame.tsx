import type { ReactNode } from 'react';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';

interface StepperButton {
  /** Accessible name. */
  label: string;
  isAtBound?: boolean;
}

interface StepperFrameProps {
  less: StepperButton;
  more: StepperButton;
  onStep: (direction: 1 | -1) => void;
  disabled?: boolean;
  /** The arrow keys of the field do the same: Tab passes the buttons by. */
  skipsTab?: boolean;
  className?: string;
  children: ReactNode;
}

/** A number between its two buttons. */
export function StepperFrame({
  less,
  more,
  onStep,
  disabled = false,
  skipsTab = false,
  className,
  children,
}: StepperFrameProps) {
  const button = (icon: IconName, direction: 1 | -1, { label, isAtBound = false }: StepperButton) => (
    <button
      type="button"
      aria-label={label}
      tabIndex={skipsTab ? -1 : undefined}
      disabled={disabled || isAtBound}
      onClick={() => onStep(direction)}
      className="focus-ring flex w-6 shrink-0 items-center justify-center text-gray-400 transition-colors ring-inset enabled:hover:text-white disabled:cursor-not-allowed disabled:opacity-30"
    >
      <Icon name={icon} strokeWidth={2.5} className="size-3" />
    </button>
  );
  return (
    <div
      className={classes(
        'inline-flex h-7 overflow-hidden rounded-lg border border-white/10 bg-field transition-colors focus-within:border-white/30',
        disabled && 'opacity-50',
        className,
      )}
    >
      {button('minus', -1, less)}
      {children}
      {button('plus', 1, more)}
    </div>
  );
}
