import type { ReactNode } from 'react';
import { closeWindow, maximizeWindow, minimizeWindow } from '../data/launcher/windowControls.ts';
import { useTranslator } from '../i18n/index.ts';
import { classes } from './classes.ts';

/** The title bar of a frameless window. Dragging it moves the window. */
export function TitleBar() {
  const t = useTranslator();
  return (
    // The title bar lies above all dialogs, so that the window can always be moved and closed. Above the
    // loading screen, it has the same color.
    <div className="drag-region relative z-9900 flex h-8 shrink-0 items-stretch justify-between bg-zl-stage select-none has-[+[data-loading]]:bg-[#121212]">
      <div />
      <div className="no-drag-region flex">
        <WindowButton label={t('common.window.minimize')} onClick={minimizeWindow}>
          <svg width="12" height="12" viewBox="0 0 12 12" aria-hidden fill="currentColor">
            <rect y="5.5" width="12" height="1" />
          </svg>
        </WindowButton>
        <WindowButton label={t('common.window.maximize')} onClick={maximizeWindow}>
          <svg width="11" height="11" viewBox="0 0 11 11" aria-hidden fill="none" stroke="currentColor">
            <rect x="0.5" y="0.5" width="10" height="10" />
          </svg>
        </WindowButton>
        <WindowButton label={t('common.action.close')} hoverClass="hover:bg-danger" onClick={closeWindow}>
          <svg
            width="11"
            height="11"
            viewBox="0 0 11 11"
            aria-hidden
            fill="none"
            stroke="currentColor"
            strokeWidth="1.2"
          >
            <path d="M0 0 11 11M11 0 0 11" />
          </svg>
        </WindowButton>
      </div>
    </div>
  );
}

interface WindowButtonProps {
  label: string;
  hoverClass?: string;
  onClick: () => void;
  children: ReactNode;
}

const WindowButton = ({ label, hoverClass = 'hover:bg-white/10', onClick, children }: WindowButtonProps) => (
  <button
    type="button"
    aria-label={label}
    onClick={onClick}
    className={classes(
      'focus-ring flex w-[46px] cursor-default items-center justify-center text-gray-400 transition-colors ring-inset hover:text-white',
      hoverClass,
    )}
  >
    {children}
  </button>
);
