import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { toText } from '../http/toText.ts';
import type { EarnedGift, LiveMinute } from '../streams/streamHistory.ts';

const MINUTE_MS = 60_000;
const HOUR_MS = 3_600_000;
const MAX_MOMENTS = 5;
const MAX_BEST = 3;
/** Games and hours with fewer live minutes are left out of the comparison. */
const MIN_MINUTES = 30;
const MIN_NEW_GIFTERS = 3;
/** If the first gift comes later, the report suggests a livelier start. */
const QUIET_OPENING_MINUTES = 10;

const sumCoins = (gifts: readonly EarnedGift[]) =>
  gifts.reduce((sum, { coins, count }) => sum + coins * count, 0);

/**
 * Compares how much each game or hour earns per live minute. A `lift` of 2 means twice the average. The best
 * comes first.
 */
function compareEarnings<Group>(
  getGroup: (time: number) => Group,
  minutes: readonly LiveMinute[],
  gifts: readonly EarnedGift[],
) {
  const totalsByGroup = new Map<Group, { minutes: number; coins: number }>();
  const getTotals = (time: number) => {
    const group = getGroup(time);
    const totals = totalsByGroup.get(group) ?? { minutes: 0, coins: 0 };
    totalsByGroup.set(group, totals);
    return totals;
  };
  for (const { at } of minutes) getTotals(at).minutes += 1;
  for (const { at, coins, count } of gifts) getTotals(at).coins += coins * count;
  const averageCoinsPerMinute = sumCoins(gifts) / minutes.length;
  return [...totalsByGroup]
    .filter(([, totals]) => totals.minutes >= MIN_MINUTES && averageCoinsPerMinute > 0)
    .map(([group, { coins, minutes: length }]) => ({ group, lift: coins / length / averageCoinsPerMinute }))
    .toSorted((a, b) => b.lift - a.lift);
}

/**
 * Returns the coach's report about a stream. The launcher shows a page for it while the feature flag `coach`
 * is on.
 */
export const createCoachReportService = ({ requireAccount, streams }: LocalServicesContext) =>
  ({
    siteRoutes: {
      'GET /api/coach/report': requireAccount((request, { id }) => {
        const requestedId = request.query.get('stream');
        const sessions = streams.listStreamRows(id);
        const session = sessions.findLast(
          (candidate) => requestedId === 'last' || candidate.id === requestedId,
        );
        if (!session) return { status: 404, json: { ok: false } };

        const gifts = streams.listGifts().filter(({ accountId }) => accountId === id);
        const minutes = streams.listMinutesSince(0).filter(({ accountId }) => accountId === id);
        const startedAt = Date.parse(String(session.started_at));
        const endedAt = Date.parse(String(session.last_seen));
        const getMinute = (time: number) => Math.floor((time - startedAt) / MINUTE_MS) + 1;
        const currentStream = {
          gifts: gifts.filter(({ sessionId }) => sessionId === session.id),
          minutes: minutes.filter(({ at }) => at >= startedAt - MINUTE_MS && at <= endedAt),
        };
        const earlierSenders = new Set(gifts.filter(({ at }) => at < startedAt).map(({ sender }) => sender));
        const gifters = new Set(currentStream.gifts.map(({ sender }) => sender));
        const newGifters = [...gifters].filter((sender) => !earlierSenders.has(sender)).length;
        const averageViewers = (liveMinutes: readonly LiveMinute[]) =>
          liveMinutes.reduce((sum, { viewers }) => sum + viewers, 0) / Math.max(1, liveMinutes.length);

        const coinsByMinute = new Map<number, number>();
        for (const { at, coins, count } of currentStream.gifts) {
          coinsByMinute.set(getMinute(at), (coinsByMinute.get(getMinute(at)) ?? 0) + coins * count);
        }
        const [largestDrop] = currentStream.minutes
          .map(({ at, viewers }, index) => ({
            minute: getMinute(at),
            viewersDelta5m: (currentStream.minutes[index + 5]?.viewers ?? viewers) - viewers,
          }))
          .toSorted((a, b) => a.viewersDelta5m - b.viewersDelta5m);

        const hourComparison = compareEarnings((time) => Math.floor(time / HOUR_MS) % 168, minutes, gifts);
        const getGameId = (time: number) =>
          toText(
            sessions.findLast(({ started_at }) => Date.parse(String(started_at)) <= time + MINUTE_MS)
              ?.game_id,
          );
        // The hours are counted from 1 January 1970, which was a Thursday.
        const bestHourSlots = hourComparison.map(({ group, lift }) => ({
          weekday: (Math.floor(group / 24) + 4) % 7,
          hour: group % 24,
          score: lift,
        }));
        const firstGift = currentStream.gifts.reduce(
          (earliest, { at }) => Math.min(earliest, getMinute(at)),
          Infinity,
        );
        const tip =
          newGifters >= MIN_NEW_GIFTERS
            ? { kind: 'thank-new-gifters', vars: { count: newGifters } }
            : firstGift > QUIET_OPENING_MINUTES && firstGift < Infinity
              ? { kind: 'quiet-opening', vars: { minute: firstGift } }
              : bestHourSlots[0] && { kind: 'best-hour', vars: bestHourSlots[0] };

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
              coins: sumCoins(currentStream.gifts),
              peakViewers: session.peak_viewers,
              avgViewers: averageViewers(currentStream.minutes),
              gifters: gifters.size,
              newGifters,
            },
            ...(tip && { tip }),
            moments: [...coinsByMinute]
              .map(([minute, coins]) => ({ minute, coins }))
              .toSorted((a, b) => b.coins - a.coins)
              .slice(0, MAX_MOMENTS),
            ...(largestDrop && largestDrop.viewersDelta5m < 0 && { drop: largestDrop }),
            ...(sessions.length > 3 && {
              vsUsual: {
                coinsPerHour:
                  sumCoins(currentStream.gifts) /
                  currentStream.minutes.length /
                  (sumCoins(gifts) / minutes.length),
                avgViewers: averageViewers(currentStream.minutes) / averageViewers(minutes),
              },
            }),
            slots: bestHourSlots.slice(0, MAX_BEST),
            games: compareEarnings(getGameId, minutes, gifts)
              .filter(({ group }) => group !== '')
              .slice(0, MAX_BEST)
              .map(({ group, lift }) => ({ gameId: group, lift })),
          },
        };
      }),
    },
  }) satisfies ServiceFeature;
