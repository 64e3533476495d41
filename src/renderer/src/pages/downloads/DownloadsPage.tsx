import { useMemo } from 'react';
import { useValueFrozenUntilIdle } from '../../app/useValueFrozenDuringInteraction.ts';
import { useStoreGames } from '../../data/games/gameList.ts';
import { useLocalGames } from '../../data/games/localGames.ts';
import type { StoreGame } from '../../data/games/storeGame.ts';
import { useTranslator } from '../../i18n/index.ts';
import { EmptyState } from '../../ui/EmptyState.tsx';
import { DownloadRow } from './DownloadRow.tsx';

/** Lists the games that are being downloaded, the installed ones, and those that can be downloaded. */
export function DownloadsPage() {
  const t = useTranslator();
  const games = useStoreGames();
  const installedIds = useLocalGames((localGames) => localGames.installed);
  // Joined into one string: it stays the same, and causes no new rendering, until a download starts or ends.
  const downloadIds = useLocalGames((localGames) => [...localGames.downloads.keys()].join());
  const sections = useMemo(() => {
    const activeIds = downloadIds ? downloadIds.split(',') : [];
    const otherGames = games.filter(({ id }) => !activeIds.includes(id));
    return {
      hasNoDownloads: activeIds.length === 0,
      active: activeIds
        .map((id) => games.find((game) => game.id === id))
        .filter((game) => game !== undefined),
      installed: otherGames.filter(({ id }) => installedIds.has(id)),
      available: otherGames.filter(({ id }) => !installedIds.has(id)),
    };
  }, [games, installedIds, downloadIds]);
  // When a download starts or ends, the game's row stays where it is at first, because the streamer may be
  // about to click. It moves to its new section when the streamer no longer uses the page.
  const stableSections = useValueFrozenUntilIdle(sections);
  return (
    <div className="@container flex flex-col gap-8">
      {stableSections.hasNoDownloads ? (
        <EmptyState
          icon="download"
          // While the streamer points at the page, its rows don't move. If a download starts then, show only
          // its name here. Its section appears later.
          title={t(sections.hasNoDownloads ? 'downloads.emptyTitle' : 'downloads.active')}
          subtitle={
            sections.hasNoDownloads
              ? t('downloads.emptyBody')
              : sections.active.map(({ title }) => title).join(', ')
          }
          className="rounded-2xl border border-white/8 bg-zl-panel py-8!"
        />
      ) : (
        <Section title={t('downloads.active')} games={stableSections.active} isSingleColumn />
      )}
      {stableSections.installed.length > 0 && (
        <Section title={t('downloads.installedHeading')} games={stableSections.installed} />
      )}
      {stableSections.available.length > 0 && (
        <Section title={t('downloads.available')} games={stableSections.available} />
      )}
    </div>
  );
}

const Section = ({
  title,
  games,
  isSingleColumn = false,
}: {
  title: string;
  games: readonly StoreGame[];
  isSingleColumn?: boolean;
}) => (
  <section>
    <h2 className="mb-3 font-display text-lg font-bold text-white">{title}</h2>
    <ul className={isSingleColumn ? 'flex flex-col gap-2' : 'grid gap-2 @3xl:grid-cols-2'}>
      {games.map((game) => (
        <DownloadRow key={game.id} game={game} />
      ))}
    </ul>
  </section>
);
