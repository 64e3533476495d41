import { useRef, type ReactNode } from 'react';
import { useTranslator } from '../i18n/index.ts';
import { classes } from './classes.ts';
import { IconButton } from './IconButton.tsx';
import { TONE_CLASSES } from './toneClasses.ts';
import { useAutoDismiss } from './useAutoDismiss.ts';

interface BannerProps {
  tone?: keyof typeof TONE_CLASSES;
  children: ReactNode;
  /** Buttons to the right of the text. */
  actions?: ReactNode;
  onDismiss?: () => void;
  /**
   * Calls `onDismiss` after this time, in ms. Only use this for unimportant messages: `BannerArea` doesn't make room
   * for the banner while the streamer moves the pointer, so she may not see it.
   */
  autoDismissMs?: number;
}

/** A message below the title bar. `BannerArea` shows it, and pushes the page down. */
export function Banner({ tone = 'neutral', children, actions, onDismiss, autoDismissMs }: BannerProps) {
  const t = useTranslator();
  const banner = useRef<HTMLDivElement>(null);
  useAutoDismiss(banner, autoDismissMs, onDismiss);
  return (
    <div
      ref={banner}
      role={tone === 'error' ? 'alert' : 'status'}
      className={classes(
        'flex min-h-10.5 flex-wrap items-center gap-3 border-b py-1.5 pr-2 pl-4 text-xs font-bold text-gray-100',
        TONE_CLASSES[tone],
      )}
    >
      <div className="min-w-0 flex-1 leading-relaxed">{children}</div>
      {actions}
      {onDismiss && <IconButton icon="x" label={t('store.banner.dismiss')} onClick={onDismiss} />}
    </div>
  );
}
