/*
 * Builds a report on one stream of the signed-in account and compares it with everything known of
 * that account. The route picks the session, then narrows the account's gifts and live minutes
 * down to that stream for the headline, the best moments and the drop in viewers. The full sets go
 * through `lifts`, once by hour of the week and once by game, to show what earns best. Nothing is
 * stored: each request calculates the report anew.
 */
import type { Ground, Subject } from '../ground.ts';
import { asText } from '../http/asText.ts';
import type { EarnedGift, LiveMinute } from './streams.ts';

const MINUTE_MS = 60_000;
const HOUR_MS = 3_600_000;
const MOMENTS = 5;
const BEST = 3;
/** So much of a game says how it earns. */
const GAME_MINUTES = 30;
const NEW_GIFTERS = 3;
/** A first gift later than this opens a stream too quietly. */
const QUIET_MINUTES = 10;

const coinsOf = (gifts: readonly EarnedGift[]) =>
  gifts.reduce((sum, { coins, count }) => sum + coins * count, 0);

/** How well each part earns, per live minute, against all of them together; the best first. */
function lifts<Part>(
  partOf: (at: number) => Part,
  minutes: readonly LiveMinute[],
  gifts: readonly EarnedGift[],
) {
  // `of` finds or creates the totals of a part, and both loops add to the same object. With 600
  // coins in 300 minutes the usual is 2 per minute; a part with 200 coins in 40 minutes earns 5, a
  // lift of 2.5. Without minutes or coins the result is empty, as the filter then lets no part
  // through.
  const parts = new Map<Part, { minutes: number; coins: number }>();
  const of = (at: number) => {
    const part = partOf(at);
    const known = parts.get(part) ?? { minutes: 0, coins: 0 };
    parts.set(part, known);
    return known;
  };
  for (const { at } of minutes) of(at).minutes += 1;
  for (const { at, coins, count } of gifts) of(at).coins += coins * count;
  const usual = coinsOf(gifts) / minutes.length;
  return [...parts]
    .filter(([, part]) => part.minutes >= GAME_MINUTES && usual > 0)
    .map(([part, { coins, minutes: length }]) => ({ part, lift: coins / length / usual }))
    .toSorted((one, other) => other.lift - one.lift);
}

/** What a coach makes of the last stream. Launchers have a page for it while the flag `coach` is on. */
export const coachReport = ({ signedIn, streams }: Ground) =>
  ({
    site: {
      'GET /api/coach/report': signedIn((call, { id }) => {
        const wanted = call.query.get('stream');
        const sessions = streams.of(id);
        // `last` takes the final session in the order that `streams.of` returns; other values must
        // match an id. Without a match the reply is 404.
        const session = sessions.findLast((one) => wanted === 'last' || one.id === wanted);
        if (!session) return { status: 404, json: { ok: false } };

        const gifts = streams.gifts().filter(({ accountId }) => accountId === id);
        const minutes = streams.minutesSince(0).filter(({ accountId }) => accountId === id);
        const startedAt = Date.parse(String(session.started_at));
        const endedAt = Date.parse(String(session.last_seen));
        // Minutes count from 1: a gift 90 seconds after the start falls into minute 2.
        const minuteOf = (at: number) => Math.floor((at - startedAt) / MINUTE_MS) + 1;
        // Gifts are matched by session, minutes by time. The window opens a minute early, so that
        // a minute stamped just before the start still counts.
        const own = {
          gifts: gifts.filter(({ sessionId }) => sessionId === session.id),
          minutes: minutes.filter(({ at }) => at >= startedAt - MINUTE_MS && at <= endedAt),
        };
        const earlier = new Set(gifts.filter(({ at }) => at < startedAt).map(({ sender }) => sender));
        const gifters = new Set(own.gifts.map(({ sender }) => sender));
        const newGifters = [...gifters].filter((sender) => !earlier.has(sender)).length;
        const average = (watched: readonly LiveMinute[]) =>
          watched.reduce((sum, { viewers }) => sum + viewers, 0) / Math.max(1, watched.length);

        const moments = new Map<number, number>();
        for (const { at, coins, count } of own.gifts) {
          moments.set(minuteOf(at), (moments.get(minuteOf(at)) ?? 0) + coins * count);
        }
        // Compares each entry with the one five places later. 80 viewers followed by 50 give -30,
        // and the lowest value wins. The last five entries have no such partner and give 0, so the
        // end of a stream does not look like a drop.
        const [drop] = own.minutes
          .map(({ at, viewers }, index) => ({
            minute: minuteOf(at),
            viewersDelta5m: (own.minutes[index + 5]?.viewers ?? viewers) - viewers,
          }))
          .toSorted((one, other) => one.viewersDelta5m - other.viewersDelta5m);

        // Groups by hour of the week in UTC, counted from the start of 1970. Part 100 becomes
        // weekday (4 + 4) % 7 = 1, a Monday if Sunday is 0, at hour 4.
        const hours = lifts((at) => Math.floor(at / HOUR_MS) % 168, minutes, gifts);
        const gameOf = (at: number) =>
          asText(
            sessions.findLast(({ started_at }) => Date.parse(String(started_at)) <= at + MINUTE_MS)?.game_id,
          );
        // The first hour of 1970 was one of a Thursday.
        const slots = hours.map(({ part, lift }) => ({
          weekday: (Math.floor(part / 24) + 4) % 7,
          hour: part % 24,
          score: lift,
        }));
        const firstGift = own.gifts.reduce((first, { at }) => Math.min(first, minuteOf(at)), Infinity);
        // The first match wins, so thanking new gifters comes before a quiet opening. A stream
        // without gifts leaves `firstGift` at Infinity and falls through to the best hour; without
        // a slot the tip is left out.
        const tip =
          newGifters >= NEW_GIFTERS
            ? { kind: 'thank-new-gifters', vars: { count: newGifters } }
            : firstGift > QUIET_MINUTES && firstGift < Infinity
              ? { kind: 'quiet-opening', vars: { minute: firstGift } }
              : slots[0] && { kind: 'best-hour', vars: slots[0] };

        // The values in `vsUsual` are ratios, not amounts: 1.2 means 20 percent above the
        // account's average, which includes this stream.
        return {
          json: {
            ok: true,
            allowed: true,
            stream: {
              game: session.game_id ?? '',
              minutes: Math.round((endedAt - startedAt) / MINUTE_MS),
              startedAt: session.started_at,
            },
            headline: {
              coins: coinsOf(own.gifts),
              peakViewers: session.peak_viewers,
              avgViewers: average(own.minutes),
              gifters: gifters.size,
              newGifters,
            },
            ...(tip && { tip }),
            moments: [...moments]
              .map(([minute, coins]) => ({ minute, coins }))
              .toSorted((one, other) => other.coins - one.coins)
              .slice(0, MOMENTS),
            ...(drop && drop.viewersDelta5m < 0 && { drop }),
            ...(sessions.length > 3 && {
              vsUsual: {
                coinsPerHour: coinsOf(own.gifts) / own.minutes.length / (coinsOf(gifts) / minutes.length),
                avgViewers: average(own.minutes) / average(minutes),
              },
            }),
            slots: slots.slice(0, BEST),
            games: lifts(gameOf, minutes, gifts)
              .filter(({ part }) => part !== '')
              .slice(0, BEST)
              .map(({ part, lift }) => ({ gameId: part, lift })),
          },
        };
      }),
    },
  }) satisfies Subject;
