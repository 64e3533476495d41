// Lets the widgets that viewers play with run through ten minutes with very many likes and gifts. Checks the
// time for each frame, the memory, and that they stop drawing afterwards. `npm run bench -- prizes:throne`
// tests only one of them.
import { existsSync } from 'node:fs';
import { disableDrawing } from '../local/desktop/pageScripts/disableDrawing.ts';
import type { GiftEvent } from '../src/shared/records/live.ts';
import { releaseBrowserContexts, openBrowser } from '../tests/browser.ts';
import { type WidgetPage, openWidgetBrowser } from '../tests/overlays/openWidgetBrowser.ts';
import { measureThreadTime } from './measure/measureThreadTime.ts';
import { measureHeap } from './measure/measureHeap.ts';
import { reportResult } from './measure/reportResult.ts';

/** The tested widgets with their settings. Widgets that aren't in the build are skipped. */
const WIDGET_SETTINGS: Readonly<Record<string, Readonly<Record<string, string | number>>>> = {
  aquarium: { likes: 'on' },
  auction: {},
  boss_battle: { likes: 5 },
  case_open: {},
  coin_flip: {},
  gift_board: { cols: 3, rows: 1, g1: 5655, g2: 5879, g3: 6369 },
  gift_fireworks: {},
  gift_jar: {},
  gift_race: {},
  gift_rain: { likes: 'on' },
  gift_vote: { g2: 5879 },
  like_hearts: { gifts: 'on', count: 'on' },
  plinko: {},
  slots: {},
  stats_panel: {},
  throne: {},
  ticker: {},
  tug_war: { gb: 5879 },
  wheel: { idle: 'off' },
};

/** The time between two frames of the page's simulated clock. */
const FRAME_MS = 16;
const LIKES_PER_SECOND = 50;
const GIFTS_PER_SECOND = 30;
const MAX_FRAME_MS = 4;
/** Widgets that always move. */
const ALWAYS_MOVING = new Set(['aquarium']);

type WidgetWindow = Window & {
  listeners: Record<string, ((event: unknown) => void) | undefined>;
  sentMessages: unknown[];
  /** The number of frames that the page has requested. The test's stub counts them. */
  cost: { frames: number };
  eventTimer: number;
};

const startLikes = (perSecond: number): void => {
  const widgetWindow = window as unknown as WidgetWindow;
  let total = 0;
  widgetWindow.eventTimer = window.setInterval(() => {
    const count = 1 + ((total * 7) % 60);
    total += count;
    widgetWindow.listeners.onTiktokLike?.({ sender: `viewer${total % 900}`, count, totalLikeCount: total });
  }, 1000 / perSecond);
};

/**
 * Sends gifts from 3,000 viewers: mostly streaks of roses, some of doughnuts, and now and then a lion. Each
 * viewer has a profile picture.
 */
const startGifts = (perSecond: number): void => {
  const widgetWindow = window as unknown as WidgetWindow;
  const gifts = [
    { giftId: 5655, name: 'rose', rawName: 'Rose', coins: 1, giftType: 1, image: 'art/gifts/rose.png' },
    { giftId: 5879, name: 'doughnut', rawName: 'Doughnut', coins: 30, giftType: 1, image: '' },
    { giftId: 6369, name: 'lion', rawName: 'Lion', coins: 29_999, giftType: 0, image: 'art/gifts/lion.png' },
  ] as const;
  let sent = 0;
  const sendGift = (): void => {
    // Three streaks run at the same time. Each has five steps and a closing event.
    const streak = Math.floor(sent / 18) * 3 + (sent % 3);
    const step = Math.floor((sent % 18) / 3);
    const gift = gifts[streak % 50 === 0 ? 2 : streak % 5 === 0 ? 1 : 0];
    const sender = `viewer${(streak * 7919) % 5000}`;
    const isStreak = gift.giftType === 1;
    widgetWindow.listeners.onTiktokGift?.({
      ...gift,
      count: isStreak ? Math.min(5, step + 1) : 1,
      repeatEnd: isStreak && step === 5,
      sender,
      nickname: sender,
      profilePicture: `art/hearts/red.png?${sender}`,
      msgId: `m${sent}`,
      groupId: isStreak ? `g${streak}` : '',
    } satisfies GiftEvent);
    sent++;
  };
  widgetWindow.eventTimer = window.setInterval(() => {
    for (let i = 0; i < perSecond / 10; i++) sendGift();
    // Empty the test's list of sent messages. Otherwise, it would be counted as memory of the widget.
    widgetWindow.sentMessages.length = 0;
  }, 100);
};

