import { fieldsOf } from '../../../src/shared/fields.ts';
import { ROOM_GIFTS } from '../../room/roomGifts.ts';
import type { Ground, Subject } from '../ground.ts';

interface KnownGift {
  id: number;
  name: string;
  coins: number;
  imageUrl: string;
  source: 'list' | 'event';
}

const BATCH_LIMIT = 1000;

/** TikTok's gifts. Launchers bring what they see of them. */
export function giftList({ store, signedIn }: Ground) {
  const gifts = store.map<KnownGift>('gifts');
  const idsFrom = (source: KnownGift['source']) =>
    [...gifts.values()].filter((gift) => gift.source === source).map(({ id }) => id);

  return {
    site: {
      /** Others have been in the practice room before: all its gifts have pictures from the start. */
      'GET /api/gifts': ({ headers }) => {
        // Launchers take pictures over HTTPS only, which this port speaks as well.
        const pictures = `https://${headers.host}/room/pictures/gift`;
        const known = new Map<number, Omit<KnownGift, 'source'>>(
          ROOM_GIFTS.map(({ id, name, coins, picture }) => [
            id,
            { id, name, coins, imageUrl: `${pictures}/${picture}.svg` },
          ]),
        );
        for (const { source: _, ...gift } of gifts.values()) known.set(gift.id, gift);
        return { json: { gifts: [...known.values()] } };
      },

      'GET /api/gifts/ids': () => ({ json: { ids: idsFrom('list'), eventIds: idsFrom('event') } }),

      'POST /api/gifts/catalog': signedIn((call) => {
        const { gifts: given, source } = fieldsOf(call.json);
        const isKnown = source === 'list' || source === 'event';
        if (!Array.isArray(given) || given.length > BATCH_LIMIT || !isKnown) {
          return { status: 400, json: { error: 'Not a list of gifts' } };
        }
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
    },
  } satisfies Subject;
}
