import { GAMES_BY_ID } from '../../../shared/games/games.ts';
import type { DownloadFailure, LaunchBlocked } from '../../../shared/records/games.ts';
import { forgetFailure, type GameFailure, useGameShelf } from '../data/games/gameShelf.ts';
import { useIsLive } from '../data/launcher/livePresence.ts';
import { Icon } from '../icons/Icon.tsx';
import { sentences, type TextKey, type Translator, useTranslator } from '../i18n/index.ts';
import { Strip } from '../ui/Strip.tsx';

const DOWNLOAD_TEXTS: Record<DownloadFailure['code'], TextKey> = {
  'unknown-game': 'store.error.download.unknownGame',
  'signed-out': 'store.error.download.signedOut',
  refused: 'store.error.download.refused',
  unreachable: 'store.error.download.unreachable',
  'cut-off': 'store.error.download.cutOff',
  damaged: 'store.error.download.damaged',
  insecure: 'store.error.download.insecure',
  'disk-full': 'store.error.download.diskFull',
  'disk-refused': 'store.error.download.diskRefused',
};

function explainLaunch(t: Translator, { reason, cause, cls, detail, ...versions }: LaunchBlocked) {
  switch (reason) {
    case 'not-signed-in':
      return t('store.banner.blocked.notSignedIn');
    case 'launcher-update-required':
      return t('store.banner.blocked.launcherUpdateRequired', {
        required: versions.requiredVersion ?? '?',
        current: versions.currentVersion ?? '?',
      });
    case 'boot-failed':
      if (cause === 'package-damaged') return t('store.banner.blocked.packageDamaged');
      if (cause === 'settings-too-large') return t('store.banner.blocked.settingsTooLarge');
      return t(
        cls === 'graphics' ? 'store.banner.blocked.bootFailedGraphics' : 'store.banner.blocked.bootFailed',
        { detail: detail || '?' },
      );
    default:
      return detail
        ? t('store.banner.blocked.unlockFailedDetail', { detail })
        : t('store.banner.blocked.unlockFailed');
  }
}

function explain(t: Translator, failure: GameFailure, isLive: boolean) {
  if (failure.of === 'launch') return explainLaunch(t, failure.why);
  const game = GAMES_BY_ID.get(failure.gameId)?.title ?? failure.gameId;
  if (failure.of === 'crash') {
    return sentences(t('store.banner.crashed', { game }), isLive && t('store.banner.stillConnected'));
  }
  if (failure.of === 'uninstall') return t('store.error.uninstallFailed', { game });
  return t(DOWNLOAD_TEXTS[failure.why?.code ?? 'refused'], { game });
}

/** Why games did not come, start, stay or go, until the streamer has read it. */
export function GameFailureStrip() {
  const t = useTranslator();
  const isLive = useIsLive();
  return useGameShelf(({ failures }) => failures).map((failure) => (
    <Strip key={failure.gameId} tone="error" onDismiss={() => forgetFailure(failure.gameId)}>
      <p className="flex items-center gap-2.5">
        <Icon name="warning" strokeWidth={2} className="size-4 shrink-0" />
        <span className="min-w-0">{explain(t, failure, isLive)}</span>
      </p>
    </Strip>
  ));
}
