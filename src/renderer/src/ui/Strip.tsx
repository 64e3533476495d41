import { useRef, type ReactNode } from 'react';
import { useTranslator } from '../i18n/index.ts';
import { classes } from './classes.ts';
import { IconButton } from './IconButton.tsx';
import { NEWS_TONES } from './newsTones.ts';
import { usePile } from './usePile.ts';

interface StripProps {
  tone?: keyof typeof NEWS_TONES;
  children: ReactNode;
  /** Buttons beside the text. */
  actions?: ReactNode;
  onDismiss?: () => void;
  /** It then goes by itself, though never while the pointer or the keyboard is on one of the strips. */
  lastsMs?: number;
}

/** A piece of news over the foot of the page. For its first moment a press still reaches what it came to lie on. */
export function Strip({ tone = 'neutral', children, actions, onDismiss, lastsMs }: StripProps) {
  const t = useTranslator();
  const strip = useRef<HTMLDivElement>(null);
  const order = usePile(strip, lastsMs, onDismiss);

  return (
    <div
      ref={strip}
      role={tone === 'error' ? 'alert' : 'status'}
      style={{ order }}
      className={classes(
        'flex w-full max-w-3xl pointer-events-auto animate-strip-in flex-wrap items-center gap-3 rounded-xl border py-2 pr-2 pl-4 text-xs text-gray-100 shadow-2xl shadow-black/60',
        NEWS_TONES[tone],
      )}
    >
      <div className="min-w-0 flex-1 leading-relaxed">{children}</div>
      {actions}
      {onDismiss && <IconButton icon="x" label={t('store.banner.dismiss')} onClick={onDismiss} />}
    </div>
  );
}
