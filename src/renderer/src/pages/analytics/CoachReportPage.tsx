import { type ReactNode, useEffect, useState } from 'react';
import { useGameTitles } from '../../data/games/gameTitles.ts';
import { Icon } from '../../icons/Icon.tsx';
import { type TextKey, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { EmptyState } from '../../ui/EmptyState.tsx';
import { IconTile } from '../../ui/IconTile.tsx';
import { AnalyticsPanel, SectionCard, SectionNote } from './AnalyticsPanel.tsx';
import {
  formatCoachNumber,
  type CoachReport,
  coachTipText,
  fetchCoachReport,
  type CoachReportResult,
  type HeadlineField,
  formatUtcHourInLocalTime,
  formatStreamStart,
  formatComparedToAverage,
} from './coachReport.ts';

const ACCENT = '#2ee6c8';

/** The coach tab: a report on the last stream, and a tip for the next one. */
export function CoachReportPage() {
  const t = useTranslator();
  /** Setting a new object loads the report again. */
  const [request, setRequest] = useState({});
  const [response, setResponse] = useState<{ request: object; result: CoachReportResult } | null>(null);
  useEffect(() => {
    let isLatest = true;
    void fetchCoachReport().then((result) => isLatest && setResponse({ request, result }));
    return () => void (isLatest = false);
  }, [request]);
  const isLoading = response?.request !== request;
  return (
    <div className="@container flex flex-col gap-4">
      <header className="flex flex-wrap items-center gap-4">
        <img src="puddle/puddle-wave.webp" alt="" draggable={false} className="size-16 object-contain" />
        <div className="min-w-0 flex-[1_1_14rem]">
          <h2 className="flex flex-wrap items-center gap-2 font-display text-xl leading-tight font-bold text-white">
            {t('coach.title')}
            <span
              className="rounded-md px-1.5 py-0.5 font-sans text-[10px] leading-none"
              style={{ background: `${ACCENT}24`, color: ACCENT }}
            >
              {t('coach.ai')}
            </span>
          </h2>
          <p className="mt-0.5 text-xs text-gray-400">{t('coach.subtitle')}</p>
        </div>
        <Button icon="refresh" aria-disabled={isLoading} onClick={() => isLoading || setRequest({})}>
          {t('coach.refresh')}
        </Button>
      </header>
      {isLoading ? <LoadingPlaceholders /> : <ReportResult result={response.result} />}
    </div>
  );
}

const LoadingPlaceholders = () => (
  <div aria-busy className="flex animate-pulse flex-col gap-4">
    {['h-36', 'h-24', 'h-56'].map((height) => (
      <div key={height} className={`rounded-2xl bg-white/4 ${height}`} />
    ))}
  </div>
);

function ReportResult({ result }: { result: CoachReportResult }) {
  const t = useTranslator();
  if (result.status === 'ok') return <ReportSections report={result.report} />;
  const hasFailed = result.status === 'error';
  return (
    <AnalyticsPanel>
      <EmptyState
        icon={hasFailed ? 'warning' : 'chart'}
        accent={ACCENT}
        title={t(hasFailed ? 'coach.errorTitle' : 'coach.emptyTitle')}
        subtitle={t(hasFailed ? 'coach.errorBody' : 'coach.emptyBody')}
      />
    </AnalyticsPanel>
  );
}

interface SectionProps {
  report: CoachReport;
}

const ReportSections = ({ report }: SectionProps) => (
  <>
    <LastStream report={report} />
    <CoachTip report={report} />
    <div className="grid gap-4 @3xl:grid-cols-3">
      <div className="grid @3xl:col-span-2">
        <BestMoments report={report} />
      </div>
      <div className="flex flex-col gap-4">
        <ViewerDrop report={report} />
        <UsualComparison report={report} />
      </div>
    </div>
    <div className="grid gap-4 @3xl:grid-cols-2">
      <BestHours report={report} />
      <GameComparison report={report} />
    </div>
  </>
);

const HEADLINE_TILES: readonly (readonly [HeadlineField, TextKey])[] = [
  ['coins', 'coach.headline.coins'],
  ['peakViewers', 'coach.headline.peak'],
  ['avgViewers', 'coach.headline.avg'],
  ['gifters', 'coach.headline.gifters'],
  ['newGifters', 'coach.headline.newGifters'],
  ['chatMsgs', 'coach.headline.chat'],
];

/**
 * Returns a function for the title of a game. If the store no longer has the game, the title is made from its
 * id.
 */
function useGetCoachGameTitle() {
  const t = useTranslator();
  const titles = useGameTitles();
  return (gameId: string) =>
    gameId ? (titles.get(gameId) ?? gameId.replaceAll('-', ' ')) : t('coach.noGame');
}

function LastStream({ report: { stream, headline } }: SectionProps) {
  const t = useTranslator();
  const getGameTitle = useGetCoachGameTitle();
  return (
    <AnalyticsPanel className="p-5">
      <header className="mb-4 flex flex-wrap items-baseline justify-between gap-x-4">
        <h3 className="min-w-0 font-display text-[15px] font-bold wrap-anywhere text-white">
          {t('coach.streamLine', {
            game: getGameTitle(stream.game),
            minutes: formatCoachNumber(t, stream.minutes),
          })}
        </h3>
        {stream.startedAt !== null && (
          <p className="text-[11px] text-gray-400">{formatStreamStart(t, stream.startedAt)}</p>
        )}
      </header>
      <dl className="grid grid-cols-2 gap-4 @lg:grid-cols-3 @4xl:grid-cols-6">
        {HEADLINE_TILES.map(([figure, label]) => (
          <div key={figure} className="flex flex-col-reverse justify-end">
            <dd className="font-display text-2xl leading-8 font-bold text-white tabular-nums">
              {formatCoachNumber(t, headline[figure])}
            </dd>
            <dt className="text-[11px] text-gray-400">{t(label)}</dt>
          </div>
        ))}
      </dl>
    </AnalyticsPanel>
  );
}

function CoachTip({ report: { tip } }: SectionProps) {
  const t = useTranslator();
  const text = coachTipText(t, tip);
  if (!text) return null;
  return (
    <AnalyticsPanel className="flex items-center gap-4 p-5" style={{ borderColor: `${ACCENT}40` }}>
      <img src="puddle/puddle-idle.webp" alt="" draggable={false} className="size-14 object-contain" />
      <div className="min-w-0">
        <h3 className="text-[11px] font-bold" style={{ color: ACCENT }}>
          {t('coach.tipLabel')}
        </h3>
        <p className="mt-1 max-w-2xl text-sm leading-relaxed text-gray-100">{text}</p>
      </div>
    </AnalyticsPanel>
  );
}

function BestMoments({ report: { moments } }: SectionProps) {
  const t = useTranslator();
  return (
    <SectionCard title={t('coach.moments.title')} subtitle={t('coach.moments.subtitle')}>
      {moments.length === 0 ? (
        <SectionNote>{t('coach.moments.none')}</SectionNote>
      ) : (
        <ol className="flex flex-col gap-3">
          {moments.map(({ minute, coins, note }, index) => (
            <li key={minute} className="flex items-center gap-3 text-xs text-gray-200">
              <span className="w-4 text-right font-bold text-gray-400">{index + 1}</span>
              <IconTile icon="gift" accent="#ffc45e" size="sm" />
              <span className="min-w-0">
                {t('coach.moments.line', {
                  minute: formatCoachNumber(t, minute),
                  coins: formatCoachNumber(t, coins),
                })}
                {note && ` · ${t(`coach.notes.${note}`)}`}
              </span>
            </li>
          ))}
        </ol>
      )}
    </SectionCard>
  );
}

const Paragraph = ({ children }: { children: ReactNode }) => (
  <p className="text-xs leading-relaxed text-gray-200">{children}</p>
);

function ViewerDrop({ report: { drop } }: SectionProps) {
  const t = useTranslator();
  return (
    <SectionCard title={t('coach.drop.title')}>
      <Paragraph>
        {drop
          ? t('coach.drop.line', {
              minute: formatCoachNumber(t, drop.minute),
              count: formatCoachNumber(t, -drop.viewersDelta5m),
            })
          : t('coach.drop.none')}
      </Paragraph>
    </SectionCard>
  );
}

interface NamedValue {
  name: string;
  value: string | null;
}

const NamedValueList = ({ rows, icon }: { rows: readonly NamedValue[]; icon?: ReactNode }) => (
  <dl className="flex flex-col gap-2.5 text-xs">
    {rows.map(
      ({ name, value }) =>
        value && (
          <div key={name} className="flex items-center gap-2.5">
            {icon}
            <dt className="min-w-0 flex-1 text-gray-200">{name}</dt>
            <dd className="font-bold text-white tabular-nums">{value}</dd>
          </div>
        ),
    )}
  </dl>
);

function UsualComparison({ report: { vsUsual } }: SectionProps) {
  const t = useTranslator();
  return (
    <SectionCard title={t('coach.usual.title')} subtitle={t('coach.usual.subtitle')}>
      {vsUsual ? (
        <NamedValueList
          rows={[
            { name: t('coach.usual.coins'), value: formatComparedToAverage(t, vsUsual.coinsPerHour) },
            { name: t('coach.usual.viewers'), value: formatComparedToAverage(t, vsUsual.avgViewers) },
          ]}
        />
      ) : (
        <Paragraph>{t('coach.usual.notEnough')}</Paragraph>
      )}
    </SectionCard>
  );
}

function BestHours({ report: { slots } }: SectionProps) {
  const t = useTranslator();
  return (
    <SectionCard title={t('coach.slots.title')} subtitle={t('coach.slots.subtitle')}>
      {slots.length === 0 ? (
        <SectionNote>{t('coach.slots.none')}</SectionNote>
      ) : (
        <NamedValueList
          icon={<Icon name="clock" className="size-4 shrink-0 text-gray-400" />}
          rows={slots.map((slot) => ({
            name: t('coach.slots.line', formatUtcHourInLocalTime(t, slot)),
            value: t('coach.slots.score', { score: formatCoachNumber(t, slot.score, 1) }),
          }))}
        />
      )}
    </SectionCard>
  );
}

function GameComparison({ report: { games } }: SectionProps) {
  const t = useTranslator();
  const getGameTitle = useGetCoachGameTitle();
  return (
    <SectionCard title={t('coach.games.title')} subtitle={t('coach.games.subtitle')}>
      {games.length === 0 ? (
        <SectionNote>{t('coach.games.none')}</SectionNote>
      ) : (
        <NamedValueList
          rows={games.map(({ gameId, lift }) => ({
            name: getGameTitle(gameId),
            value: t('coach.games.lift', { lift: formatCoachNumber(t, lift, 2) }),
          }))}
        />
      )}
    </SectionCard>
  );
}
