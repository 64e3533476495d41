import { useId, useState, type MouseEvent, type ReactNode } from 'react';
import { classes } from './classes.ts';
import { closesWhenLeft } from './closesWhenLeft.ts';

interface DropDownProps {
  /** Of the button and of what it opens. */
  label: string;
  /** What the button shows. */
  button: (isOpen: boolean) => ReactNode;
  buttonClass?: string;
  /** What opens under the button. Pressing one of its parts marked `data-closes` closes it first. */
  children: ReactNode;
  className?: string;
}

/** Closed by Escape, by leaving it with Tab, and by a press elsewhere, which still does what it was meant for. */
export function DropDown({ label, button, buttonClass, children, className }: DropDownProps) {
  const id = useId();
  const [isOpen, setIsOpen] = useState(false);
  const closeFirst = ({ target, currentTarget }: MouseEvent<HTMLElement>) => {
    if ((target as Element).closest('[data-closes]')) currentTarget.hidePopover();
  };
  return (
    <>
      <button
        type="button"
        popoverTarget={id}
        title={label}
        aria-label={label}
        aria-expanded={isOpen}
        {...closesWhenLeft(id)}
        className={buttonClass}
      >
        {button(isOpen)}
      </button>
      <div
        id={id}
        popover="auto"
        role="dialog"
        aria-label={label}
        onToggle={({ newState }) => setIsOpen(newState === 'open')}
        onClickCapture={closeFirst}
        {...closesWhenLeft(id)}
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
