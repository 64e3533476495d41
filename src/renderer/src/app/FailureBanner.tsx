import { GAMES } from '../../../shared/games/games.ts';
import type { GameShelf } from '../data/gameShelf.ts';
import { useTranslator, type Translator } from '../i18n/index.ts';
import { IconButton } from '../ui/IconButton.tsx';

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
export function FailureBanner({ failure, onDismiss }: { failure: Failure; onDismiss: () => void }) {
  const t = useTranslator();
  return (
    <div
      role="alert"
      className="flex shrink-0 items-center gap-3 border-b border-error/30 bg-error/10 px-6 py-2 text-xs text-gray-100"
    >
      <p className="flex-1 leading-relaxed">{explain(t, failure)}</p>
      <IconButton icon="x" label={t('store.banner.dismiss')} onClick={onDismiss} />
    </div>
  );
}
