import { giftRain } from '../../../shared/widgets/giftRain.ts';
import type { GiftEvent } from '../../../shared/records/live.ts';
import {
  createRateLimit,
  coinsOf,
  combo,
  find,
  giftName,
  isDark,
  isGiftInStreak,
  on,
  preview,
  readSettings,
  sfx,
  getStreakKey,
  useAudio,
  repeatUnlessPaused,
} from '../../kit/kit.ts';
import { createSenderBanner } from './senderBanner.ts';
import { createRainScene } from './rainScene.ts';
import type { RainIcon } from './fallingIcons.ts';
import { createStickerLoader } from './stickers.ts';

const HEART = 'art/hearts/pink.png';
/** The shortest time between two likes that rain hearts, in ms. */
const LIKE_GAP_MS = 400;
/** From this worth on, in diamonds, icons have the full size: twice that of a gift for one diamond. */
const FULL_SIZE_COINS = 30_000;

const config = readSettings(giftRain);
const getSticker = createStickerLoader();
const senderBanner = createSenderBanner();
const giftCounter = combo();
let clearTimer: number | undefined;

/**
 * Returns an icon's size. It grows slowly with the gift's worth, so that cheap gifts stay readable beside
 * expensive ones.
 */
const sizeFor = (coins: number): number =>
  config.size * (1 + Math.min(1, Math.log(coins) / Math.log(FULL_SIZE_COINS)));

/** Called when an icon has landed. Plays a sound, and clears the heap when no icon has landed for a while. */
const handleLanding = ({ x, y, r, size }: RainIcon<HTMLCanvasElement>, impact: number): void => {
  if (!preview) {
    clearTimeout(clearTimer);
    clearTimer = window.setTimeout(rainScene.clear, config.keep * 1000);
  }
  if (impact > 260) {
    // Larger icons sound lower.
    const rate = 1.12 - 0.42 * (size / config.size - 1) + (Math.random() - 0.5) * 0.12;
    sfx('bubble_pop', {
      vol: 0.16 + 0.14 * Math.min(1, impact / 1800),
      rate: Math.max(0.6, rate),
      gap: 150,
    });
  }
  if (impact > 900 && size > 1.25 * config.size) rainScene.splash(x, y + 0.85 * r, 0.9 * size);
};

const rainScene = createRainScene(find<HTMLCanvasElement>('.wk-particles'), {
  maxIcons: config.max,
  accent: config.color,
  onLand: handleLanding,
  onScaleChange: (scale) => find('.place').style.setProperty('--k', scale.toFixed(4)),
});

const dropIcons = async (pictureUrl: string, size: number, count: number): Promise<void> => {
  const sticker = await getSticker(pictureUrl);
  rainScene.drop(Array.from({ length: count }, () => ({ sticker, size })));
};

/** Streaks whose sender has already been named. */
const namedStreaks = new Set<string>();
const nameSender = (gift: GiftEvent, coins: number): void => {
  if (config.big === 0 || coins < config.big || namedStreaks.has(getStreakKey(gift))) return;
  if (isGiftInStreak(gift)) namedStreaks.add(getStreakKey(gift));
  senderBanner.add({
    who: gift.sender,
    nick: gift.nickname,
    avatar: gift.profilePicture,
    gift: giftName(gift),
    picture: gift.image,
    coins,
  });
};

on('gift', (gift) => {
  const newGifts = giftCounter.delta(gift);
  // Some gifts arrive without a price. They still rain.
  const coins = Math.max(1, coinsOf(gift));
  if (newGifts > 0 && coins >= config.min) {
    void dropIcons(gift.image, sizeFor(coins), Math.min(config.per, newGifts));
    nameSender(gift, coins);
  }
  if (gift.repeatEnd) namedStreaks.delete(getStreakKey(gift));
});

if (config.likes) {
  const canRain = createRateLimit(LIKE_GAP_MS);
  void getSticker(HEART);
  on('like', ({ count }) => {
    if (canRain())
      void dropIcons(HEART, 0.55 * config.size, Math.max(1, Math.min(3, Math.ceil((count || 1) / 6))));
  });
}

/** Shows what the widget will cover: a heap of icons, a few that fall, and the banner. */
const showDemo = async (): Promise<void> => {
  const [rose, lion, doughnut] = await Promise.all(
    ['rose', 'lion', 'doughnut'].map((gift) => getSticker(`art/gifts/${gift}.png`)),
  );
  if (!rose || !lion || !doughnut) return;
  const small = { sticker: rose, size: config.size };
  const large = { sticker: lion, size: 1.55 * config.size };
  const middle = { sticker: doughnut, size: 1.2 * config.size };
  const { w, h } = rainScene.size();
  const columns = Math.max(4, Math.round(w / (0.9 * config.size)));
  const heap = Array.from({ length: Math.min(config.max, Math.round(1.8 * columns)) }, (_, i) => {
    const icon = i % 7 === 3 ? large : i % 11 === 6 ? middle : small;
    return {
      ...icon,
      x: icon.size / 2 + Math.random() * Math.max(1, w - icon.size),
      y: h - icon.size * (0.5 + 4.5 * Math.random()),
    };
  });
  rainScene.fill(heap);
  const maxIcons = rainScene.count() + 6;
  let dropCount = 0;
  repeatUnlessPaused(700, () => {
    rainScene.trim(maxIcons - 1);
    rainScene.drop([dropCount++ % 5 === 2 ? large : small]);
  });
};

find('.wk-chip').classList.toggle('dark', isDark(config.color));
useAudio(config.sound && config.vol > 0 ? ['bubble_pop', 'alert_pop'] : []);
if (preview) {
  senderBanner.showPermanently({
    who: 'mia.plays',
    nick: '',
    avatar: '',
    gift: 'Lion',
    picture: 'art/gifts/lion.png',
    coins: 29_999,
  });
  void showDemo();
}
