import { useRef, useState, type ReactNode } from 'react';
import { useTranslator } from '../i18n/index.ts';
import { classes } from './classes.ts';
import { IconButton } from './IconButton.tsx';
import { isStreamerAboutToClick } from './pointerActivity.ts';
import { TONE_CLASSES } from './toneClasses.ts';
import { useAutoDismiss } from './useAutoDismiss.ts';

interface BannerProps {
  tone?: keyof typeof TONE_CLASSES;
  children: ReactNode;
  /** Buttons to the right of the text. */
  actions?: ReactNode;
  onDismiss?: () => void;
  /**
   * Hides the text after this time, in ms. The banner closes at the same time, unless the streamer may be
   * about to click: closing it moves the page up. In that case, the banner stays empty until the pointer has
   * left all controls.
   */
  autoDismissMs?: number;
}

/** A message below the title bar. It pushes the page down. */
export function Banner({ tone = 'neutral', children, actions, onDismiss, autoDismissMs }: BannerProps) {
  const t = useTranslator();
  const banner = useRef<HTMLDivElement>(null);
  const [keepsSpaceUntilPointerLeaves, setKeepsSpaceUntilPointerLeaves] = useState(false);
  if (keepsSpaceUntilPointerLeaves && autoDismissMs === undefined) setKeepsSpaceUntilPointerLeaves(false);
  useAutoDismiss(banner, autoDismissMs, () =>
    isStreamerAboutToClick() ? setKeepsSpaceUntilPointerLeaves(true) : onDismiss?.(),
  );
  return (
    <div
      ref={banner}
      role={tone === 'error' ? 'alert' : 'status'}
      className={classes(
        'flex min-h-10.5 flex-wrap items-center gap-3 border-b py-1.5 pr-2 pl-4 text-xs font-bold text-gray-100',
        TONE_CLASSES[tone],
        keepsSpaceUntilPointerLeaves && 'invisible',
      )}
    >
      <div className="min-w-0 flex-1 leading-relaxed">{children}</div>
      {actions}
      {onDismiss && <IconButton icon="x" label={t('store.banner.dismiss')} onClick={onDismiss} />}
    </div>
  );
}
