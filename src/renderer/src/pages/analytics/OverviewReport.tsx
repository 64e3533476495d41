/*
 * Lays out the analytics overview from a single AnalyticsOverview object, which OverviewReport
 * hands unchanged to its sections. The sections derive their rows while rendering, mostly through
 * the functions of overviewMetrics.ts, and pass them to shared parts such as LineChart, BarList
 * and DataTable. They share no state: the selected metric belongs to Metrics, and the choice to
 * show all games belongs to MostPlayedGames. Sections with a list or table show a note instead
 * when it is empty.
 */
import { useState } from 'react';
import { type TextKey, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { IconTile } from '../../ui/IconTile.tsx';
import { AnalyticsPanel, SectionCard, SectionNote } from './AnalyticsPanel.tsx';
import { Bar, BarList } from './BarList.tsx';
import { CHART_COLOURS } from './chartColours.ts';
import { DataTable } from './DataTable.tsx';
import { formatWhole } from '../../data/formatWhole.ts';
import { formatShare, createStreamStartFormat, streamDuration, useGetGameTitle } from './formats.ts';
import { LineChart } from './LineChart.tsx';
import type { AnalyticsOverview } from './loadAnalytics.ts';
import { MetricTab } from './MetricTab.tsx';
import {
  getGamesByEarnings,
  getMetricChart,
  type MetricId,
  overviewHighlights,
  getOverviewMetrics,
  getGamesByPlays,
  getRangeTitleInSentence,
} from './overviewMetrics.ts';
import { SupporterRow } from './SupporterRow.tsx';

interface SectionProps {
  overview: AnalyticsOverview;
}

/** All sections of the overview. */
export function OverviewReport({ overview }: SectionProps) {
  const t = useTranslator();
  return (
    <>
      <Metrics overview={overview} />
      <Highlights overview={overview} />
      <div className="grid gap-4 @3xl:grid-cols-2">
        <Supporters overview={overview} />
        <TopEarningGames overview={overview} />
      </div>
      <RecentStreams overview={overview} />
      <MostPlayedGames overview={overview} />
      <p className="max-w-3xl px-1 text-[11px] leading-relaxed text-gray-400">
        {t('analytics.overview.footer')}
      </p>
    </>
  );
}

/**
 * Shows the metrics as tabs and the chart of the selected one below. The same `metric` object
 * supplies the chart's title and colour, so both follow the selection.
 */
function Metrics({ overview }: SectionProps) {
  const t = useTranslator();
  // Only the id is kept, because the metric objects are requested again on each render. The
  // selection therefore survives new overview data, while the numbers come from the current props.
  const [selectedId, setSelectedId] = useState<MetricId>('diamonds');
  const metrics = getOverviewMetrics(t, overview);
  // If no metric has the selected id, the first one is shown and its tab is marked. The comparison
  // `tabMetric === metric` below works because both come from this array.
  const metric = metrics.find(({ id }) => id === selectedId) ?? metrics[0];
  // This return has to stay below the hooks, since React needs them to run in the same order on
  // each render.
  if (!metric) return null;
  // This uses `metric.id` rather than `selectedId`, so that the chart still matches the marked tab
  // after the fallback to the first metric. The id is also the key of LineChart: another metric
  // mounts a new chart, and nothing held for the previous one carries over.
  const { points, subtitle, suffixKey, emptyHintKey } = getMetricChart(t, overview, metric.id);
  return (
    <AnalyticsPanel className="overflow-hidden">
      <div
        role="tablist"
        className="grid grid-cols-2 border-b border-white/8 @3xl:grid-cols-4 @3xl:divide-x @3xl:divide-white/8"
      >
        {metrics.map((tabMetric) => (
          <MetricTab
            key={tabMetric.id}
            metric={tabMetric}
            isSelected={tabMetric === metric}
            onSelect={() => setSelectedId(tabMetric.id)}
          />
        ))}
      </div>
      <div className="p-5 pb-3">
        <header className="mb-3 flex flex-wrap items-baseline justify-between gap-x-4">
          <h2 className="font-display text-[15px] font-bold text-white">{t(metric.labelKey)}</h2>
          <p className="text-[11px] text-gray-400">{subtitle}</p>
        </header>
        <LineChart
          key={metric.id}
          data={points}
          series={metric.series}
          height={230}
          label={t(metric.labelKey)}
          suffix={suffixKey}
          emptyHint={t(emptyHintKey)}
        />
      </div>
    </AnalyticsPanel>
  );
}

const HIGHLIGHT_COLUMNS = ['', '', '@3xl:grid-cols-2', '@3xl:grid-cols-3', '@3xl:grid-cols-4'];

function Highlights({ overview }: SectionProps) {
  const t = useTranslator();
  // useGetGameTitle is a hook, although it is called inside an argument list, so this line must
  // run on each render.
  const highlights = overviewHighlights(t, overview, useGetGameTitle());
  // Without highlights the grid has no children, and `empty:hidden` removes it from the layout. A
  // single highlight spans the full row through `only:col-span-full`.
  return (
    <div className={`grid grid-cols-2 gap-4 empty:hidden ${HIGHLIGHT_COLUMNS[highlights.length]}`}>
      {highlights.map(({ icon, labelKey, value, note, isName }) => (
        <AnalyticsPanel key={labelKey} className="flex items-start gap-3 p-4 only:col-span-full">
          <IconTile icon={icon} />
          <div className="min-w-0">
            <h3 className="text-[11px] text-gray-400">{t(labelKey)}</h3>
            <p translate={isName && 'no'} className="text-sm wrap-anywhere leading-snug font-bold text-white">
              {value}
            </p>
            <p className="text-[11px] text-gray-400">{note}</p>
          </div>
        </AnalyticsPanel>
      ))}
    </div>
  );
}

/**
 * Keeps the order of `senders`: the position gives the rank, and the first entry's coins are the
 * full length for the bars. The list must therefore arrive with the largest giver first. With 200
 * and 50 coins, the bars get the shares 1 and 0.25.
 */
function Supporters({ overview: { senders } }: SectionProps) {
  const t = useTranslator();
  return (
    <SectionCard
      title={t('analytics.common.topSupporters')}
      subtitle={t('analytics.overview.charts.supportersSubtitle')}
    >
      {senders.length === 0 ? (
        <SectionNote>{t('analytics.overview.charts.emptyGifters')}</SectionNote>
      ) : (
        <ul className="flex flex-col gap-4">
          {senders.map((supporter, index) => (
            <SupporterRow
              key={supporter.sender}
              supporter={supporter}
              rank={index + 1}
              maxCoins={senders[0]?.coins ?? 0}
            />
          ))}
        </ul>
      )}
    </SectionCard>
  );
}

const MAX_GAMES = 8;

function TopEarningGames({ overview }: SectionProps) {
  const t = useTranslator();
  const getGameTitle = useGetGameTitle();
  // The list is cut after getGamesByEarnings has worked on the whole overview, so the limit has no
  // influence on the `shareText` of the games that remain.
  const games = getGamesByEarnings(t, overview).slice(0, MAX_GAMES);
  return (
    <SectionCard
      title={t('analytics.common.whichGameEarns')}
      subtitle={t('analytics.overview.charts.earnsSubtitle', {
        range: getRangeTitleInSentence(t, overview.range),
      })}
    >
      {games.length === 0 ? (
        <SectionNote>{t('analytics.overview.charts.emptyGifts')}</SectionNote>
      ) : (
        <BarList
          series="diamonds"
          data={games.map(({ gameId, coins, shareText }) => ({
            key: gameId,
            label: getGameTitle(gameId),
            value: coins,
            note: shareText,
          }))}
        />
      )}
    </SectionCard>
  );
}

/**
 * The names are also the last part of the text keys below 'analytics.overview.table.', so a new
 * column needs a text with the same name.
 */
type Column =
  | 'game'
  | 'started'
  | 'length'
  | 'peak'
  | 'gifts'
  | 'diamonds'
  | 'rounds'
  | 'wins'
  | 'winRate'
  | 'best';

/**
 * `translate="no"` keeps the browser's translation away from the title. `block` is needed for
 * `truncate`, which has no effect on an inline element.
 */
const GameName = ({ children }: { children: string }) => (
  <span translate="no" className="block truncate font-semibold text-gray-100">
    {children}
  </span>
);

const MAX_STREAMS = 8;

/**
 * Shows the first streams in the order in which they arrive; nothing is sorted here.
 */
function RecentStreams({ overview: { streams } }: SectionProps) {
  const t = useTranslator();
  const getGameTitle = useGetGameTitle();
  // One format is created per render and used for all rows.
  const dateFormat = createStreamStartFormat();
  // The order must match that of `cells` below, because labels and cells are matched by position
  // only: two text columns, then four with numbers.
  const columns = useColumns(['game', 'started'], ['length', 'peak', 'gifts', 'diamonds']);
  return (
    <SectionCard
      title={t('analytics.common.recentStreams')}
      subtitle={t('analytics.overview.charts.streamsSubtitle')}
    >
      {streams.length === 0 ? (
        <SectionNote>{t('analytics.overview.charts.emptyRecorded')}</SectionNote>
      ) : (
        <DataTable
          columns={columns}
          rows={streams.slice(0, MAX_STREAMS).map((stream) => ({
            key: stream.id,
            cells: [
              <GameName key="game">{getGameTitle(stream.gameId)}</GameName>,
              dateFormat.format(stream.startedAt),
              streamDuration(t, stream.durationMinutes),
              formatWhole(stream.peakViewers),
              formatWhole(stream.gifts),
              <span key="coins" className="inline-flex items-center gap-2 font-bold text-white">
                <span className="size-1.5 rounded-full" style={{ background: CHART_COLOURS.diamonds }} />
                {formatWhole(stream.coins)}
              </span>,
            ],
          }))}
        />
      )}
    </SectionCard>
  );
}

/** Returns the table's columns: first those with text, then those with numbers. */
function useColumns(textColumns: readonly Column[], numberColumns: readonly Column[]) {
  const t = useTranslator();
  // `satisfies` makes the type check fail if a column has no text, while the key keeps its exact
  // type.
  const getLabel = (column: Column) => t(`analytics.overview.table.${column}` satisfies TextKey);
  return [
    ...textColumns.map((column) => ({ label: getLabel(column) })),
    ...numberColumns.map((column) => ({ label: getLabel(column), isNumber: true })),
  ];
}

const MAX_PLAYED_GAMES = 6;

/**
 * Shows up to six games at first, and all of them after a click. The button is left out while it
 * would change nothing: six games have none, seven have one that mentions the count 7.
 */
function MostPlayedGames({ overview }: SectionProps) {
  const t = useTranslator();
  const getGameTitle = useGetGameTitle();
  const [showsAll, setShowsAll] = useState(false);
  // As in RecentStreams, the order must match that of `cells`: the game, then rounds, wins, win
  // rate and best score.
  const columns = useColumns(['game'], ['rounds', 'wins', 'winRate', 'best']);
  const games = getGamesByPlays(overview);
  // The first game sets the full length of the bars, which relies on getGamesByPlays putting the
  // most played game first. It is read from the uncut list, so the bars keep their lengths when
  // the list expands: 40 and 10 plays give 1 and 0.25. The 1 applies only to an empty list, for
  // which no bars are drawn.
  const maxPlays = games[0]?.plays ?? 1;
  return (
    <SectionCard
      title={t('analytics.overview.charts.playedTitle')}
      subtitle={t('analytics.overview.charts.playedSubtitle')}
      action={
        games.length > MAX_PLAYED_GAMES && (
          <Button size="sm" variant="ghost" aria-expanded={showsAll} onClick={() => setShowsAll(!showsAll)}>
            {showsAll
              ? t('analytics.overview.showLess')
              : t('analytics.overview.showAll', { count: games.length })}
          </Button>
        )
      }
    >
      {games.length === 0 ? (
        <SectionNote>{t('analytics.overview.charts.emptyPlayed')}</SectionNote>
      ) : (
        <DataTable
          columns={columns}
          rows={(showsAll ? games : games.slice(0, MAX_PLAYED_GAMES)).map(
            ({ gameId, plays, wins, bestScore }) => ({
              key: gameId,
              cells: [
                <span key="game" className="flex max-w-80 flex-col gap-1.5">
                  <GameName>{getGameTitle(gameId)}</GameName>
                  <Bar share={plays / maxPlays} series="plays" />
                </span>,
                formatWhole(plays),
                formatWhole(wins),
                formatShare(t, wins / plays),
                bestScore > 0 ? formatWhole(bestScore) : '—',
              ],
            }),
          )}
        />
      )}
    </SectionCard>
  );
}
