import { openBrowser } from '../tests/browser.ts';
import { openOverlays, type WidgetPage } from '../tests/overlays/openOverlays.ts';

const LIKERS = 100_000;
const FRAMES = 300;

/** Likes from everybody, then the script of each display frame while a hundred a second go on. */
const likeCosts = ([likers, frames]: readonly [number, number]): { board: number; sorting: number } => {
  const { heard } = window as unknown as { heard: Record<string, (event: unknown) => void> };
  const like = (who: number, count: number) => {
    heard.onTiktokLike?.({ sender: `viewer${who}`, count, totalLikeCount: 0 });
  };
  const everybody = new Map<string, number>();
  for (let who = 0; who < likers; who++) {
    like(who, 1 + (who % 50));
    everybody.set(`viewer${who}`, 1 + (who % 50));
  }
  const median = (costs: number[]): number => costs.sort((a, b) => a - b)[costs.length >> 1] ?? Infinity;
  const board: number[] = [];
  const sorting: number[] = [];
  for (let frame = 0; frame < frames; frame++) {
    const began = performance.now();
    // 100 a second are less than two a frame.
    like((frame * 7919) % likers, 15);
    like(frame % 12, 15);
    (window as unknown as { runFrame: () => void }).runFrame();
    board.push(performance.now() - began);
    if (frame % 30 > 0) continue;
    const sorted = performance.now();
    [...everybody].sort((a, b) => b[1] - a[1]).slice(0, 5);
    sorting.push(performance.now() - sorted);
  }
  return { board: median(board), sorting: median(sorting) };
};

/** Runs what the page would do in a display frame, by hand. */
const takeFrames = (): void => {
  let steps: FrameRequestCallback[] = [];
  window.requestAnimationFrame = (step) => steps.push(step);
  const runFrame = (): void => {
    const now = steps;
    steps = [];
    for (const step of now) step(performance.now());
  };
  Object.assign(window, { runFrame });
};

const overlays = await openOverlays('like_leaderboard');
try {
  const { page }: WidgetPage = await overlays.open('like_leaderboard', { width: 420, height: 420 });
  await page.clock.resume();
  await page.evaluate(takeFrames);
  const { board, sorting } = await page.evaluate(likeCosts, [LIKERS, FRAMES] as const);
  console.log(
    `boards: ${LIKERS.toLocaleString('en')} likers and 100 likes/s: ${board.toFixed(2)} ms of script a frame; sorting them all ${sorting.toFixed(1)} ms`,
  );
  if (board > 2) process.exitCode = 1;
} finally {
  await (await openBrowser()).close();
}
