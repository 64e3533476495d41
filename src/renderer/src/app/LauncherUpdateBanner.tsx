import type { LauncherUpdateStatus, LauncherUpdateFailure } from '../../../shared/records/launcher.ts';
import {
  closeLauncherUpdateMessage,
  installLauncherUpdate,
  useLauncherUpdateStatus,
} from '../data/launcher/launcherUpdate.ts';
import { Icon } from '../icons/Icon.tsx';
import { type TextKey, type Translator, useTranslator } from '../i18n/index.ts';
import { Button } from '../ui/Button.tsx';
import { Spinner } from '../ui/Spinner.tsx';
import { Banner } from '../ui/Banner.tsx';
import { useCanInstallLauncherUpdate } from './useCanInstallLauncherUpdate.ts';

const UP_TO_DATE_DISPLAY_MS = 4_000;

const FAILURE_TEXTS: Record<LauncherUpdateFailure, TextKey> = {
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

const STATUS_STYLES = {
  checking: { text: 'store.banner.update.checking', tone: 'info' },
  available: { text: 'store.banner.update.available', tone: 'info' },
  downloading: { text: 'store.banner.update.downloading', tone: 'warning' },
  downloaded: { text: 'store.banner.update.downloaded', tone: 'success' },
  'not-available': { text: 'store.banner.update.upToDate', tone: 'neutral' },
  error: { text: 'store.banner.update.failed', tone: 'error' },
} as const;

/** Shows the progress and the result of an update of the launcher. */
export function LauncherUpdateBanner() {
  const t = useTranslator();
  const updateStatus = useLauncherUpdateStatus();
  const canInstall = useCanInstallLauncherUpdate();
  if (!updateStatus || updateStatus.status === 'idle') return null;
  const { status, percent = 0 } = updateStatus;
  const isBusy = status === 'checking' || status === 'available' || status === 'downloading';
  return (
    <Banner
      tone={STATUS_STYLES[status].tone}
      onDismiss={isBusy ? undefined : closeLauncherUpdateMessage}
      autoDismissMs={status === 'not-available' ? UP_TO_DATE_DISPLAY_MS : undefined}
      actions={
        status === 'downloaded' &&
        canInstall && (
          <Button size="sm" variant="primary" onClick={installLauncherUpdate}>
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
        <span className="min-w-0 tabular-nums">
          {getUpdateText(t, updateStatus, STATUS_STYLES[status].text)}
        </span>
      </p>
      {status === 'downloading' && (
        <span className="mt-1.5 block h-1 overflow-hidden rounded-full bg-white/10">
          <span
            className="block h-full origin-left bg-pending transition-transform"
            style={{ transform: `scaleX(${percent / 100})` }}
          />
        </span>
      )}
    </Banner>
  );
}

const getUpdateText = (
  t: Translator,
  { version = '', percent = 0, failure }: LauncherUpdateStatus,
  text: TextKey,
) => t(text, { version, percent, reason: t(FAILURE_TEXTS[failure ?? 'refused']) });
