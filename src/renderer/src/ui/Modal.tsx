import { useRef, type ReactNode } from 'react';
import { createPortal } from 'react-dom';
import type { IconName } from '../icons/Icon.tsx';
import { useTranslator } from '../i18n/index.ts';
import { classes } from './classes.ts';
import { IconButton } from './IconButton.tsx';
import { IconTile } from './IconTile.tsx';
import { letPressThrough } from './letPressThrough.ts';
import { useDialogKeys } from './useDialogKeys.ts';

interface DialogProps {
  /** On Escape, on a press on the backdrop, and by the close button. */
  onClose: () => void;
  /** Also the dialog's accessible name. */
  title: string;
  subtitle?: string;
  icon?: IconName;
  /** "#rrggbb", for the icon's tile. */
  accent?: string;
  /** A style class that caps the width. */
  maxWidth?: string;
  /** Nobody has asked for it: a press that was on its way still reaches the page. */
  comesByItself?: boolean;
  /** Off for what is shown only once: a press beside it was meant for the page. */
  closesBeside?: boolean;
  /** At the right edge, with the page in sight: for what shows there at once. */
  isBeside?: boolean;
  children?: ReactNode;
  /** Buttons, at the right end; what belongs to the left gets `mr-auto`. */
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
  comesByItself = false,
  closesBeside = true,
  isBeside = false,
  children,
  footer,
}: DialogProps) {
  const t = useTranslator();
  const dialog = useRef<HTMLDivElement>(null);
  useDialogKeys(dialog, onClose);

  return createPortal(
    <div
      ref={comesByItself ? letPressThrough : null}
      role="presentation"
      onMouseDown={(event) => {
        // The second press of a double click belongs to what opened the dialog.
        if (event.target !== event.currentTarget || event.detail > 1) return;
        // The press itself would take the focus away after the dialog has given it back.
        event.preventDefault();
        if (closesBeside) onClose();
      }}
      className={classes(
        'fixed inset-0 z-9000 flex animate-fade-in',
        isBeside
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
          !isBeside && 'max-h-[85vh]',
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
