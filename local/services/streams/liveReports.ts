/*
 * Handles what launchers post about a running stream and passes it to `streams` in a uniform
 * shape. The heartbeat compares the name with the proved names and with the other accounts' live
 * streams before the stream is heard; gifts arrive separately in batches. The pulse route sums up
 * the last 24 hours from the same `streams`, and `control` adds practice streams to it.
 */
import { fieldsOf, textOf } from '../../../src/shared/fields.ts';
import type { Ground, Subject } from '../ground.ts';
import { asText } from '../http/asText.ts';
import type { PastStream } from './streams.ts';

const WINDOW_HOURS = 24;
const BATCH_LIMIT = 500;

const readHandle = (raw: unknown) => asText(raw).trim().replace(/^@/, '').toLowerCase();

/**
 * Here `viewers` is one number for the whole stream. `addStream` repeats it for each minute to get
 * the list that a past stream holds.
 */
type PracticeStream = Partial<Omit<PastStream, 'viewers'>> & { minutes: number; viewers?: number };

/** What launchers tell of a running stream: that it is live, every minute, and its gifts. */
export const liveReports = ({ signedIn, accounts, streams, handles, now }: Ground) =>
  ({
    site: {
      'POST /api/live/heartbeat': signedIn((call, account) => {
        const { live, tiktokUsername, sessionId, gameId, viewers } = fieldsOf(call.json);
        const handle = readHandle(tiktokUsername);
        if (live !== true) {
          streams.end(account.id, 'launcher');
          return { json: { ok: true } };
        }
        // A name that nobody has proved has no owner and passes, as does the account's own. Both
        // conflict checks come before `hear`, so a refused heartbeat leaves no trace in `streams`.
        const owner = handles.ownerOf(handle);
        if (owner !== undefined && owner !== account.id) {
          return { status: 409, json: { code: 'handle-verified' } };
        }
        const others = streams.liveNow().filter(({ accountId }) => accountId !== account.id);
        if (others.some((stream) => stream.handle === handle)) {
          return { status: 409, json: { code: 'handle-taken' } };
        }
        streams.hear(account.id, 'launcher', {
          sessionId: textOf(sessionId),
          handle,
          gameId: textOf(gameId),
          viewers: Number(viewers) || 0,
        });
        return { json: { ok: true } };
      }),

      'POST /api/gifts/ingest': signedIn((call, account) => {
        const { sessionId, tiktokUsername, gameId, viewers, events } = fieldsOf(call.json);
        // A batch is refused as a whole: 500 events pass, 501 are answered with 400 and none of
        // them is stored.
        if (typeof sessionId !== 'string' || !Array.isArray(events) || events.length > BATCH_LIMIT) {
          return { status: 400, json: { error: 'Not a batch of gifts' } };
        }
        streams.ingest(account.id, {
          sessionId,
          handle: readHandle(tiktokUsername),
          gameId: textOf(gameId),
          viewers: Number(viewers) || 0,
          gifts: events.map(fieldsOf).map(({ msgId, sender, count, coins, at }) => ({
            msgId: asText(msgId),
            sender: asText(sender),
            count: Math.max(1, Number(count) || 1),
            coins: Math.max(0, Number(coins) || 0),
            at: Number(at) || now(),
          })),
        });
        return { json: { ok: true } };
      }),

      /** The streamers of the rest of this world, and the own ones on top. */
      'GET /api/live/pulse': () => {
        // A sliding window and not a calendar day: 24 × 3,600,000 ms before now. Gifts and minutes
        // share this bound, so the totals cover the same period.
        const from = now() - WINDOW_HOURS * 3_600_000;
        const gifts = streams.gifts().filter(({ at }) => at >= from);
        const watched = streams.minutesSince(from);
        return {
          json: {
            windowHours: WINDOW_HOURS,
            today: {
              streamers: 186 + new Set(watched.map(({ accountId }) => accountId)).size,
              gifters: 4_120 + new Set(gifts.map(({ sender }) => sender)).size,
              hoursWatched: 9_640 + Math.round(watched.reduce((sum, { viewers }) => sum + viewers, 0) / 60),
            },
          },
        };
      },
    },
    control: {
      /** A stream of so many minutes, without gifts. It has just ended, unless it began at another time. */
      addStream(email: string, { minutes, viewers = 12, ...stream }: PracticeStream): void {
        // Moves the start back by the full length: with 30 minutes, the last of the 30 entries
        // belongs to the minute that began 60 seconds ago. A `startedAt` in the options replaces
        // this value.
        const startedAt = now() - minutes * 60_000;
        const usual = { handle: 'practice', gameId: null, startedAt, viewers: Array(minutes).fill(viewers) };
        streams.add(accounts.idOf(email), { ...usual, ...stream });
      },
    },
  }) satisfies Subject;
