import { likeHearts } from '../../../shared/widgets/likeHearts.ts';
import {
  createRateLimit,
  combo,
  compact,
  counter,
  find,
  isDark,
  registerRestorableState,
  loadImage,
  on,
  runNowAndOnResize,
  pickWeighted,
  preview,
  replay,
  createLikeTotalAcrossStreams,
  readSettings,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import type { Point } from './flight.ts';
import { createHeartFountain } from './fountain.ts';
import { createHeartsPerSecondLimit, getHeartCount, getNewLikeTotal, getHeartLimits } from './heartLimits.ts';

/**
 * The pictures of the hearts. `weight` is how often a picture comes, and `scale` its size compared with the
 * others.
 */
const HEARTS = [
  { name: 'red', weight: 3, scale: 1 },
  { name: 'pink', weight: 3, scale: 1 },
  { name: 'coral', weight: 2, scale: 1 },
  { name: 'purple', weight: 2, scale: 1 },
  { name: 'kawaii', weight: 1.2, scale: 1.1 },
  { name: 'winged', weight: 0.9, scale: 1.2 },
] as const;
const BURST_GAP_MS = 900;
const BUMP_GAP_MS = 140;

const config = readSettings(likeHearts);
const { density, origin } = config;
const heartLimits = getHeartLimits(density);
const place = find('.place');
const pill = find('.pill');
const counterHeart = find<HTMLImageElement>('.heart');
const fountain = createHeartFountain(find<HTMLCanvasElement>('.wk-particles'), {
  size: config.size,
  origin,
  maxHearts: heartLimits.maxFlying,
  accent: config.color,
});
const limitHearts = createHeartsPerSecondLimit(heartLimits, performance.now());
const canBurstNow = createRateLimit(BURST_GAP_MS);
const canBump = createRateLimit(BUMP_GAP_MS);
const showTotal = counter(find('.count'), { duration: 420, format: compact });
const giftCounter = combo();
let total = 0;

const loadedHearts = Promise.all(
  HEARTS.map(async ({ name, ...heart }) => ({
    ...heart,
    picture: await loadImage(`art/hearts/${name}.png`),
  })),
).then((hearts) => hearts.flatMap(({ picture, ...heart }) => (picture ? [{ ...heart, picture }] : [])));

type LoadedHearts = Awaited<typeof loadedHearts>;
const pickHeart = (hearts: LoadedHearts): LoadedHearts[number] | undefined =>
  hearts[
    pickWeighted(
      hearts.map(({ weight }) => weight),
      Math.random,
    )
  ];

/**
 * Returns where hearts start: at the heart of the counter, or, without a counter, at the streamer's chosen
 * place.
 */
const getStart = (): Point => {
  const { left, top, width, height } = counterHeart.getBoundingClientRect();
  if (width > 0) return { x: left + width / 2, y: top + 0.35 * height };
  const { w, h, heartSize } = fountain.getArea();
  const margin = 0.6 * heartSize;
  if (origin === 'center') return { x: w / 2, y: h / 2 };
  const x = {
    bottom: w / 2,
    'bottom-left': Math.max(margin, 0.2 * w),
    'bottom-right': Math.min(w - margin, 0.8 * w),
  }[origin];
  return { x, y: h - margin };
};

const bumpCounter = (isBig: boolean): void => {
  if (!config.count || !canBump(isBig ? 0 : undefined)) return;
  pill.classList.remove('bump', 'big');
  replay(pill, isBig ? 'big' : 'bump');
};

const showHeartsForLikes = async (likes: number, canBurst = true): Promise<void> => {
  const hearts = await loadedHearts;
  const start = getStart();
  const count = limitHearts(getHeartCount(likes, density), performance.now());
  for (let i = 0; i < count; i++) {
    const heart = pickHeart(hearts);
    if (heart) fountain.addHeart(heart, { start }, 0.075 * i + 0.04 * Math.random());
  }
  const isBurst = canBurst && hearts.length > 0 && likes >= config.burst && canBurstNow();
  if (isBurst) fountain.burst(() => pickHeart(hearts), start, heartLimits.burstSize);
  bumpCounter(isBurst);
};

const countLikes = (likes: number, roomTotal: number): void => {
  total = getNewLikeTotal(total, likes, getRoomTotal(roomTotal));
  if (config.count) showTotal(total);
};

registerRestorableState({
  skipsOldEvents: true,
  save: () => total,
  restore(savedTotal) {
    total = savedTotal;
    showTotal(total, true);
  },
});
const getRoomTotal = createLikeTotalAcrossStreams();

on('like', ({ count, totalLikeCount }) => {
  const likes = Math.max(1, Number(count) || 1);
  countLikes(likes, totalLikeCount);
  void showHeartsForLikes(likes);
});

if (config.gifts) {
  on('gift', async (gift) => {
    const count = limitHearts(Math.min(giftCounter.delta(gift), heartLimits.maxPerGift), performance.now());
    if (count === 0) return;
    const picture = await loadImage(gift.image);
    const hearts = await loadedHearts;
    const start = getStart();
    for (let i = 0; i < count; i++) {
      const heart = pickHeart(hearts);
      if (picture) fountain.addHeart({ picture, scale: 1.15 }, { start }, 0.09 * i);
      else if (heart) fountain.addHeart(heart, { start, scale: 1.1 }, 0.09 * i);
    }
    bumpCounter(false);
  });
}

if (config.count) {
  find('.label').textContent = config.label;
  pill.classList.toggle('dark', isDark(config.color));
  place.dataset.at = origin;
  const fitCounter = (): void => {
    const size = Math.max(11, Math.min(80, 0.4 * fountain.getArea().heartSize));
    place.style.fontSize = `${size.toFixed(1)}px`;
    // Make the counter smaller if it is too wide: its number grows, and its label may have any length.
    const maxWidth = 0.88 * window.innerWidth;
    const width = place.offsetWidth;
    if (width > maxWidth) place.style.fontSize = `${((size * maxWidth) / width).toFixed(1)}px`;
  };
  runNowAndOnResize(fitCounter);
  new ResizeObserver(fitCounter).observe(pill);
}

if (preview) {
  /** Shows a few hearts from time to time, and a total as in a room that already has likes. */
  const showDemo = (): void => {
    const likes = 1 + Math.floor(4 * Math.random());
    countLikes(likes, Math.max(1284, total) + 7 * likes);
    void showHeartsForLikes(likes, false);
  };
  void loadedHearts.then(() => {
    showDemo();
    repeatUnlessPaused(480, showDemo);
  });
}
