import { openBrowser } from '../tests/browser.ts';
import { openOverlays } from '../tests/overlays/openOverlays.ts';
import { frameCost, threadTime } from './measure/frameCost.ts';

const LIKERS = 100_000;
const SECONDS = 10;

interface Bench {
  heard: Record<string, (event: unknown) => void>;
  likes: Map<string, number>;
}

/** Everybody has liked once; then a hundred likes a second, every other from among the best. */
const begin = (likers: number): void => {
  const bench = window as unknown as Bench;
  const like = (who: number, count: number) =>
    bench.heard.onTiktokLike?.({ sender: `viewer${who}`, count, totalLikeCount: 0 });
  bench.likes = new Map();
  for (let who = 0; who < likers; who++) {
    like(who, 1 + (who % 50));
    bench.likes.set(`viewer${who}`, 1 + (who % 50));
  }
  let at = 0;
  setInterval(() => {
    at += 1;
    like(at % 2 === 0 ? (at * 7919) % likers : 49 + 50 * (at % 12), 15);
  }, 10);
};

const sortEverybody = (frames: number): void => {
  const { likes } = window as unknown as Bench;
  for (let frame = 0; frame < frames; frame++) [...likes].sort((a, b) => b[1] - a[1]).slice(0, 5);
};

const overlays = await openOverlays('like_leaderboard');
try {
  const { page, pass } = await overlays.open('like_leaderboard', { width: 420, height: 420 });
  await page.evaluate(begin, LIKERS);
  await pass(1000);
  const board = (await threadTime(page, () => pass(SECONDS * 1000))) / (SECONDS * 60);
  const sorting = await frameCost(page, sortEverybody, 20);
  console.log(
    `boards: ${LIKERS.toLocaleString('en')} likers and 100 likes/s: ${board.toFixed(2)} ms of script a frame; sorting them all ${sorting.toFixed(1)} ms`,
  );
  if (!(board < 2)) process.exitCode = 1;
} finally {
  await (await openBrowser()).close();
}
