import { type KeyboardEvent, useEffect, useId, useState } from 'react';
import { Icon, type IconName } from '../../../icons/Icon.tsx';
import { classes } from '../../../ui/classes.ts';
import { getCloseOnBlurProps } from '../../../ui/getCloseOnBlurProps.ts';
import { IconButton } from '../../../ui/IconButton.tsx';

export interface MenuItem {
  key: string;
  label: string;
  icon: IconName;
  isDanger?: boolean;
  run: () => void;
}

interface MessageMenuProps {
  label: string;
  items: readonly MenuItem[];
  onOpenChange: (isOpen: boolean) => void;
}

/** A button that opens a menu. The menu opens upwards or downwards, depending on the room in the window. */
export function MessageMenu({ label, items, onOpenChange }: MessageMenuProps) {
  const id = useId();
  /**
   * The items when the menu was opened. They stay until it closes. Example: when the connection is lost, the streamer
   * can't reply any more. If "Reply" disappeared from the open menu, a click on "Report message" would hit "Block".
   */
  const [openedItems, setOpenedItems] = useState<readonly MenuItem[]>();
  const isOpen = openedItems !== undefined;
  // Report that the menu has closed when it is removed from the page. The chosen action may remove it
  // together with the message's other buttons, and the browser sends no event for that.
  useEffect(() => () => onOpenChange(false), [onOpenChange]);
  const handleKeyDown = (event: KeyboardEvent<HTMLDivElement>) => {
    const buttons = [...event.currentTarget.querySelectorAll('button')];
    const focusedIndex = buttons.indexOf(document.activeElement as HTMLButtonElement);
    const nextIndex = { ArrowDown: focusedIndex + 1, ArrowUp: focusedIndex - 1, Home: 0, End: -1 }[event.key];
    if (nextIndex === undefined) return;
    event.preventDefault();
    buttons.at(nextIndex % buttons.length)?.focus();
  };
  return (
    <>
      <IconButton
        icon="chevronDown"
        label={label}
        type="button"
        active={isOpen}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        popoverTarget={id}
        {...getCloseOnBlurProps(id)}
      />
      <div
        id={id}
        popover="auto"
        role="menu"
        tabIndex={-1}
        aria-label={label}
        onKeyDown={handleKeyDown}
        {...getCloseOnBlurProps(id)}
        onToggle={({ newState }) => {
          setOpenedItems(newState === 'open' ? items : undefined);
          onOpenChange(newState === 'open');
        }}
        className="drop-down w-max max-w-72 animate-pop-in overflow-y-auto rounded-xl border border-white/10 bg-popup p-1.5 text-white shadow-2xl shadow-black/60"
      >
        {openedItems?.map(({ key, label: text, icon, isDanger, run }, index) => (
          <button
            key={key}
            type="button"
            role="menuitem"
            autoFocus={index === 0}
            popoverTarget={id}
            popoverTargetAction="hide"
            onClick={run}
            className={classes(
              'focus-ring flex w-full items-center gap-2.5 rounded-lg px-2.5 py-2 text-left text-xs font-semibold',
              isDanger ? 'text-[#f87171] hover:bg-error/15' : 'text-gray-200 hover:bg-white/8',
            )}
          >
            <Icon name={icon} className="size-4 shrink-0" />
            <span title={text} className="line-clamp-2 wrap-anywhere">
              {text}
            </span>
          </button>
        ))}
      </div>
    </>
  );
}