/**
 * Makes the page draw only ten frames a second. Otherwise the simulated ten minutes would take ten real
 * minutes.
 */
const drawSlowly = (): void => {
  const slowFrames = new Set<number>();
  const cancel = window.cancelAnimationFrame.bind(window);
  window.requestAnimationFrame = (step) => {
    (window as unknown as WidgetWindow).cost.frames++;
    const frame = window.setTimeout(() => {
      slowFrames.delete(frame);
      step(performance.now());
    }, 100);
    slowFrames.add(frame);
    return frame;
  };
  window.cancelAnimationFrame = (frame) => (slowFrames.delete(frame) ? clearTimeout(frame) : cancel(frame));
};

const stopEvents = (): void => clearInterval((window as unknown as WidgetWindow).eventTimer);

const selectedKinds = process.argv.flatMap((word) => (word.startsWith('prizes:') ? [word.slice(7)] : []));
const kinds = Object.keys(WIDGET_SETTINGS).filter(
  (kind) =>
    (selectedKinds.length === 0 || selectedKinds.includes(kind)) &&
    existsSync(`out/renderer/overlays/${kind}.html`),
);
const widgetBrowser = await openWidgetBrowser(...kinds);

const measureFrames = async ({ page, advanceTime }: WidgetPage, seconds: number): Promise<number> =>
  (await measureThreadTime(page, () => advanceTime(seconds * 1000))) / ((seconds * 1000) / FRAME_MS);

const openWidget = (kind: string): Promise<WidgetPage> =>
  widgetBrowser.open(kind, {
    needsPictureAndSound: true,
    width: 720,
    height: 720,
    query: { wg: 'ollies-stack', ...WIDGET_SETTINGS[kind] },
  });

const measureLikes = async (kind: string): Promise<void> => {
  const widget = await openWidget(kind);
  const usesLikes = await widget.page.evaluate(
    () => (window as unknown as WidgetWindow).listeners.onTiktokLike !== undefined,
  );
  if (!usesLikes) return;
  await widget.page.evaluate(startLikes, LIKES_PER_SECOND);
  reportResult(`prizes: ${kind}: with ${LIKES_PER_SECOND} likes a second, the scripts of each frame take`, {
    value: await measureFrames(widget, 60),
    limit: MAX_FRAME_MS,
  });
};

const measureGifts = async (kind: string): Promise<void> => {
  const widget = await openWidget(kind);
  const { page, advanceTime, countFramesAndAnimations, errors } = widget;
  await advanceTime(1000);
  const heapBefore = await measureHeap(page);
  await page.evaluate(startGifts, GIFTS_PER_SECOND);
  const frameMs = await measureFrames(widget, 20);
  await page.evaluate(drawSlowly);
  // Don't draw: this would take most of the time.
  await page.evaluate(disableDrawing);
  await advanceTime(580_000);
  await page.evaluate(stopEvents);
  const heapGrowth = (await measureHeap(page)) - heapBefore;
  reportResult(`prizes: ${kind}: with ${GIFTS_PER_SECOND} gifts a second, the scripts of each frame take`, {
    value: frameMs,
    limit: MAX_FRAME_MS,
  });
  reportResult(`prizes: ${kind}: after ten minutes of gifts, the page's memory has grown by`, {
    value: heapGrowth / 1e6,
    limit: 5,
    unit: 'MB',
  });
  reportResult(`prizes: ${kind}: the page has`, { value: errors.length, limit: 0, unit: 'errors' });
  for (const error of errors.slice(0, 3)) console.log(error);
  if (ALWAYS_MOVING.has(kind)) return;
  // Let the widget show all the gifts that are still waiting.
  await advanceTime(300_000);
  const { frames } = await countFramesAndAnimations(60_000);
  reportResult(`prizes: ${kind}: in a minute without events, the page requests`, {
    value: frames,
    limit: 0,
    unit: 'frames',
  });
};

try {
  for (const kind of kinds) {
    await measureLikes(kind);
    await releaseBrowserContexts();
    await measureGifts(kind);
    await releaseBrowserContexts();
  }
} finally {
  await (await openBrowser()).close();
}
