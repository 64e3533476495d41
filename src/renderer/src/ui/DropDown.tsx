import { useId, useState, type MouseEvent, type ReactNode } from 'react';
import { classes } from './classes.ts';
import { getCloseOnBlurProps } from './getCloseOnBlurProps.ts';

interface DropDownProps {
  /** Accessible name of the button and the popover. */
  label: string;
  /** Returns the content of the button. */
  renderButton: (isOpen: boolean) => ReactNode;
  buttonClass?: string;
  /**
   * The content of the popover. A click on an element with the attribute `data-closes` closes the popover
   * first.
   */
  children: ReactNode;
  className?: string;
}

/**
 * A button that opens a popover below it. The popover closes on Escape, when the focus leaves it, and on a
 * click elsewhere, which still has its normal effect.
 */
export function DropDown({ label, renderButton, buttonClass, children, className }: DropDownProps) {
  const popoverId = useId();
  const [isOpen, setIsOpen] = useState(false);
  const closeOnItemClick = ({ target, currentTarget }: MouseEvent<HTMLElement>) => {
    if ((target as Element).closest('[data-closes]')) currentTarget.hidePopover();
  };
  return (
    <>
      <button
        type="button"
        popoverTarget={popoverId}
        title={label}
        aria-label={label}
        aria-expanded={isOpen}
        {...getCloseOnBlurProps(popoverId)}
        className={buttonClass}
      >
        {renderButton(isOpen)}
      </button>
      <div
        id={popoverId}
        popover="auto"
        role="dialog"
        aria-label={label}
        onToggle={({ newState }) => setIsOpen(newState === 'open')}
        onClickCapture={closeOnItemClick}
        {...getCloseOnBlurProps(popoverId)}
        className={classes(
          'drop-down-end animate-pop-in rounded-xl border border-white/10 bg-popup text-white shadow-2xl shadow-black/60',
          className,
        )}
      >
        {isOpen && children}
      </div>
    </>
  );
}
