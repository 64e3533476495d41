import { useRef, type ReactNode } from 'react';
import { createPortal } from 'react-dom';
import type { IconName } from '../icons/Icon.tsx';
import { useTranslator } from '../i18n/index.ts';
import { classes } from './classes.ts';
import { IconButton } from './IconButton.tsx';
import { IconTile } from './IconTile.tsx';
import { ignoreClicksBriefly } from './ignoreClicksBriefly.ts';
import { useDialogKeysAndFocus } from './useDialogKeysAndFocus.ts';

interface DialogProps {
  /** Called on Escape, on a click on the backdrop and on the close button. */
  onClose: () => void;
  /** Also the dialog's accessible name. */
  title: string;
  subtitle?: string;
  icon?: IconName;
  /** The icon's color, as "#rrggbb". */
  accent?: string;
  /** A CSS class that limits the width. */
  maxWidth?: string;
  /**
   * The streamer hasn't opened the dialog. A click that they have already started still reaches the page
   * below.
   */
  opensByItself?: boolean;
  /**
   * Turn this off for dialogs that are shown only once: a click beside them may have been meant for the page.
   */
  closesOnBackdropClick?: boolean;
  /**
   * Shows the dialog at the right edge without hiding the page. For settings whose effect is visible on the
   * page at once.
   */
  isSidePanel?: boolean;
  children?: ReactNode;
  /** Buttons at the right. Add the class `mr-auto` to those that belong to the left. */
  footer?: ReactNode;
}

export const Modal = ({ open, ...rest }: DialogProps & { open: boolean }) => open && <Dialog {...rest} />;

function Dialog({
  onClose,
  title,
  subtitle,
  icon,
  accent,
  maxWidth = 'max-w-md',
  opensByItself = false,
  closesOnBackdropClick = true,
  isSidePanel = false,
  children,
  footer,
}: DialogProps) {
  const t = useTranslator();
  const dialog = useRef<HTMLDivElement>(null);
  useDialogKeysAndFocus(dialog, onClose);

  return createPortal(
    <div
      ref={opensByItself ? ignoreClicksBriefly : null}
      role="presentation"
      onMouseDown={(event) => {
        // Ignore the second click of the double click that has opened the dialog.
        if (event.target !== event.currentTarget || event.detail > 1) return;
        // Stop the browser's own reaction to the click: it would take the focus away from the element to
        // which the closing dialog returns it.
        event.preventDefault();
        if (!closesOnBackdropClick) return;
        // Some fields apply their text when they lose the focus. React ignores that once the dialog is closing.
        (document.activeElement as HTMLElement | null)?.blur();
        onClose();
      }}
      className={classes(
        'fixed inset-0 z-9000 flex animate-fade-in',
        isSidePanel
          ? 'justify-end bg-black/15 p-3 pt-11'
          : 'items-center justify-center bg-black/60 p-6 backdrop-blur-xs',
      )}
    >
      <div
        ref={dialog}
        role="dialog"
        aria-modal="true"
        aria-label={title}
        className={classes(
          'flex w-full animate-pop-in flex-col overflow-hidden rounded-2xl border border-white/10 bg-popup shadow-2xl shadow-black/60',
          !isSidePanel && 'max-h-[85vh]',
          maxWidth,
        )}
      >
        <header className="flex shrink-0 items-center gap-3 border-b border-white/5 p-4">
          {icon && <IconTile icon={icon} accent={accent} />}
          <div className="min-w-0 flex-1">
            <h2 className="text-sm font-bold wrap-anywhere text-white">{title}</h2>
            {subtitle && <p className="text-[11px] text-pretty wrap-anywhere text-gray-400">{subtitle}</p>}
          </div>
          <IconButton icon="x" label={t('common.action.close')} type="button" onClick={onClose} />
        </header>
        <div className="min-h-0 flex-1 overflow-y-auto">{children}</div>
        {footer && (
          <footer className="flex shrink-0 flex-wrap items-center justify-end gap-2 border-t border-white/5 p-4">
            {footer}
          </footer>
        )}
      </div>
    </div>,
    document.body,
  );
}
