import { addDays, mondayOf, startOfDay } from '../../../src/shared/days.ts';
import { GAMES } from '../../../src/shared/games/games.ts';
import { ROOM_GIFTS } from '../../room/roomGifts.ts';
import { seededRandom, type Random } from '../../room/random.ts';
import { VIEWERS } from '../../room/viewers.ts';
import type { Row } from '../accounts/tables.ts';
import type { Ground, Subject } from '../ground.ts';
import { payForStreams } from '../rewards/earnings.ts';
import type { PastStream } from '../streams/streams.ts';

const WEEKS = 52;
const MINUTE_MS = 60_000;
/** Tuesday, Thursday and Saturday. */
const EVENINGS = [1, 3, 5];
/** Weeks ago, without a stream: too many in a row for the savers. */
const HOLIDAYS = new Set([30, 29, 28, 14, 13, 12]);
const TODAY_MINUTES = 15;

const played = GAMES.filter(({ retired }) => !retired);

const SMALL_GIFTS = ROOM_GIFTS.filter(({ coins }) => coins <= 30);
const BIG_GIFTS = ROOM_GIFTS.filter(({ coins }) => coins > 30 && coins <= 2_000);

/** Viewers come, stay and leave again. */
const audience = (minutes: number, peak: number, chance: Random) =>
  Array.from({ length: minutes }, (_, minute) =>
    Math.max(
      1,
      Math.round(peak * Math.sin(((minute + 4) / (minutes + 8)) * Math.PI) * (0.85 + chance.next() * 0.15)),
    ),
  );

/** What a streamer has behind them who has played here for a year, for pages that need something to tell. */
export function pastYear(ground: Ground) {
  const { accounts, streams, goals, purses, store, now } = ground;
  const rounds = store.map<Row>('table:game_stats');

  function evening(day: string, minutes: number, growth: number, chance: Random): PastStream {
    const startedAt = startOfDay(day) + (18 * 60 + chance.whole(0, 90)) * MINUTE_MS;
    const viewers = audience(minutes, 20 + growth * chance.whole(40, 180), chance);
    const gifts = Array.from({ length: Math.round(minutes / 4) }, (_, index) => {
      const { coins } = chance.pick(chance.next() < 0.9 ? SMALL_GIFTS : BIG_GIFTS);
      return {
        msgId: `${day} ${index}`,
        // Some give every evening.
        sender: chance.pick(chance.next() < 0.5 ? VIEWERS.slice(0, 6) : VIEWERS).handle,
        count: coins <= 30 ? chance.whole(1, 30) : 1,
        coins,
        at: startedAt + chance.whole(0, minutes - 1) * MINUTE_MS,
      };
    });
    const gameId = chance.pick(chance.next() < 0.6 ? played.slice(0, 8) : played).id;
    return { handle: 'practice', gameId, startedAt, viewers, gifts };
  }

  return {
    control: {
      /** A year of streams and rounds up to yesterday, and 15 minutes live today: five more, and the day counts. */
      addYear(email: string): void {
        const id = accounts.idOf(email);
        const chance = seededRandom(1);
        const today = goals.today();
        for (let ago = WEEKS; ago >= 0; ago--) {
          for (const evenings of HOLIDAYS.has(ago) ? [] : EVENINGS) {
            const day = addDays(mondayOf(today), evenings - 7 * ago);
            if (day >= today) continue;
            const growth = 1 - (ago / WEEKS) * 0.8;
            streams.add(id, evening(day, chance.whole(45, 170), growth, chance));
          }
        }
        // Long enough ago for the next stream to be another one, if the day is old enough.
        const startedAt = Math.max(startOfDay(today), now() - (TODAY_MINUTES + 30) * MINUTE_MS);
        streams.add(id, {
          handle: 'practice',
          gameId: played[0]?.id ?? null,
          startedAt,
          viewers: audience(TODAY_MINUTES, 60, chance),
        });
        for (const { id: gameId } of played) {
          const plays = chance.whole(1, 90);
          const row = { user_id: id, game_id: gameId, plays, wins: chance.whole(0, plays) };
          rounds.set(`${id} ${gameId}`, { ...row, best_score: chance.whole(0, 40) * 25 });
        }
        payForStreams(ground, id);
        // Whoever opens the launcher has long seen them come.
        purses.takeUntold(id);
      },
    },
  } satisfies Subject;
}
