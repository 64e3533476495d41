import { fieldsOf } from '../../../src/shared/fields.ts';
import { asText } from '../http/asText.ts';
import type { Reply, Routes } from '../http/route.ts';
import type { SignedIn } from '../site/signedIn.ts';
import type { Purses } from './purses.ts';
import { SHOP_ITEMS, SHOP_ITEMS_BY_ID } from './shopItems.ts';

/** Slot → the kind of item that is worn there. */
const SLOTS = new Map([
  ['nameColor', 'name'],
  ['title', 'title'],
  ['frame', 'frame'],
  ['theme', 'theme'],
]);

/** Tokens for what streamers do, as the shop tells it. */
export const EARN = { day: 20, week: 50, firstStream: 100, goalSet: 25 };

const refuse = (code: string): Reply => ({ json: { ok: false, code } });

export function walletRoutes({ signedIn, purses }: { signedIn: SignedIn; purses: Purses }): Routes {
  const reply = (accountId: string): Reply => {
    const { tokens, owned, worn, history } = purses.of(accountId);
    return {
      json: {
        ok: true,
        enabled: true,
        balance: tokens,
        catalog: SHOP_ITEMS,
        inventory: owned,
        equipped: { nameColor: null, title: null, frame: null, theme: null, ...worn },
        earned: purses.takeUntold(accountId),
        earn: EARN,
        history,
      },
    };
  };

  return {
    'GET /api/wallet': signedIn((_, { id }) => reply(id)),

    'POST /api/wallet': signedIn((call, { id }) => {
      const { action, item, slot } = fieldsOf(call.json);
      const wanted = SHOP_ITEMS_BY_ID.get(asText(item));
      const isOwned = wanted !== undefined && (purses.of(id).owned[wanted.id] ?? 0) > 0;
      if (action === 'buy') {
        if (!wanted || wanted.earnedOnly || wanted.isDefault) return refuse('item');
        if (isOwned) return refuse('owned');
        return purses.buy(id, wanted.id, wanted.price) ? reply(id) : refuse('funds');
      }
      if (action === 'equip') {
        const kind = SLOTS.get(asText(slot));
        if (!kind || (item !== null && !(isOwned && wanted.kind === kind))) return refuse('item');
        purses.wear(id, asText(slot), item === null ? null : asText(item));
        return reply(id);
      }
      return refuse('action');
    }),
  };
}
