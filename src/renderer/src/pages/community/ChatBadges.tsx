import type { NameDecorations, StreamerRank } from '../../data/community/chatProtocol.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { AdminChip } from './SharedComponents.tsx';

const CHIP_CLASSES =
  'inline-flex shrink-0 items-center gap-1 rounded-md px-1.5 py-0.5 text-[10px] leading-none font-semibold';

/** The badges behind a user's name: admin, creator of games, and the streamer's rank with the streak. */
export function ChatBadges({ badges = [], streamer }: Pick<NameDecorations, 'badges' | 'streamer'>) {
  const t = useTranslator();
  return (
    <>
      {badges.includes('admin') && <AdminChip label={t('community.list.admin')} />}
      {badges.includes('creator') && (
        <span
          title={t('community.list.creatorHint')}
          className={`${CHIP_CLASSES} bg-[#c4f13a]/12 text-[#c4f13a]`}
        >
          <Icon name="sparkles" strokeWidth={2} className="size-2.5" />
          {t('community.list.creator')}
        </span>
      )}
      {streamer && <StreamerRankChip {...streamer} />}
    </>
  );
}

/** The shortest streak that is shown, in weeks. A single week isn't a streak yet. */
const MIN_STREAK = 2;

function StreamerRankChip({ rank: rankId, streak }: StreamerRank) {
  const t = useTranslator();
  const hasStreak = streak >= MIN_STREAK;
  if (rankId === 'rookie' && !hasStreak) return null;
  const rank = t(`community.list.rank.${rankId}`);
  const hint = hasStreak
    ? t('community.list.rankHintStreak', { rank, count: streak })
    : t('community.list.rankHint', { rank });
  return (
    <span title={hint} className={`${CHIP_CLASSES} bg-white/8 text-gray-300`}>
      {hasStreak && (
        <span className="inline-flex items-center gap-0.5 text-[#ff8a3d]">
          <Icon name="fire" className="size-2.5" />
          {streak}
        </span>
      )}
      {hasStreak && '·'} {rank}
    </span>
  );
}
