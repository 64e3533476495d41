import { useState, type ReactNode } from 'react';
import { openCommunityGame, usePlaygroundState } from '../../app/gameActions.ts';
import { goToPage, selectStoreTab } from '../../app/navigation.ts';
import { usePopularGames, type CommunityGame } from '../../data/games/communityGames.ts';
import { formatCompact } from '../../data/formatCompact.ts';
import { useStoreGames } from '../../data/games/gameList.ts';
import { openSitePage } from '../../data/account/webService.ts';
import { Icon, type IconName } from '../../icons/Icon.tsx';
import { formatDate, useTranslator } from '../../i18n/index.ts';
import { IconTile } from '../../ui/IconTile.tsx';
import { useLastStream, useLivePulse, type LastStream, type LivePulse } from './homeFigures.ts';
import { HomeCard } from './HomeSection.tsx';

/** What has something to show, in the order in which it came: a late one joins at the end and moves none. */
function useArrivals(ready: Record<string, ReactNode>): string[] {
  const [order, setOrder] = useState<readonly string[]>([]);
  const late = Object.keys(ready).filter((name) => Boolean(ready[name]) && !order.includes(name));
  if (late.length > 0) setOrder([...order, ...late]);
  return order.filter((name) => Boolean(ready[name]));
}

/** Cards that are there only when they have something to tell. */
export function HomeCards() {
  const stream = useLastStream();
  const pulse = useLivePulse();
  const { games } = usePopularGames();
  const hasPlayground = usePlaygroundState() !== null;
  const cards: Record<string, ReactNode> = {
    stream: stream && <LastStreamCard stream={stream} />,
    pulse: pulse && hasFigures(pulse) && <LivePulseCard pulse={pulse} />,
    community: hasPlayground && games && games.length > 0 && <CommunityCard games={games} />,
  };
  const arrived = useArrivals(cards);
  if (arrived.length === 0) return null;
  return (
    <div className="grid grid-cols-1 gap-4 @2xl:grid-cols-2 @4xl:grid-cols-3">
      {arrived.map((name) => (
        // The last one takes what is left of the row.
        <div
          key={name}
          className="grid @2xl:@max-4xl:last:odd:col-span-2 @4xl:last:nth-[3n+1]:col-span-3 @4xl:last:nth-[3n+2]:col-span-2"
        >
          {cards[name]}
        </div>
      ))}
    </div>
  );
}

function LastStreamCard({ stream }: { stream: LastStream }) {
  const t = useTranslator();
  const game = useStoreGames().find(({ id }) => id === stream.gameId);
  const played = game && t('home.lastStream.played', { title: game.title });
  const note = [
    formatDate(stream.startedAt, t.locale),
    ...(stream.minutes > 0 ? [t('home.lastStream.minutes', { count: stream.minutes })] : []),
  ].join(' · ');
  const figures = [
    [stream.coins, t('home.lastStream.diamonds')],
    [stream.peakViewers, t('home.lastStream.peak')],
    [stream.gifts, t('home.lastStream.gifts')],
  ] as const;
  return (
    <HomeCard icon="chart" title={t('home.lastStream.title')} note={note}>
      {game?.image ? (
        <div className="relative aspect-[16/6] overflow-hidden rounded-xl">
          <img src={game.image} alt="" draggable={false} className="size-full object-cover" />
          <span className="absolute inset-0 bg-linear-to-t from-black/80 to-transparent" />
          <span className="absolute inset-x-3 bottom-2 text-xs font-semibold text-white">{played}</span>
        </div>
      ) : (
        played && <p className="text-xs text-gray-200">{played}</p>
      )}
      <dl className="grid grid-cols-3 gap-2">
        {figures.map(([figure, label]) => (
          <div key={label} className="flex flex-col-reverse justify-end">
            <dt className="text-[11px] leading-tight text-gray-400">{label}</dt>
            <dd className="font-display text-xl font-bold text-white tabular-nums">
              {formatCompact(figure)}
            </dd>
          </div>
        ))}
      </dl>
    </HomeCard>
  );
}

/** Too small a figure says nothing. */
const PULSE_FIGURES = [
  { of: 'streamers', from: 5, icon: 'signal', text: 'home.live.streamers' },
  { of: 'gifters', from: 5, icon: 'gift', text: 'home.live.gifters' },
  { of: 'hoursWatched', from: 10, icon: 'clock', text: 'home.live.hours' },
] as const satisfies { of: keyof LivePulse; from: number; icon: IconName; text: string }[];

const hasFigures = (pulse: LivePulse) => PULSE_FIGURES.some(({ of, from }) => pulse[of] >= from);

function LivePulseCard({ pulse }: { pulse: LivePulse }) {
  const t = useTranslator();
  return (
    <HomeCard
      icon="globe"
      title={t('home.live.title')}
      note={t('home.live.window', { hours: pulse.windowHours })}
      cta={t('home.live.cta')}
      onOpen={() => openSitePage('streams')}
    >
      <ul className="flex flex-col gap-3">
        {PULSE_FIGURES.filter(({ of, from }) => pulse[of] >= from).map(({ of, icon, text }) => (
          <li key={of} className="flex items-center gap-3">
            <IconTile icon={icon} />
            <span className="font-display text-xl font-bold text-white tabular-nums">
              {formatCompact(pulse[of])}
            </span>
            <span className="min-w-0 text-xs text-gray-400">{t(text)}</span>
          </li>
        ))}
      </ul>
    </HomeCard>
  );
}

const COMMUNITY_SHOWN = 3;

function CommunityCard({ games }: { games: readonly CommunityGame[] }) {
  const t = useTranslator();
  const open = () => {
    selectStoreTab('community');
    goToPage('home');
  };
  return (
    <HomeCard
      icon="cube"
      title={t('store.rows.community.title')}
      note={t('home.community.gamesLabel')}
      cta={t('home.community.cta')}
      onOpen={open}
    >
      <div className="grid grid-cols-[repeat(auto-fit,minmax(min(100%,210px),1fr))] gap-x-4 gap-y-1">
        {games.slice(0, COMMUNITY_SHOWN).map(({ id, title, author, thumb }) => (
          <button
            key={id}
            type="button"
            aria-label={t('store.community.open', { title })}
            onClick={() => openCommunityGame(id)}
            className="focus-ring -mx-1.5 flex items-center gap-3 rounded-lg p-1.5 text-left transition-colors hover:bg-white/6"
          >
            <span className="flex aspect-video w-20 shrink-0 items-center justify-center overflow-hidden rounded-md bg-zl-inset">
              {thumb ? (
                <img src={thumb} alt="" draggable={false} className="size-full object-cover" />
              ) : (
                <Icon name="cube" className="size-5 text-gray-500" />
              )}
            </span>
            <span className="min-w-0">
              <span className="block text-[13px] leading-tight font-semibold text-white">{title}</span>
              <span className="block text-[11px] text-gray-400">{t('store.community.by', { author })}</span>
            </span>
          </button>
        ))}
      </div>
    </HomeCard>
  );
}
