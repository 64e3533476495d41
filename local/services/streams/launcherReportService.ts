/*
 * Turns the HTTP reports of launchers into calls on the stream history. A heartbeat either ends
 * the launcher's stream or, after two checks of the name, reports it as live, while a batch of
 * gifts is cleaned field by field and then added. The pulse route reads the same history back as
 * totals, and the test control writes past streams into it. No state is kept here between
 * requests.
 */
import { asRecord, asText } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { toText } from '../http/toText.ts';
import type { PastStream } from './streamHistory.ts';

const WINDOW_HOURS = 24;
const MAX_GIFTS_PER_BATCH = 500;

const normalizeHandle = (raw: unknown) => toText(raw).trim().replace(/^@/, '').toLowerCase();

type PastStreamOptions = Partial<Omit<PastStream, 'viewers'>> & { minutes: number; viewers?: number };

/** Receives what launchers report during a stream: every minute that it is live, and its gifts. */
export const createLauncherReportService = ({
  requireAccount,
  accounts,
  streams,
  verifiedNames,
  now,
}: LocalServicesContext) =>
  ({
    siteRoutes: {
      'POST /api/live/heartbeat': requireAccount((request, account) => {
        const { live, tiktokUsername, sessionId, gameId, viewers } = asRecord(request.json);
        const handle = normalizeHandle(tiktokUsername);
        // Anything but the boolean true ends the stream, even a missing field. Only the launcher's
        // entry goes, so a stream that the relay still reports stays live.
        if (live !== true) {
          streams.endStream(account.id, 'launcher');
          return { json: { ok: true } };
        }
        const owner = verifiedNames.findOwner(handle);
        if (owner !== undefined && owner !== account.id) {
          return { status: 409, json: { code: 'handle-verified' } };
        }
        // The account's own streams are left out. Otherwise its second heartbeat would collide
        // with its first one.
        const otherStreams = streams.listLiveStreams().filter(({ accountId }) => accountId !== account.id);
        if (otherStreams.some((stream) => stream.handle === handle)) {
          return { status: 409, json: { code: 'handle-taken' } };
        }
        streams.reportStream(account.id, 'launcher', {
          sessionId: asText(sessionId),
          handle,
          gameId: asText(gameId),
          viewers: Number(viewers) || 0,
        });
        return { json: { ok: true } };
      }),

      'POST /api/gifts/ingest': requireAccount((request, account) => {
        const { sessionId, tiktokUsername, gameId, viewers, events } = asRecord(request.json);
        if (typeof sessionId !== 'string' || !Array.isArray(events) || events.length > MAX_GIFTS_PER_BATCH) {
          return { status: 400, json: { error: 'Not a batch of gifts' } };
        }
        // Bad numbers are replaced instead of failing the batch: a count of 0 becomes 1, coins of
        // -5 become 0, and a missing time becomes the current one.
        streams.addGifts(account.id, {
          sessionId,
          handle: normalizeHandle(tiktokUsername),
          gameId: asText(gameId),
          viewers: Number(viewers) || 0,
          gifts: events.map(asRecord).map(({ msgId, sender, count, coins, at }) => ({
            msgId: toText(msgId),
            sender: toText(sender),
            count: Math.max(1, Number(count) || 1),
            coins: Math.max(0, Number(coins) || 0),
            at: Number(at) || now(),
          })),
        });
        return { json: { ok: true } };
      }),

      /**
       * Totals of the last 24 hours. The constants stand for simulated streamers. The real accounts' numbers
       * are added to them.
       */
      'GET /api/live/pulse': () => {
        const since = now() - WINDOW_HOURS * 3_600_000;
        const gifts = streams.listGifts().filter(({ at }) => at >= since);
        const liveMinutes = streams.listMinutesSince(since);
        // Sets count a streamer or a sender once, however often they appear. Viewers are summed
        // per live minute, so dividing by 60 gives hours: 30 minutes with 12 viewers are 360
        // viewer minutes, which adds 6.
        return {
          json: {
            windowHours: WINDOW_HOURS,
            today: {
              streamers: 186 + new Set(liveMinutes.map(({ accountId }) => accountId)).size,
              gifters: 4_120 + new Set(gifts.map(({ sender }) => sender)).size,
              hoursWatched:
                9_640 + Math.round(liveMinutes.reduce((sum, { viewers }) => sum + viewers, 0) / 60),
            },
          },
        };
      },
    },
    testControls: {
      /** Adds a stream without gifts. By default it has just ended. */
      addStream(email: string, { minutes, viewers = 12, ...stream }: PastStreamOptions): void {
        const startedAt = now() - minutes * 60_000;
        const defaults = {
          handle: 'practice',
          gameId: null,
          startedAt,
          viewers: Array(minutes).fill(viewers),
        };
        // The given fields come last and so win over the defaults. `viewers` was taken out before,
        // so the filled list stays.
        streams.addPastStream(accounts.getAccountId(email), { ...defaults, ...stream });
      },
    },
  }) satisfies ServiceFeature;
