import { useState } from 'react';
import { type TextKey, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { IconTile } from '../../ui/IconTile.tsx';
import { AnalyticsPanel, SectionCard, SectionNote } from './AnalyticsPanel.tsx';
import { Bar, BarList } from './BarList.tsx';
import { CHART_COLOURS } from './chartColours.ts';
import { DataTable } from './DataTable.tsx';
import { formatWhole } from '../../data/formatWhole.ts';
import { formatShare, startFormat, streamDuration, useTitleOf } from './formats.ts';
import { LineChart } from './LineChart.tsx';
import type { AnalyticsOverview } from './loadAnalytics.ts';
import { MetricTab } from './MetricTab.tsx';
import {
  earningGames,
  metricChart,
  type MetricId,
  overviewHighlights,
  overviewMetrics,
  playedGames,
  rangePhrase,
} from './overviewFigures.ts';
import { SupporterRow } from './SupporterRow.tsx';

interface PartProps {
  overview: AnalyticsOverview;
}

/** All sections of the overview. */
export function OverviewReport({ overview }: PartProps) {
  const t = useTranslator();
  return (
    <>
      <Metrics overview={overview} />
      <Highlights overview={overview} />
      <div className="grid gap-4 @3xl:grid-cols-2">
        <Supporters overview={overview} />
        <Games overview={overview} />
      </div>
      <Streams overview={overview} />
      <Played overview={overview} />
      <p className="max-w-3xl px-1 text-[11px] leading-relaxed text-gray-400">
        {t('analytics.overview.footer')}
      </p>
    </>
  );
}

function Metrics({ overview }: PartProps) {
  const t = useTranslator();
  const [selected, select] = useState<MetricId>('diamonds');
  const metrics = overviewMetrics(t, overview);
  const metric = metrics.find(({ id }) => id === selected) ?? metrics[0];
  if (!metric) return null;
  const { points, subtitle, suffix, empty } = metricChart(t, overview, metric.id);
  return (
    <AnalyticsPanel className="overflow-hidden">
      <div
        role="tablist"
        className="grid grid-cols-2 border-b border-white/8 @3xl:grid-cols-4 @3xl:divide-x @3xl:divide-white/8"
      >
        {metrics.map((one) => (
          <MetricTab key={one.id} metric={one} isSelected={one === metric} onSelect={() => select(one.id)} />
        ))}
      </div>
      <div className="p-5 pb-3">
        <header className="mb-3 flex flex-wrap items-baseline justify-between gap-x-4">
          <h2 className="font-display text-[15px] font-bold text-white">{t(metric.label)}</h2>
          <p className="text-[11px] text-gray-400">{subtitle}</p>
        </header>
        <LineChart
          key={metric.id}
          data={points}
          series={metric.series}
          height={230}
          label={t(metric.label)}
          suffix={suffix}
          emptyHint={t(empty)}
        />
      </div>
    </AnalyticsPanel>
  );
}

const HIGHLIGHT_COLUMNS = ['', '', '@3xl:grid-cols-2', '@3xl:grid-cols-3', '@3xl:grid-cols-4'];

function Highlights({ overview }: PartProps) {
  const t = useTranslator();
  const highlights = overviewHighlights(t, overview, useTitleOf());
  return (
    <div className={`grid grid-cols-2 gap-4 empty:hidden ${HIGHLIGHT_COLUMNS[highlights.length]}`}>
      {highlights.map(({ icon, label, value, note, isName }) => (
        <AnalyticsPanel key={label} className="flex items-start gap-3 p-4 only:col-span-full">
          <IconTile icon={icon} />
          <div className="min-w-0">
            <h3 className="text-[11px] text-gray-400">{t(label)}</h3>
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

function Supporters({ overview: { senders } }: PartProps) {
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
              place={index + 1}
              most={senders[0]?.coins ?? 0}
            />
          ))}
        </ul>
      )}
    </SectionCard>
  );
}

const GAMES_SHOWN = 8;

function Games({ overview }: PartProps) {
  const t = useTranslator();
  const titleOf = useTitleOf();
  const games = earningGames(t, overview).slice(0, GAMES_SHOWN);
  return (
    <SectionCard
      title={t('analytics.common.whichGameEarns')}
      subtitle={t('analytics.overview.charts.earnsSubtitle', { range: rangePhrase(t, overview.range) })}
    >
      {games.length === 0 ? (
        <SectionNote>{t('analytics.overview.charts.emptyGifts')}</SectionNote>
      ) : (
        <BarList
          series="diamonds"
          data={games.map(({ gameId, coins, share }) => ({
            key: gameId,
            label: titleOf(gameId),
            value: coins,
            note: share,
          }))}
        />
      )}
    </SectionCard>
  );
}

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

const GameName = ({ children }: { children: string }) => (
  <span translate="no" className="block truncate font-semibold text-gray-100">
    {children}
  </span>
);

const STREAMS_SHOWN = 8;

function Streams({ overview: { streams } }: PartProps) {
  const t = useTranslator();
  const titleOf = useTitleOf();
  const start = startFormat();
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
          rows={streams.slice(0, STREAMS_SHOWN).map((stream) => ({
            key: stream.id,
            cells: [
              <GameName key="game">{titleOf(stream.gameId)}</GameName>,
              start.format(stream.startedAt),
              streamDuration(t, stream.minutes),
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
function useColumns(names: readonly Column[], figures: readonly Column[]) {
  const t = useTranslator();
  const labelOf = (column: Column) => t(`analytics.overview.table.${column}` satisfies TextKey);
  return [
    ...names.map((column) => ({ label: labelOf(column) })),
    ...figures.map((column) => ({ label: labelOf(column), isFigure: true })),
  ];
}

const PLAYED_SHOWN = 6;

function Played({ overview }: PartProps) {
  const t = useTranslator();
  const titleOf = useTitleOf();
  const [showsAll, showAll] = useState(false);
  const columns = useColumns(['game'], ['rounds', 'wins', 'winRate', 'best']);
  const games = playedGames(overview);
  const most = games[0]?.plays ?? 1;
  return (
    <SectionCard
      title={t('analytics.overview.charts.playedTitle')}
      subtitle={t('analytics.overview.charts.playedSubtitle')}
      action={
        games.length > PLAYED_SHOWN && (
          <Button size="sm" variant="ghost" aria-expanded={showsAll} onClick={() => showAll(!showsAll)}>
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
          rows={(showsAll ? games : games.slice(0, PLAYED_SHOWN)).map(
            ({ gameId, plays, wins, bestScore }) => ({
              key: gameId,
              cells: [
                <span key="game" className="flex max-w-80 flex-col gap-1.5">
                  <GameName>{titleOf(gameId)}</GameName>
                  <Bar share={plays / most} series="plays" />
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
