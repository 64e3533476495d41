import type { LauncherUpdateStatus, UpdateFailure } from '../../../shared/records/launcher.ts';
import { closeUpdateStatus, installUpdate, useUpdateStatus } from '../data/launcher/launcherUpdate.ts';
import { Icon } from '../icons/Icon.tsx';
import { type TextKey, type Translator, useTranslator } from '../i18n/index.ts';
import { Button } from '../ui/Button.tsx';
import { Spinner } from '../ui/Spinner.tsx';
import { Strip } from '../ui/Strip.tsx';
import { useMayRestart } from './useMayRestart.ts';

const UP_TO_DATE_MS = 4_000;

const REASONS: Record<UpdateFailure, TextKey> = {
  unreachable: 'store.banner.update.reason.unreachable',
  refused: 'store.banner.update.reason.refused',
  'cut-off': 'store.banner.update.reason.cutOff',
  damaged: 'store.banner.update.reason.damaged',
  insecure: 'store.banner.update.reason.insecure',
  'disk-full': 'store.banner.update.reason.diskFull',
  'disk-refused': 'store.banner.update.reason.diskRefused',
  changed: 'store.banner.update.reason.changed',
  'not-started': 'store.banner.update.reason.notStarted',
};

const LOOKS = {
  checking: { text: 'store.banner.update.checking', tone: 'info' },
  available: { text: 'store.banner.update.available', tone: 'info' },
  downloading: { text: 'store.banner.update.downloading', tone: 'warning' },
  downloaded: { text: 'store.banner.update.downloaded', tone: 'success' },
  'not-available': { text: 'store.banner.update.upToDate', tone: 'neutral' },
  error: { text: 'store.banner.update.failed', tone: 'error' },
} as const;

/** How far the launcher's own update is. */
export function LauncherUpdateBanner() {
  const t = useTranslator();
  const news = useUpdateStatus();
  const mayRestart = useMayRestart();
  if (!news || news.status === 'idle') return null;
  const { status, percent = 0 } = news;
  const isBusy = status === 'checking' || status === 'available' || status === 'downloading';
  return (
    <Strip
      tone={LOOKS[status].tone}
      onDismiss={isBusy ? undefined : closeUpdateStatus}
      lastsMs={status === 'not-available' ? UP_TO_DATE_MS : undefined}
      actions={
        status === 'downloaded' &&
        mayRestart && (
          <Button size="sm" variant="primary" onClick={installUpdate}>
            {t('store.banner.update.restart')}
          </Button>
        )
      }
    >
      <p className="flex items-center gap-2.5">
        {isBusy ? (
          <Spinner />
        ) : (
          <Icon name={status === 'error' ? 'warning' : 'check'} strokeWidth={2} className="size-4 shrink-0" />
        )}
        <span className="min-w-0 tabular-nums">{wordsOf(t, news, LOOKS[status].text)}</span>
      </p>
      {status === 'downloading' && (
        <span className="mt-1.5 block h-1 overflow-hidden rounded-full bg-white/10">
          <span
            className="block h-full origin-left bg-pending transition-transform"
            style={{ transform: `scaleX(${percent / 100})` }}
          />
        </span>
      )}
    </Strip>
  );
}

const wordsOf = (
  t: Translator,
  { version = '', percent = 0, failure }: LauncherUpdateStatus,
  text: TextKey,
) => t(text, { version, percent, reason: t(REASONS[failure ?? 'refused']) });
