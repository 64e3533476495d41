import { createRoot, type Root } from 'react-dom/client';
import { flushSync } from 'react-dom';
import { addDays, toLocalDay } from '../../src/shared/days.ts';
import { GAMES } from '../../src/shared/games/games.ts';
import { useGameTitles } from '../../src/renderer/src/data/games/gameTitles.ts';
import { I18nProvider, loadStartupTexts } from '../../src/renderer/src/i18n/index.ts';
import {
  type AnalyticsOverview,
  analyticsRanges,
} from '../../src/renderer/src/pages/analytics/loadAnalytics.ts';
import { OverviewReport } from '../../src/renderer/src/pages/analytics/OverviewReport.tsx';
import '../../src/renderer/src/styles/app.css';

const DAYS = 365;
const STREAMS = 120;
const ROUNDS = 25;

const now = Date.now();
const coins = (index: number) => (index * 7919) % 9001;
const overview: AnalyticsOverview = {
  range: analyticsRanges[3],
  since: null,
  until: now,
  summary: { coins: 900_000, gifts: 40_000, gifters: 900, lastGiftAt: now },
  senders: Array.from({ length: 8 }, (_, index) => ({
    sender: `viewer${index}`,
    coins: 9000 - index * 900,
    gifts: 90,
    lastGiftAt: now,
  })),
  games: GAMES.map(({ id }, index) => ({ gameId: id, coins: coins(index), gifts: 9 })),
  days: Array.from({ length: DAYS }, (_, index) => ({
    day: addDays(toLocalDay(now), index - DAYS + 1),
    coins: coins(index),
    gifts: 9,
  })),
  streams: Array.from({ length: STREAMS }, (_, index) => ({
    id: String(index),
    startedAt: now - index * 200_000_000,
    durationMinutes: 90,
    gameId: GAMES[index % GAMES.length]?.id ?? null,
    coins: coins(index),
    gifts: 90,
    peakViewers: 90,
  })),
  gameStats: GAMES.map(({ id }, index) => ({ gameId: id, plays: 90 - index, wins: 9, bestScore: 90 })),
  viewerBuckets: [],
};

await loadStartupTexts('en');
/** Load the games' titles first: in the launcher, they are always loaded. */
const Launcher = () => void useGameTitles();
createRoot(document.createElement('div')).render(<Launcher />);
const container = document.getElementById('root')!;

const drawReport = (root: Root) =>
  flushSync(() =>
    root.render(
      <I18nProvider>
        <div className="@container flex flex-col gap-4 p-6">
          <OverviewReport overview={overview} />
        </div>
      </I18nProvider>,
    ),
  );

const waitForFrame = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));

/** How long it takes to draw something on the empty page, in ms. */
async function measureTime(draw: () => void): Promise<number> {
  await waitForFrame();
  const startedAt = performance.now();
  draw();
  // Force the layout now, so that it is part of the measured time.
  container.getBoundingClientRect();
  await waitForFrame();
  return performance.now() - startedAt;
}

Object.assign(window, {
  /** Measures the page and the baseline in turns, so that other programs slow down both alike. */
  async measureOverview() {
    const measured: number[] = [];
    const baseline: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      const root = createRoot(container);
      measured.push(await measureTime(() => drawReport(root)));
      const markup = container.innerHTML;
      root.unmount();
      baseline.push(await measureTime(() => void (container.innerHTML = markup)));
      container.replaceChildren();
    }
    return { measured, baseline };
  },
  /** Shows the page, or only its HTML, for `measureFrames`. */
  showPage(isBaseline: boolean) {
    container.replaceChildren();
    const root = createRoot(container);
    drawReport(root);
    if (!isBaseline) return;
    const markup = container.innerHTML;
    root.unmount();
    container.innerHTML = markup;
  },
  /** Returns the duration of each frame, in ms. */
  async measureFrames(count: number) {
    const durations: number[] = [];
    let lastAt = await new Promise<number>(requestAnimationFrame);
    while (durations.length < count) {
      const nowAt = await new Promise<number>(requestAnimationFrame);
      durations.push(nowAt - lastAt);
      lastAt = nowAt;
    }
    return durations;
  },
});
