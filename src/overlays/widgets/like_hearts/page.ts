import { likeHearts } from '../../../shared/widgets/likeHearts.ts';
import {
  createRateLimit,
  combo,
  compact,
  counter,
  find,
  isDark,
  persistState,
  loadImage,
  on,
  onLayout,
  pickWeighted,
  preview,
  replay,
  createRoomLikeTotal,
  readSettings,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import type { Point } from './flight.ts';
import { fountain } from './fountain.ts';
import { heartBucket, heartsFor, likeTotal, limitsOf } from './ration.ts';

/** How often each comes, and its size beside the others */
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
const limits = limitsOf(density);
const place = find('.place');
const pill = find('.pill');
const mascot = find<HTMLImageElement>('.heart');
const sky = fountain(find<HTMLCanvasElement>('.wk-particles'), {
  size: config.size,
  origin,
  most: limits.inTheAir,
  accent: config.color,
});
const take = heartBucket(limits, performance.now());
const mayBurst = createRateLimit(BURST_GAP_MS);
const mayBump = createRateLimit(BUMP_GAP_MS);
const showTotal = counter(find('.count'), { duration: 420, format: compact });
const gifts = combo();
let total = 0;

const loaded = Promise.all(
  HEARTS.map(async ({ name, ...heart }) => ({
    ...heart,
    picture: await loadImage(`art/hearts/${name}.png`),
  })),
).then((hearts) => hearts.flatMap(({ picture, ...heart }) => (picture ? [{ ...heart, picture }] : [])));

type Hearts = Awaited<typeof loaded>;
const pick = (hearts: Hearts): Hearts[number] | undefined =>
  hearts[
    pickWeighted(
      hearts.map(({ weight }) => weight),
      Math.random,
    )
  ];

/** The counter's own heart, as if viewers tapped it, or the chosen place */
const source = (): Point => {
  const { left, top, width, height } = mascot.getBoundingClientRect();
  if (width > 0) return { x: left + width / 2, y: top + 0.35 * height };
  const { w, h, heart } = sky.sky();
  const margin = 0.6 * heart;
  if (origin === 'center') return { x: w / 2, y: h / 2 };
  const x = {
    bottom: w / 2,
    'bottom-left': Math.max(margin, 0.2 * w),
    'bottom-right': Math.min(w - margin, 0.8 * w),
  }[origin];
  return { x, y: h - margin };
};

const bump = (isBig: boolean): void => {
  if (!config.count || !mayBump(isBig ? 0 : undefined)) return;
  pill.classList.remove('bump', 'big');
  replay(pill, isBig ? 'big' : 'bump');
};

const pour = async (likes: number, canBurst = true): Promise<void> => {
  const hearts = await loaded;
  const from = source();
  const count = take(heartsFor(likes, density), performance.now());
  for (let i = 0; i < count; i++) {
    const heart = pick(hearts);
    if (heart) sky.heart(heart, { from }, 0.075 * i + 0.04 * Math.random());
  }
  const isBurst = canBurst && hearts.length > 0 && likes >= config.burst && mayBurst();
  if (isBurst) sky.burst(() => pick(hearts), from, limits.fan);
  bump(isBurst);
};

const countLikes = (likes: number, roomTotal: number): void => {
  total = likeTotal(total, likes, likesOf(roomTotal));
  if (config.count) showTotal(total);
};

persistState({
  skipsOldEvents: true,
  save: () => total,
  restore(counted) {
    total = counted;
    showTotal(total, true);
  },
});
const likesOf = createRoomLikeTotal();

on('like', ({ count, totalLikeCount }) => {
  const likes = Math.max(1, Number(count) || 1);
  countLikes(likes, totalLikeCount);
  void pour(likes);
});

if (config.gifts) {
  on('gift', async (gift) => {
    const count = take(Math.min(gifts.delta(gift), limits.gift), performance.now());
    if (count === 0) return;
    const picture = await loadImage(gift.image);
    const hearts = await loaded;
    const from = source();
    for (let i = 0; i < count; i++) {
      const heart = pick(hearts);
      if (picture) sky.heart({ picture, scale: 1.15 }, { from }, 0.09 * i);
      else if (heart) sky.heart(heart, { from, scale: 1.1 }, 0.09 * i);
    }
    bump(false);
  });
}

if (config.count) {
  find('.label').textContent = config.label;
  pill.classList.toggle('dark', isDark(config.color));
  place.dataset.at = origin;
  const fit = (): void => {
    const size = Math.max(11, Math.min(80, 0.4 * sky.sky().heart));
    place.style.fontSize = `${size.toFixed(1)}px`;
    // Its number grows for hours, and its label may be of any length.
    const room = 0.88 * window.innerWidth;
    const wide = place.offsetWidth;
    if (wide > room) place.style.fontSize = `${((size * room) / wide).toFixed(1)}px`;
  };
  onLayout(fit);
  new ResizeObserver(fit).observe(pill);
}

if (preview) {
  /** A gentle stream that shows where hearts go, as from a room that has liked before */
  const demo = (): void => {
    const likes = 1 + Math.floor(4 * Math.random());
    countLikes(likes, Math.max(1284, total) + 7 * likes);
    void pour(likes, false);
  };
  void loaded.then(() => {
    demo();
    repeatUnlessPaused(480, demo);
  });
}
