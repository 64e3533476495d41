import { GAMES } from '../../../shared/games/games.ts';
import { forgetFailure, useGameFailure, type GameShelf } from '../data/gameShelf.ts';
import { useTranslator, type Translator } from '../i18n/index.ts';
import { Strip } from '../ui/Strip.tsx';

type Failure = NonNullable<GameShelf['failure']>;

function explain(t: Translator, { gameId, reason, blocked }: Failure) {
  const detail = blocked?.detail ?? '';
  switch (blocked?.reason) {
    case undefined: {
      const game = GAMES.find(({ id }) => id === gameId)?.title ?? gameId;
      return t('store.error.downloadFailed', { game, reason });
    }
    case 'not-signed-in':
      return t('store.banner.blocked.notSignedIn');
    case 'launcher-update-required':
      return t('store.banner.blocked.launcherUpdateRequired', {
        required: blocked?.requiredVersion ?? '',
        current: blocked?.currentVersion ?? '',
      });
    case 'boot-failed':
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
