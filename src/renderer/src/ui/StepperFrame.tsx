import type { ReactNode } from 'react';
import { Icon, type IconName } from '../icons/Icon.tsx';
import { classes } from './classes.ts';

interface StepperButton {
  /** Accessible name. */
  label: string;
  /** The minimum or maximum is reached, so the button is disabled. */
  isAtBound?: boolean;
}

interface StepperFrameProps {
  decrease: StepperButton;
  increase: StepperButton;
  onStep: (direction: 1 | -1) => void;
  /** The Tab key skips the two buttons, because the arrow keys do the same in the field. */
  skipsButtonsOnTab?: boolean;
  className?: string;
  children: ReactNode;
}

/** The frame of a number field, with a minus button on the left and a plus button on the right. */
export function StepperFrame({
  decrease,
  increase,
  onStep,
  skipsButtonsOnTab = false,
  className,
  children,
}: StepperFrameProps) {
  const button = (icon: IconName, direction: 1 | -1, { label, isAtBound = false }: StepperButton) => (
    <button
      type="button"
      aria-label={label}
      tabIndex={skipsButtonsOnTab ? -1 : undefined}
      disabled={isAtBound}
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
        className,
      )}
    >
      {button('minus', -1, decrease)}
      {children}
      {button('plus', 1, increase)}
    </div>
  );
}
