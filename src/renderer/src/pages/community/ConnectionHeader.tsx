import { secondsUntil } from '../../data/community/chatTimes.ts';
import { getCommunityClient, useChatState } from '../../data/community/community.ts';
import { useTranslator } from '../../i18n/index.ts';
import { IconButton } from '../../ui/IconButton.tsx';
import { StatusDot } from '../../ui/StatusDot.tsx';
import { AdminChip } from './SharedComponents.tsx';
import { useNow } from './useNow.ts';

/** Shows the streamer's chat name, or why the chat isn't connected. */
export function ConnectionHeader({ onRename }: { onRename: () => void }) {
  const t = useTranslator();
  const { conn, me, refusal, retryAt, isTakenOverByOtherLauncher: isReplaced } = useChatState();
  const client = getCommunityClient();
  const isUnavailable = refusal?.code === 'unavailable' && conn !== 'online';
  const now = useNow(isUnavailable && retryAt !== null ? 1_000 : null);

  if (conn === 'refused' && !isUnavailable) return null;
  if (conn === 'online' && me) {
    return (
      <p className="flex min-h-7 min-w-0 flex-wrap items-center gap-2 text-xs text-gray-300">
        <StatusDot tone="live" />
        <span className="min-w-0 wrap-anywhere">{t('community.header.chattingAs', { name: me.name })}</span>
        {me.admin && <AdminChip label={t('community.list.admin')} />}
        {client.canSetName() && !client.needsName() && (
          <IconButton icon="pencil" label={t('community.name.edit')} onClick={onRename} className="-my-1" />
        )}
      </p>
    );
  }
  const hasCountdown = isUnavailable && retryAt !== null && retryAt > now;
  return (
    <p role="status" className="flex min-h-7 items-center gap-2 text-xs text-gray-300">
      {isUnavailable ? (
        <StatusDot tone="pending" />
      ) : (
        <StatusDot {...(conn === 'reconnecting' && { tone: 'pending' })} pulse />
      )}
      {hasCountdown
        ? t('community.header.unavailable', { seconds: secondsUntil(retryAt, now) })
        : t(
            isUnavailable
              ? 'community.header.unavailableNow'
              : isReplaced
                ? 'community.header.replaced'
                : conn === 'reconnecting'
                  ? 'community.header.reconnecting'
                  : 'community.header.connecting',
          )}
    </p>
  );
}
