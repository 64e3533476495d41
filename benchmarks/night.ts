/*
 * Plays twelve simulated hours of stream events to one overlay page after another, then counts
 * what each page still draws once the events stop. Every part is sent inside the page in one go,
 * and the page's clock then jumps to the next part, so nobody waits for the hours to pass. The
 * heap is read right after the last part, the frames only after a further pause. A page that
 * exceeds a bound is marked in the printed line and makes the process exit with code 1.
 */
import { type WidgetOptions, openOverlays } from '../tests/overlays/openOverlays.ts';
import { openBrowser } from '../tests/browser.ts';
import { heapOf } from './measure/heapOf.ts';

/** Every board, through twelve hours of a busy stream and five minutes in which nobody does anything. */
const BOARDS: readonly (readonly [kind: string, query?: WidgetOptions['query']])[] = [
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
/**
 * 72 parts of 600,000 ms make 43,200,000 ms, which is twelve hours.
 */
const PARTS = 72;
const PART_MS = 600_000;
const MOST_HEAP = 100_000_000;

type Surface = Window & { heard: Record<string, ((event: unknown) => void) | undefined>; sent: unknown[] };

/** Ten minutes: 300 streaks, of which every third is never closed, 3,000 likes, 30 follows, a round of each game. */
const playPart = (part: number): void => {
  // This runs inside the page, so it can use its argument and the page's globals, but no constants
  // of this module.
  const { heard, sent } = window as unknown as Surface;
  const picture = (viewer: number) => `art/hearts/red.png?${viewer}${'x'.repeat(250)}`;
  for (let n = 0; n < 300; n++) {
    // Numbers continue across parts, so ids don't repeat: part 2 with n = 5 gives run 605. 7919
    // shares no factor with 40,000, so the 21,600 runs of a night come from different viewers.
    const run = part * 300 + n;
    const viewer = (run * 7919) % 40_000;
    const gift = run % 3;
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
      groupId: gift === 1 ? '' : `group${run}`,
    };
    const last = 2 + (run % 5);
    for (let count = 1; count <= last; count++)
      heard.onTiktokGift?.({ ...event, count, repeatEnd: false, msgId: `m${run}-${count}` });
    // 300 is a multiple of 3, so n % 3 equals `gift`: the streaks left open are those with gift 0.
    if (n % 3 > 0) heard.onTiktokGift?.({ ...event, count: last, repeatEnd: true, msgId: `m${run}-end` });
  }
  for (let n = 0; n < 3000; n++) {
    const like = part * 3000 + n;
    heard.onTiktokLike?.({
      sender: `viewer${(like * 104_729) % 100_000}`,
      count: 15,
      totalLikeCount: like * 15,
    });
  }
  for (let n = 0; n < 30; n++) {
    const viewer = part * 30 + n;
    heard.onTiktokFollow?.({ sender: `viewer${viewer}`, nickname: '', profilePicture: picture(viewer) });
  }
  heard.onBridgeWin?.({ side: part % 3 === 0 ? 1 : 0, teams: [] });
  heard.onTowerGoal?.(null);
  heard.onDuelNuked?.({ side: 0, height: 50, teams: ['RED', 'BLUE'] });
  // The bench's own record, not the page's
  sent.length = 0;
};

/**
 * `night:goal` selects "goal". Without such a word the list is empty and every board runs.
 */
const only = process.argv.flatMap((word) => (word.startsWith('night:') ? [word.slice(6)] : []));
const overlays = await openOverlays(...new Set(BOARDS.map(([kind]) => kind)));
try {
  for (const [kind, query = {}] of BOARDS) {
    if (only.length > 0 && !only.includes(kind)) continue;
    const { page, pass, costOf, errors } = await overlays.open(kind, { query });
    for (let part = 0; part < PARTS; part++) {
      await page.evaluate(playPart, part);
      await pass(500);
      // The 500 ms that have already passed are subtracted, so each part takes exactly ten minutes
      // of page time.
      await page.clock.fastForward(PART_MS - 500);
    }
    const heap = await heapOf(page);
    await pass(100_000);
    const { frames, loops } = await costOf(300_000);
    const isFine = heap < MOST_HEAP && frames === 0 && errors.length === 0;
    console.log(
      `night: ${kind} ${Object.values(query).join(' ')}: ${(heap / 1e6).toFixed(1)} MB after 12 hours; ${frames} frames and ${loops} looping styles in five minutes without events${isFine ? '' : ' (TOO MUCH)'}`,
    );
    for (const error of errors.slice(0, 3)) console.log(error);
    if (!isFine) process.exitCode = 1;
    // No other widget can have this page: its clock doesn't go back.
    await page.context().close();
  }
} finally {
  await (await openBrowser()).close();
}
