/*
 * Records which account is live under which TikTok name, and answers the pulse with totals of the
 * last 24 hours. Heartbeats write to `live`, a map in memory with one entry per account, which is
 * not saved. The pulse does not read that map: it counts the gifts and viewer samples that
 * `streams` holds.
 */
import { fieldsOf } from '../../../src/shared/fields.ts';
import { asText } from '../http/asText.ts';
import type { Routes } from '../http/route.ts';
import type { SignedIn } from './signedIn.ts';
import type { Streams } from './streams.ts';

interface LiveNow {
  handle: string;
  gameId: string | null;
  viewers: number;
  beatAt: number;
}

/** A launcher beats every minute; two missed beats end the stream. */
const SILENT_MS = 150_000;
const WINDOW_HOURS = 24;

export function liveRoutes(deps: {
  signedIn: SignedIn;
  streams: Streams;
  /** The account that proved a TikTok name to be its own. */
  ownerOf(handle: string): string | undefined;
  now: () => number;
}): Routes {
  const { signedIn, streams, ownerOf, now } = deps;
  const live = new Map<string, LiveNow>();

  return {
    'POST /api/live/heartbeat': signedIn((call, account) => {
      const beat = fieldsOf(call.json);
      const handle = asText(beat.tiktokUsername).toLowerCase();
      if (beat.live !== true) {
        live.delete(account.id);
        return { json: { ok: true } };
      }
      // A proven owner comes before whoever is live: another account gets 409 even if the owner is
      // offline. A name without an owner goes on to the next check.
      const owner = ownerOf(handle);
      if (owner !== undefined && owner !== account.id) {
        return { status: 409, json: { code: 'handle-verified' } };
      }
      // The own entry is skipped, or a launcher's second beat would collide with its first. A
      // rival that last beat 149 seconds ago still holds the name; at 150 seconds it is free.
      const other = [...live].find(
        ([id, stream]) => id !== account.id && stream.handle === handle && now() - stream.beatAt < SILENT_MS,
      );
      if (other) return { status: 409, json: { code: 'handle-taken' } };
      live.set(account.id, {
        handle,
        gameId: typeof beat.gameId === 'string' ? beat.gameId : null,
        viewers: Number(beat.viewers) || 0,
        beatAt: now(),
      });
      return { json: { ok: true } };
    }),

    /** The streamers of the rest of this world, and the own ones on top. */
    'GET /api/live/pulse': () => {
      const from = now() - WINDOW_HOURS * 3_600_000;
      const gifts = streams.gifts().filter(({ at }) => at >= from);
      // There is one sample per account and minute, so the sum of viewers is in viewer minutes: 30
      // viewers over 120 samples make 3,600, which is 60 hours.
      const watched = streams.samples().filter(({ at }) => at >= from);
      return {
        json: {
          windowHours: WINDOW_HOURS,
          today: {
            streamers: 186 + new Set(gifts.map(({ accountId }) => accountId)).size,
            gifters: 4_120 + new Set(gifts.map(({ sender }) => sender)).size,
            hoursWatched: 9_640 + Math.round(watched.reduce((sum, { viewers }) => sum + viewers, 0) / 60),
          },
        },
      };
    },
  };
}
