/*
 * Lists the users whom the streamer has blocked and lets them be unblocked one by one. The list is
 * read straight from the chat state, so a row disappears when that state changes, and the dialog
 * keeps no copy that could go stale. It stays open after a click, so several users can be
 * unblocked in a row.
 */
import { getCommunityClient, useChatState } from '../../../data/community/community.ts';
import { momentTime, useTranslator } from '../../../i18n/index.ts';
import { AvatarInitial } from '../../../people/AvatarInitial.tsx';
import { Button } from '../../../ui/Button.tsx';
import { EmptyState } from '../../../ui/EmptyState.tsx';
import { Modal } from '../../../ui/Modal.tsx';

export function BlockedUsersDialog({ onClose }: { onClose: () => void }) {
  const t = useTranslator();
  // An entry with an empty name is shown by its user ID. The "since" line stays empty if
  // `momentTime` returns no text. Names sit in a `bdi` element, so right-to-left names don't
  // disturb the layout around them.
  const blocked = useChatState((state) => state.blocked);
  return (
    <Modal
      open
      icon="eyeOff"
      title={t('community.blocked.manage')}
      subtitle={t('community.blocked.subtitle')}
      onClose={onClose}
    >
      {blocked.length === 0 ? (
        <EmptyState icon="eye" title={t('community.blocked.empty')} />
      ) : (
        <ul className="flex flex-col gap-1 p-3">
          {blocked.map(({ userId, name, at }) => (
            <li key={userId} className="flex flex-wrap items-center gap-3 rounded-xl p-2">
              <AvatarInitial name={name || userId} />
              <div className="min-w-32 flex-1">
                <bdi className="text-sm font-semibold wrap-anywhere text-white">{name || userId}</bdi>
                <p className="text-[11px] text-gray-400">
                  {momentTime(at, t.locale) &&
                    t('community.blocked.since', { time: momentTime(at, t.locale) })}
                </p>
              </div>
              <Button size="sm" icon="eye" onClick={() => getCommunityClient().unblock(userId)}>
                {t('community.blocked.unblock')}
              </Button>
            </li>
          ))}
        </ul>
      )}
    </Modal>
  );
}
