import { useUnreadTotals } from '../../data/community/community.ts';
import { useTranslator } from '../../i18n/index.ts';
import { UnreadBadge } from './UnreadBadge.tsx';

/** On the way to the community: what waits there. */
export function CommunityBadge() {
  const t = useTranslator();
  const { unread, mentions } = useUnreadTotals();
  const title =
    mentions > 0
      ? t('community.badge.mentions', { count: mentions })
      : t('community.badge.unread', { count: unread });
  return <UnreadBadge count={unread} mentions={mentions} title={title} />;
}
