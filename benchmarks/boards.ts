import { openBrowser } from '../tests/browser.ts';
import { openOverlays } from '../tests/overlays/openOverlays.ts';
import { frameCost } from './measure/frameCost.ts';

const LIKERS = 100_000;
const FRAMES = 600;

interface Bench {
  heard: Record<string, (event: unknown) => void>;
  like(who: number, count: number): void;
  runFrame(): void;
  likes: Map<string, number>;
}

/** Everybody has liked once. From here on display frames run by hand. */
const begin = (likers: number): void => {
  const bench = window as unknown as Bench;
  let steps: FrameRequestCallback[] = [];
  window.requestAnimationFrame = (step) => steps.push(step);
  bench.runFrame = () => {
    const now = steps;
    steps = [];
    for (const step of now) step(performance.now());
  };
  bench.like = (who, count) =>
    bench.heard.onTiktokLike?.({ sender: `viewer${who}`, count, totalLikeCount: 0 });
  bench.likes = new Map();
  for (let who = 0; who < likers; who++) {
    bench.like(who, 1 + (who % 50));
    bench.likes.set(`viewer${who}`, 1 + (who % 50));
  }
  bench.runFrame();
};

/** A hundred likes a second are less than two a frame: one from somewhere in the room, one from among the best. */
const drawBoard = (frames: number): void => {
  const { like, runFrame, likes } = window as unknown as Bench;
  for (let frame = 0; frame < frames; frame++) {
    like((frame * 7919) % likes.size, 15);
    like(49 + 50 * (frame % 12), 15);
    runFrame();
  }
};

const sortEverybody = (frames: number): void => {
  const { likes } = window as unknown as Bench;
  for (let frame = 0; frame < frames; frame++) [...likes].sort((a, b) => b[1] - a[1]).slice(0, 5);
};

const overlays = await openOverlays('like_leaderboard');
try {
  const { page } = await overlays.open('like_leaderboard', { width: 420, height: 420 });
  await page.evaluate(begin, LIKERS);
  const board = await frameCost(page, drawBoard, FRAMES);
  const sorting = await frameCost(page, sortEverybody, 20);
  console.log(
    `boards: ${LIKERS.toLocaleString('en')} likers and 100 likes/s: ${board.toFixed(2)} ms of script a frame; sorting them all ${sorting.toFixed(1)} ms`,
  );
  if (!(board < 2)) process.exitCode = 1;
} finally {
  await (await openBrowser()).close();
}
