import { openSitePage } from '../../data/account/webService.ts';
import { formatCompact } from '../../data/formatCompact.ts';
import type { IconName } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { IconTile } from '../../ui/IconTile.tsx';
import { HomeCard } from './HomeCard.tsx';
import { useAllStreamersStats, type LivePulse } from './homeStats.ts';

/** The statistics that the card may show. Numbers below `minimum` are left out: they say little. */
const STREAM_STATS = [
  { field: 'streamers', minimum: 5, icon: 'signal', text: 'home.live.streamers' },
  { field: 'gifters', minimum: 5, icon: 'gift', text: 'home.live.gifters' },
  { field: 'hoursWatched', minimum: 10, icon: 'clock', text: 'home.live.hours' },
] as const satisfies { field: keyof LivePulse; minimum: number; icon: IconName; text: string }[];

/** The card with figures about the recent streams of all streamers. */
export function LivePulseCard() {
  const t = useTranslator();
  const allStreamersStats = useAllStreamersStats();
  const visibleStats = STREAM_STATS.filter(
    ({ field, minimum }) => allStreamersStats && allStreamersStats[field] >= minimum,
  );
  if (allStreamersStats !== undefined && visibleStats.length === 0) return null;
  return (
    <HomeCard
      icon="globe"
      title={t('home.live.title')}
      note={allStreamersStats ? t('home.live.window', { hours: allStreamersStats.windowHours }) : undefined}
      isLoading={!allStreamersStats}
      openButtonText={t('home.live.cta')}
      onOpen={() => openSitePage('streams')}
    >
      <ul className="flex flex-1 flex-col justify-around gap-3 @lg:flex-row @lg:*:flex-1">
        {visibleStats.map(({ field, icon, text }) => (
          <li key={field} className="flex items-center gap-3">
            <IconTile icon={icon} />
            <span className="font-display text-xl font-bold text-white tabular-nums">
              {allStreamersStats && formatCompact(allStreamersStats[field])}
            </span>
            <span className="min-w-0 text-xs text-gray-400">{t(text)}</span>
          </li>
        ))}
      </ul>
    </HomeCard>
  );
}
