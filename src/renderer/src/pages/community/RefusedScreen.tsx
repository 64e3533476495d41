import { usePlaygroundButtonState } from '../../app/launchGame.ts';
import { clockTime } from '../../data/community/chatTimes.ts';
import { getCommunityClient, useChatState } from '../../data/community/community.ts';
import { useStoreGames } from '../../data/games/gameList.ts';
import type { IconName } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { EmptyState } from '../../ui/EmptyState.tsx';

const ICONS = {
  staged: 'clock',
  maintenance: 'settings',
  revoked: 'lock',
  auth: 'warning',
} as const satisfies Record<string, IconName>;

/** Shown in place of the community while the server refuses the connection. */
export function RefusedScreen() {
  const t = useTranslator();
  const { refusal, retryAt } = useChatState();
  const isPlaygroundDown = usePlaygroundButtonState() === 'down';
  const playground = useStoreGames().find(({ id }) => id === 'playground');
  const code = refusal?.code === 'unavailable' ? 'auth' : (refusal?.code ?? 'auth');
  const variant = code === 'staged' && isPlaygroundDown ? 'maintenance' : code;
  const note =
    variant === 'revoked' ? refusal?.message : variant === 'maintenance' && playground?.statusMessage;
  return (
    <EmptyState
      icon={ICONS[variant]}
      title={t(`community.refused.${variant}.title`)}
      subtitle={t(`community.refused.${variant}.body`)}
      className="m-auto"
    >
      {note && (
        <p className="mx-auto mb-5 max-w-sm rounded-xl border border-white/8 bg-white/4 px-4 py-3 text-xs leading-relaxed wrap-anywhere text-gray-200">
          {note}
        </p>
      )}
      <Button icon="refresh" onClick={() => getCommunityClient().retryNow()}>
        {t('community.refused.retry')}
      </Button>
      <p className="mt-3 min-h-4 text-[11px] text-gray-400">
        {retryAt !== null && t('community.refused.autoRetry', { time: clockTime(retryAt, t.locale) })}
      </p>
    </EmptyState>
  );
}
