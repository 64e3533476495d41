import { asRecord } from '../../../src/shared/fields.ts';
import { ROOM_GIFTS } from '../../room/roomGifts.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';

/** Whether a launcher has found the gift in a gift list of TikTok, or in the event of a sent gift. */
type GiftSource = 'list' | 'event';

interface ReportedGift {
  id: number;
  name: string;
  coins: number;
  imageUrl: string;
  source: GiftSource;
}

const MAX_BATCH_SIZE = 1000;

/** All known gifts with their pictures. Launchers add the gifts that they have seen on TikTok. */
export function createGiftListService({ store, requireAccount }: LocalServicesContext) {
  const giftsReportedByLaunchers = store.getMap<ReportedGift>('gifts');
  const listGiftIdsFrom = (source: GiftSource) =>
    [...giftsReportedByLaunchers.values()].filter((gift) => gift.source === source).map(({ id }) => id);

  return {
    siteRoutes: {
      /** Contains the simulated room's gifts from the start, as if other launchers had sent them. */
      'GET /api/gifts': ({ headers }) => {
        // An HTTPS address, because the launcher loads pictures only over HTTPS.
        const picturesUrl = `https://${headers.host}/room/pictures/gift`;
        const giftsById = new Map<number, Omit<ReportedGift, 'source'>>(
          ROOM_GIFTS.map(({ id, name, coins, picture }) => [
            id,
            { id, name, coins, imageUrl: `${picturesUrl}/${picture}.svg` },
          ]),
        );
        for (const { source: _, ...gift } of giftsReportedByLaunchers.values()) giftsById.set(gift.id, gift);
        return { json: { gifts: [...giftsById.values()] } };
      },

      'GET /api/gifts/ids': () => ({
        json: { ids: listGiftIdsFrom('list'), eventIds: listGiftIdsFrom('event') },
      }),

      'POST /api/gifts/catalog': requireAccount((request) => {
        const { gifts: sentGifts, source } = asRecord(request.json);
        const isValidSource = source === 'list' || source === 'event';
        if (!Array.isArray(sentGifts) || sentGifts.length > MAX_BATCH_SIZE || !isValidSource) {
          return { status: 400, json: { error: 'Not a list of gifts' } };
        }
        for (const gift of sentGifts.map(asRecord)) {
          const { id, name, coins, imageUrl } = gift;
          if (typeof id !== 'number' || typeof name !== 'string' || typeof coins !== 'number') continue;
          if (typeof imageUrl !== 'string' || !imageUrl.startsWith('https://')) continue;
          // A gift list of TikTok is more reliable than a single gift in a stream.
          if (source === 'event' && giftsReportedByLaunchers.get(String(id))?.source === 'list') continue;
          giftsReportedByLaunchers.set(String(id), { id, name, coins, imageUrl, source });
        }
        store.save();
        return { json: { ok: true } };
      }),
    },
  } satisfies ServiceFeature;
}
