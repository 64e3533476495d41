// Measures how long the scripts of the like leaderboard need for each frame, with 20,000 viewers on it. The
// baseline is sorting all these viewers in each frame.
import { openBrowser } from '../tests/browser.ts';
import { openWidgetBrowser } from '../tests/overlays/openWidgetBrowser.ts';
import { measureFrameTime, measureThreadTime } from './measure/measureThreadTime.ts';
import { reportResult } from './measure/reportResult.ts';

/** With more viewers, it would take minutes until this benchmark reports a leaderboard that is too slow. */
const VIEWERS = 20_000;
const SECONDS = 10;

interface BenchmarkWindow {
  listeners: Record<string, (event: unknown) => void>;
  likes: Map<string, number>;
}

/**
 * Lets every viewer like once, and then sends 100 likes a second. Half of them come from the leading viewers.
 */
const startLikes = (viewerCount: number): void => {
  const benchmark = window as unknown as BenchmarkWindow;
  const like = (viewer: number, count: number) =>
    benchmark.listeners.onTiktokLike?.({ sender: `viewer${viewer}`, count, totalLikeCount: 0 });
  benchmark.likes = new Map();
  for (let viewer = 0; viewer < viewerCount; viewer++) {
    like(viewer, 1 + (viewer % 50));
    benchmark.likes.set(`viewer${viewer}`, 1 + (viewer % 50));
  }
  let step = 0;
  setInterval(() => {
    step += 1;
    like(step % 2 === 0 ? (step * 7919) % viewerCount : 49 + 50 * (step % 12), 15);
  }, 10);
};

const sortAllViewers = (frames: number): void => {
  const { likes } = window as unknown as BenchmarkWindow;
  for (let frame = 0; frame < frames; frame++) [...likes].sort((a, b) => b[1] - a[1]).slice(0, 5);
};

const widgetBrowser = await openWidgetBrowser('like_leaderboard');
try {
  const { page, advanceTime } = await widgetBrowser.open('like_leaderboard', { width: 420, height: 420 });
  await page.evaluate(startLikes, VIEWERS);
  await advanceTime(1000);
  const boardMs = (await measureThreadTime(page, () => advanceTime(SECONDS * 1000))) / (SECONDS * 60);
  const sortMs = await measureFrameTime(page, sortAllViewers, 20);
  reportResult(
    `boards: with ${VIEWERS.toLocaleString('en')} viewers and 100 likes a second, the scripts of each frame take`,
    { value: boardMs, limit: 1, baseline: { 'sorting all viewers': sortMs } },
  );
} finally {
  await (await openBrowser()).close();
}
