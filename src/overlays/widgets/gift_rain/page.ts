import { giftRain } from '../../../shared/widgets/giftRain.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import {
  createRateLimit,
  coinsOf,
  combo,
  find,
  giftName,
  isDark,
  isStreak,
  on,
  preview,
  readSettings,
  sfx,
  streakKeyOf,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { namePops } from './namePop.ts';
import { scene } from './scene.ts';
import type { Icon } from './shower.ts';
import { stickers } from './stickers.ts';

const HEART = 'art/hearts/pink.png';
/** Between two batches of likes that rain, ms */
const LIKE_GAP_MS = 400;
/** A gift of this worth is twice as large as one of a single diamond. */
const DEAREST = 30_000;

const config = readSettings(giftRain);
const stickerOf = stickers();
const pops = namePops();
const gifts = combo();
let clearing: number | undefined;

/** By the worth of a single gift, so that cheap ones stay readable beside the dearest */
const sizeFor = (coins: number): number =>
  config.size * (1 + Math.min(1, Math.log(coins) / Math.log(DEAREST)));

const land = ({ x, y, r, size }: Icon<HTMLCanvasElement>, impact: number): void => {
  if (!preview) {
    clearTimeout(clearing);
    clearing = window.setTimeout(rain.clear, config.keep * 1000);
  }
  if (impact > 260) {
    // The larger, the lower
    const rate = 1.12 - 0.42 * (size / config.size - 1) + (Math.random() - 0.5) * 0.12;
    sfx('bubble_pop', {
      vol: 0.16 + 0.14 * Math.min(1, impact / 1800),
      rate: Math.max(0.6, rate),
      gap: 150,
    });
  }
  if (impact > 900 && size > 1.25 * config.size) rain.splash(x, y + 0.85 * r, 0.9 * size);
};

const rain = scene(find<HTMLCanvasElement>('.wk-particles'), {
  most: config.max,
  accent: config.color,
  land,
  scaled: (k) => find('.place').style.setProperty('--k', k.toFixed(4)),
});

const pour = async (address: string, size: number, count: number): Promise<void> => {
  const sticker = await stickerOf(address);
  rain.drop(Array.from({ length: count }, () => ({ sticker, size })));
};

/** Streaks whose viewer has been named */
const named = new Set<string>();
const name = (gift: GiftEvent, coins: number): void => {
  if (config.big === 0 || coins < config.big || named.has(streakKeyOf(gift))) return;
  if (isStreak(gift)) named.add(streakKeyOf(gift));
  pops.add({
    who: gift.sender,
    nick: gift.nickname,
    avatar: gift.profilePicture,
    gift: giftName(gift),
    picture: gift.image,
    coins,
  });
};

on('gift', (gift) => {
  const fresh = gifts.delta(gift);
  // One whose worth never arrived still falls.
  const coins = Math.max(1, coinsOf(gift));
  if (fresh > 0 && coins >= config.min) {
    void pour(gift.image, sizeFor(coins), Math.min(config.per, fresh));
    name(gift, coins);
  }
  if (gift.repeatEnd) named.delete(streakKeyOf(gift));
});

if (config.likes) {
  const mayRain = createRateLimit(LIKE_GAP_MS);
  void stickerOf(HEART);
  on('like', ({ count }) => {
    if (mayRain())
      void pour(HEART, 0.55 * config.size, Math.max(1, Math.min(3, Math.ceil((count || 1) / 6))));
  });
}

/** A heap that lies there, a few that still fall, and a name: what the widget will cover */
const showDemo = async (): Promise<void> => {
  const [rose, lion, doughnut] = await Promise.all(
    ['rose', 'lion', 'doughnut'].map((gift) => stickerOf(`art/gifts/${gift}.png`)),
  );
  if (!rose || !lion || !doughnut) return;
  const small = { sticker: rose, size: config.size };
  const large = { sticker: lion, size: 1.55 * config.size };
  const middle = { sticker: doughnut, size: 1.2 * config.size };
  const { w, h } = rain.size();
  const columns = Math.max(4, Math.round(w / (0.9 * config.size)));
  const heap = Array.from({ length: Math.min(config.max, Math.round(1.8 * columns)) }, (_, i) => {
    const drop = i % 7 === 3 ? large : i % 11 === 6 ? middle : small;
    return {
      ...drop,
      x: drop.size / 2 + Math.random() * Math.max(1, w - drop.size),
      y: h - drop.size * (0.5 + 4.5 * Math.random()),
    };
  });
  rain.fill(heap);
  const most = rain.count() + 6;
  let turn = 0;
  repeatUnlessPaused(700, () => {
    rain.trim(most - 1);
    rain.drop([turn++ % 5 === 2 ? large : small]);
  });
};

find('.wk-chip').classList.toggle('dark', isDark(config.color));
useAudio(config.sound && config.vol > 0 ? ['bubble_pop', 'alert_pop'] : []);
if (preview) {
  pops.hold({
    who: 'mia.plays',
    nick: '',
    avatar: '',
    gift: 'Lion',
    picture: 'art/gifts/lion.png',
    coins: 29_999,
  });
  void showDemo();
}
