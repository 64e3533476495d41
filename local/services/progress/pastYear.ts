import { addDays, getMondayOfWeek, getStartOfDayMs } from '../../../src/shared/days.ts';
import { GAMES } from '../../../src/shared/games/games.ts';
import { ROOM_GIFTS } from '../../room/roomGifts.ts';
import { createSeededRandom, type Random } from '../../room/random.ts';
import { VIEWERS } from '../../room/viewers.ts';
import type { TableRow } from '../accounts/tables.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { payStreamRewards } from '../rewards/earnings.ts';
import type { PastStream } from '../streams/streamHistory.ts';

const WEEKS = 52;
const MINUTE_MS = 60_000;
/** The days with a stream, counted from Monday (0): Tuesday, Thursday and Saturday. */
const STREAM_WEEKDAYS = [1, 3, 5];
/**
 * The weeks without a stream: 30 stands for the week 30 weeks ago. Three such weeks in a row end the streak,
 * because a streamer can have at most two savers.
 */
const HOLIDAY_WEEKS = new Set([30, 29, 28, 14, 13, 12]);
const TODAY_MINUTES = 15;

const currentGames = GAMES.filter(({ retired }) => !retired);

const SMALL_GIFTS = ROOM_GIFTS.filter(({ coins }) => coins <= 30);
const BIG_GIFTS = ROOM_GIFTS.filter(({ coins }) => coins > 30 && coins <= 2_000);

/** The number of viewers in each minute: it rises, stays, and falls at the end. */
const createViewerCounts = (minutes: number, peakViewers: number, random: Random) =>
  Array.from({ length: minutes }, (_, minute) =>
    Math.max(
      1,
      Math.round(
        peakViewers * Math.sin(((minute + 4) / (minutes + 8)) * Math.PI) * (0.85 + random.next() * 0.15),
      ),
    ),
  );

/** Creates a year of streams, for pages that show statistics. */
export function createPastYearSimulation(context: LocalServicesContext) {
  const { accounts, streams, goals, wallets, store, now } = context;
  const gameStats = store.getMap<TableRow>('table:game_stats');

  function createPastStream(day: string, minutes: number, audienceSize: number, random: Random): PastStream {
    const startedAt = getStartOfDayMs(day) + (18 * 60 + random.integer(0, 90)) * MINUTE_MS;
    const viewers = createViewerCounts(minutes, 20 + audienceSize * random.integer(40, 180), random);
    const gifts = Array.from({ length: Math.round(minutes / 4) }, (_, index) => {
      const { coins } = random.pick(random.next() < 0.9 ? SMALL_GIFTS : BIG_GIFTS);
      return {
        msgId: `${day} ${index}`,
        // More than half of the gifts come from the same six viewers.
        sender: random.pick(random.next() < 0.5 ? VIEWERS.slice(0, 6) : VIEWERS).handle,
        count: coins <= 30 ? random.integer(1, 30) : 1,
        coins,
        at: startedAt + random.integer(0, minutes - 1) * MINUTE_MS,
      };
    });
    const gameId = random.pick(random.next() < 0.6 ? currentGames.slice(0, 8) : currentGames).id;
    return { handle: 'practice', gameId, startedAt, viewers, gifts };
  }

  return {
    testControls: {
      /**
       * Adds a year of streams and game results up to yesterday, and 15 minutes live today. With five more
       * minutes, today counts as a live day.
       */
      addPastYear(email: string): void {
        const id = accounts.getAccountId(email);
        const random = createSeededRandom(1);
        const today = goals.getToday();
        for (let weeksAgo = WEEKS; weeksAgo >= 0; weeksAgo--) {
          for (const weekday of HOLIDAY_WEEKS.has(weeksAgo) ? [] : STREAM_WEEKDAYS) {
            const day = addDays(getMondayOfWeek(today), weekday - 7 * weeksAgo);
            if (day >= today) continue;
            const audienceSize = 1 - (weeksAgo / WEEKS) * 0.8;
            streams.addPastStream(id, createPastStream(day, random.integer(45, 170), audienceSize, random));
          }
        }
        // Let this stream end half an hour ago, so that the streamer's next one doesn't continue it. If today
        // is too short for that, it starts at midnight.
        const startedAt = Math.max(getStartOfDayMs(today), now() - (TODAY_MINUTES + 30) * MINUTE_MS);
        streams.addPastStream(id, {
          handle: 'practice',
          gameId: currentGames[0]?.id ?? null,
          startedAt,
          viewers: createViewerCounts(TODAY_MINUTES, 60, random),
        });
        for (const { id: gameId } of currentGames) {
          const plays = random.integer(1, 90);
          const row = { user_id: id, game_id: gameId, plays, wins: random.integer(0, plays) };
          gameStats.set(`${id} ${gameId}`, { ...row, best_score: random.integer(0, 40) * 25 });
        }
        payStreamRewards(context, id);
        // Mark these rewards as reported. Otherwise the launcher would announce the rewards of a whole year.
        wallets.takeUnannouncedRewards(id);
      },
    },
  } satisfies ServiceFeature;
}
