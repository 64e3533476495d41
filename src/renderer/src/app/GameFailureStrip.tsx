import { GAMES } from '../../../shared/games/games.ts';
import type { DownloadFailure } from '../../../shared/records/games.ts';
import { forgetFailure, type GameShelf, useGameFailure } from '../data/gameShelf.ts';
import { type TextKey, type Translator, useTranslator } from '../i18n/index.ts';
import { Strip } from '../ui/Strip.tsx';

type Failure = NonNullable<GameShelf['failure']>;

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

function explain(t: Translator, { gameId, download, blocked }: Failure) {
  const detail = blocked?.detail ?? '';
  switch (blocked?.reason) {
    case undefined: {
      const game = GAMES.find(({ id }) => id === gameId)?.title ?? gameId;
      return t(DOWNLOAD_TEXTS[download?.code ?? 'refused'], { game });
    }
    case 'not-signed-in':
      return t('store.banner.blocked.notSignedIn');
    case 'launcher-update-required':
      return t('store.banner.blocked.launcherUpdateRequired', {
        required: blocked?.requiredVersion ?? '',
        current: blocked?.currentVersion ?? '',
      });
    case 'boot-failed':
      if (blocked?.cause === 'package-damaged') return t('store.banner.blocked.packageDamaged');
      if (blocked?.cause === 'settings-too-large') return t('store.banner.blocked.settingsTooLarge');
      return t(
        blocked?.cls === 'graphics'
          ? 'store.banner.blocked.bootFailedGraphics'
          : 'store.banner.blocked.bootFailed',
        { detail },
      );
    default:
      return t('store.banner.blocked.unlockFailed');
  }
}

/** Why a game did not come or did not start, until the streamer has read it. */
export function GameFailureStrip() {
  const t = useTranslator();
  const failure = useGameFailure();
  return (
    failure && (
      <Strip tone="error" onDismiss={forgetFailure}>
        {explain(t, failure)}
      </Strip>
    )
  );
}
