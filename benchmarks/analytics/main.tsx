import { createRoot, type Root } from 'react-dom/client';
import { flushSync } from 'react-dom';
import { addDays, localDay } from '../../src/shared/days.ts';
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
  summary: { coins: 900_000, gifts: 40_000, gifters: 900, lastAt: now },
  senders: Array.from({ length: 8 }, (_, index) => ({
    sender: `viewer${index}`,
    coins: 9000 - index * 900,
    gifts: 90,
    lastAt: now,
  })),
  games: GAMES.map(({ id }, index) => ({ gameId: id, coins: coins(index), gifts: 9 })),
  days: Array.from({ length: DAYS }, (_, index) => ({
    day: addDays(localDay(now), index - DAYS + 1),
    coins: coins(index),
    gifts: 9,
  })),
  streams: Array.from({ length: STREAMS }, (_, index) => ({
    id: String(index),
    startedAt: now - index * 200_000_000,
    minutes: 90,
    gameId: GAMES[index % GAMES.length]?.id ?? null,
    coins: coins(index),
    gifts: 90,
    peakViewers: 90,
  })),
  stats: GAMES.map(({ id }, index) => ({ gameId: id, plays: 90 - index, wins: 9, bestScore: 90 })),
  viewers: [],
};

await loadStartupTexts('en');
/** As in the launcher, which knows the store's games all the time. */
const Launcher = () => void useGameTitles();
createRoot(document.createElement('div')).render(<Launcher />);
const place = document.getElementById('root')!;

const draw = (root: Root) =>
  flushSync(() =>
    root.render(
      <I18nProvider>
        <div className="@container flex flex-col gap-4 p-6">
          <OverviewReport overview={overview} />
        </div>
      </I18nProvider>,
    ),
  );

const painted = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));

/** Until it is drawn, in ms; the page is empty before. */
async function time(draw: () => void): Promise<number> {
  await painted();
  const began = performance.now();
  draw();
  // Its place is known, and with it all that the first frame paints.
  place.getBoundingClientRect();
  await painted();
  return performance.now() - began;
}

Object.assign(window, {
  /** The overview, and the bare browser with the same elements, in turns: other work on the machine meets both. */
  async timeOverview() {
    const ours: number[] = [];
    const bare: number[] = [];
    for (let round = 0; round < ROUNDS; round++) {
      const root = createRoot(place);
      ours.push(await time(() => draw(root)));
      const markup = place.innerHTML;
      root.unmount();
      bare.push(await time(() => void (place.innerHTML = markup)));
      place.replaceChildren();
    }
    return { ours, bare };
  },
  /** Leaves the overview, or its elements alone, under the pointer. */
  show(isBare: boolean) {
    place.replaceChildren();
    const root = createRoot(place);
    draw(root);
    if (!isBare) return;
    const markup = place.innerHTML;
    root.unmount();
    place.innerHTML = markup;
  },
  /** The length of each frame, in ms. */
  async frames(count: number) {
    const lengths: number[] = [];
    let last = await new Promise<number>(requestAnimationFrame);
    while (lengths.length < count) {
      const next = await new Promise<number>(requestAnimationFrame);
      lengths.push(next - last);
      last = next;
    }
    return lengths;
  },
});
