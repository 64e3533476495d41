/*
 * Keeps a shared catalog of gifts that launchers report, and passes batches of earned gifts on to
 * `streams`. The catalog lives in the store's map `gifts`, keyed by the gift id as text, and each
 * entry remembers the source it came from. That source decides what may overwrite an entry, and it
 * splits the ids into two lists for launchers. Both POST routes need an account, while the GET
 * routes answer without one.
 */
import { fieldsOf } from '../../../src/shared/fields.ts';
import { asText } from '../http/asText.ts';
import type { Routes } from '../http/route.ts';
import type { Store } from '../store.ts';
import type { SignedIn } from './signedIn.ts';
import type { Streams } from './streams.ts';

interface KnownGift {
  id: number;
  name: string;
  coins: number;
  imageUrl: string;
  source: 'list' | 'event';
}

const BATCH_LIMIT = 1000;

export function giftRoutes(deps: {
  store: Store;
  signedIn: SignedIn;
  streams: Streams;
  now: () => number;
}): Routes {
  const { store, signedIn, streams, now } = deps;
  const gifts = store.map<KnownGift>('gifts');
  const idsFrom = (source: KnownGift['source']) =>
    [...gifts.values()].filter((gift) => gift.source === source).map(({ id }) => id);

  return {
    /** What launchers have contributed. While that is nothing, a launcher keeps the list it ships. */
    'GET /api/gifts': () => ({
      json: {
        gifts: [...gifts.values()].map(({ id, name, coins, imageUrl }) => ({ id, name, coins, imageUrl })),
      },
    }),

    'GET /api/gifts/ids': () => ({ json: { ids: idsFrom('list'), eventIds: idsFrom('event') } }),

    'POST /api/gifts/catalog': signedIn((call) => {
      const { gifts: given, source } = fieldsOf(call.json);
      if (!Array.isArray(given) || given.length > BATCH_LIMIT || (source !== 'list' && source !== 'event')) {
        return { status: 400, json: { error: 'Not a list of gifts' } };
      }
      // An entry with a wrong field is skipped on its own, so the rest of the batch is still
      // stored and the reply is still ok.
      for (const gift of given.map(fieldsOf)) {
        const { id, name, coins, imageUrl } = gift;
        if (typeof id !== 'number' || typeof name !== 'string' || typeof coins !== 'number') continue;
        if (typeof imageUrl !== 'string' || !imageUrl.startsWith('https://')) continue;
        // A room's own list knows better than a single live gift.
        if (source === 'event' && gifts.get(String(id))?.source === 'list') continue;
        gifts.set(String(id), { id, name, coins, imageUrl, source });
      }
      store.save();
      return { json: { ok: true } };
    }),

    'POST /api/gifts/ingest': signedIn((call, account) => {
      const { sessionId, gameId, viewers, events } = fieldsOf(call.json);
      if (typeof sessionId !== 'string' || !Array.isArray(events) || events.length > 500) {
        return { status: 400, json: { error: 'Not a batch of gifts' } };
      }
      // The account comes from the session, not from the body. Numbers are forced into range
      // first, because they are summed later: a count of 0 or "x" becomes 1, coins of -5 become 0,
      // and a missing time becomes the current one.
      streams.ingest(
        account.id,
        {
          sessionId,
          gameId: typeof gameId === 'string' ? gameId : null,
          viewers: Number(viewers) || 0,
          gifts: events.map(fieldsOf).map(({ msgId, sender, count, coins, at }) => ({
            msgId: asText(msgId),
            sender: asText(sender),
            count: Math.max(1, Number(count) || 1),
            coins: Math.max(0, Number(coins) || 0),
            at: Number(at) || now(),
          })),
        },
        now(),
      );
      return { json: { ok: true } };
    }),
  };
}
