// Lets widgets run through twelve hours of a busy stream, and then through five minutes without events.
// Checks their memory, and that they stop drawing when nothing happens. `npm run bench -- night:goal` tests
// only one of them.
import { type WidgetPageOptions, openWidgetBrowser } from '../tests/overlays/openWidgetBrowser.ts';
import { openBrowser } from '../tests/browser.ts';
import { measureHeap } from './measure/measureHeap.ts';
import { reportResult } from './measure/reportResult.ts';

/** The tested widgets with their settings. */
const WIDGETS: readonly (readonly [kind: string, query?: WidgetPageOptions['query']])[] = [
  ['action_board', { gi1: 5655, gi2: 5879 }],
  ['best_gift'],
  ['combo_meter', { tiers: '5,10' }],
  ['duel_save'],
  ['event_feed', { likes: 'on' }],
  ['gift_leaderboard'],
  ['gift_list'],
  ['goal', { source: 'gifts' }],
  ['hype_meter', { decay: 100 }],
  ['last_event', { source: 'follower' }],
  ['last_event', { source: 'gifter' }],
  ['last_event', { source: 'topgifter' }],
  ['like_leaderboard', { layout: 'podium' }],
  ['like_meter', { goal: 1_000_000 }],
  ['steps_wins'],
  ['sub_timer', { start: 1, max: 60 }],
  ['team_wins'],
  ['top_streak'],
  ['tower_timer', { secs: 3 }],
  ['tower_wins'],
];
const TEN_MINUTE_PARTS = 72;
const PART_MS = 600_000;
const MAX_HEAP_MB = 100;

type WidgetWindow = Window & {
  listeners: Record<string, ((event: unknown) => void) | undefined>;
  sentMessages: unknown[];
};

/**
 * Sends the events of ten minutes: 300 streaks (a third of them never end), 3,000 likes, 30 follows, and one
 * round of each game.
 */
const sendEvents = (partIndex: number): void => {
  const { listeners, sentMessages } = window as unknown as WidgetWindow;
  const picture = (viewer: number) => `art/hearts/red.png?${viewer}${'x'.repeat(250)}`;
  for (let n = 0; n < 300; n++) {
    const streak = partIndex * 300 + n;
    const viewer = (streak * 7919) % 40_000;
    const gift = streak % 3;
    const event = {
      giftId: 5655 + gift,
      name: 'rose',
      rawName: 'Rose',
      giftType: 1,
      coins: 1 + gift * 5,
      image: 'art/gifts/rose.png',
      sender: `viewer${viewer}`,
      nickname: `Viewer ${viewer}`,
      profilePicture: picture(viewer),
      groupId: gift === 1 ? '' : `group${streak}`,
    };
    const lastCount = 2 + (streak % 5);
    for (let count = 1; count <= lastCount; count++)
      listeners.onTiktokGift?.({ ...event, count, repeatEnd: false, msgId: `m${streak}-${count}` });
    if (n % 3 > 0)
      listeners.onTiktokGift?.({ ...event, count: lastCount, repeatEnd: true, msgId: `m${streak}-end` });
  }
  for (let n = 0; n < 3000; n++) {
    const likeIndex = partIndex * 3000 + n;
    listeners.onTiktokLike?.({
      sender: `viewer${(likeIndex * 104_729) % 100_000}`,
      count: 15,
      totalLikeCount: likeIndex * 15,
    });
  }
  for (let n = 0; n < 30; n++) {
    const viewer = partIndex * 30 + n;
    listeners.onTiktokFollow?.({ sender: `viewer${viewer}`, nickname: '', profilePicture: picture(viewer) });
  }
  listeners.onBridgeWin?.({ side: partIndex % 3 === 0 ? 1 : 0, teams: [] });
  listeners.onTowerGoal?.(null);
  listeners.onDuelNuked?.({ side: 0, height: 50, teams: ['RED', 'BLUE'] });
  // Empty the test's list of sent messages. Otherwise, it would be counted as memory of the widget.
  sentMessages.length = 0;
};

const selectedKinds = process.argv.flatMap((word) => (word.startsWith('night:') ? [word.slice(6)] : []));
const widgetBrowser = await openWidgetBrowser(...new Set(WIDGETS.map(([kind]) => kind)));
try {
  for (const [kind, query = {}] of WIDGETS) {
    if (selectedKinds.length > 0 && !selectedKinds.includes(kind)) continue;
    const { page, advanceTime, countFramesAndAnimations, errors } = await widgetBrowser.open(kind, { query });
    for (let part = 0; part < TEN_MINUTE_PARTS; part++) {
      await page.evaluate(sendEvents, part);
      await advanceTime(500);
      await page.clock.fastForward(PART_MS - 500);
    }
    const heap = await measureHeap(page);
    await advanceTime(100_000);
    const { frames } = await countFramesAndAnimations(300_000);
    const title = `night: ${[kind, ...Object.values(query)].join(' ')}:`;
    reportResult(`${title} after 12 hours, the page needs`, {
      value: heap / 1e6,
      limit: MAX_HEAP_MB,
      unit: 'MB',
    });
    reportResult(`${title} in five minutes without events, the page requests`, {
      value: frames,
      limit: 0,
      unit: 'frames',
    });
    reportResult(`${title} the page has`, { value: errors.length, limit: 0, unit: 'errors' });
    for (const error of errors.slice(0, 3)) console.log(error);
    // Close the page: its clock can't be set back for the next widget.
    await page.context().close();
  }
} finally {
  await (await openBrowser()).close();
}
