import { useUnreadTotals } from '../../data/community/community.ts';
import { useTranslator } from '../../i18n/index.ts';
import { UnreadBadge } from './UnreadBadge.tsx';

/** The number of unread messages or mentions, shown on the community's entry in the navigation rail. */
export function CommunityBadge() {
  const t = useTranslator();
  const { unread, mentions } = useUnreadTotals();
  const title =
    mentions > 0
      ? t('community.badge.mentions', { count: mentions })
      : t('community.badge.unread', { count: unread });
  return <UnreadBadge count={unread} mentions={mentions} title={title} />;
}
