import type { ReactNode } from 'react';
import { useTranslator } from '../i18n/index.ts';
import { classes } from './classes.ts';
import { IconButton } from './IconButton.tsx';

const TONES = {
  info: 'border-white/12 bg-popup',
  warning: 'border-pending/35 bg-[#2a2413]',
  error: 'border-error/40 bg-[#2c1618]',
};

interface StripProps {
  tone?: keyof typeof TONES;
  children: ReactNode;
  /** Buttons beside the text. */
  actions?: ReactNode;
  onDismiss?: () => void;
}

/** A piece of news over the foot of the page. For its first moment a press still reaches what it came to lie on. */
export function Strip({ tone = 'info', children, actions, onDismiss }: StripProps) {
  const t = useTranslator();
  return (
    <div
      role={tone === 'error' ? 'alert' : 'status'}
      className={classes(
        'flex w-full max-w-3xl animate-strip-in flex-wrap items-center gap-3 rounded-xl border py-2 pr-2 pl-4 text-xs text-gray-100 shadow-2xl shadow-black/60',
        TONES[tone],
      )}
    >
      <div className="min-w-0 flex-1 leading-relaxed">{children}</div>
      {actions}
      {onDismiss && <IconButton icon="x" label={t('store.banner.dismiss')} onClick={onDismiss} />}
    </div>
  );
}
