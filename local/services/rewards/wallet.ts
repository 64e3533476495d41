/*
 * Lets a signed-in account see its balance, buy items and wear them. Both routes end in the same
 * full reply on success, so the launcher gets the new state without a second request, while a
 * refusal carries only a code. The purses hold all the state, and the control functions change
 * them directly for an account found by email.
 */
import { fieldsOf } from '../../../src/shared/fields.ts';
import { asText } from '../http/asText.ts';
import type { Ground, Subject } from '../ground.ts';
import type { Reply } from '../http/route.ts';
import { EARN, payForStreams } from './earnings.ts';
import type { Reward } from './purses.ts';
import type { Rank } from './ranks.ts';
import { SHOP_ITEMS, SHOP_ITEMS_BY_ID } from './shopItems.ts';

/** Slot → the kind of item that is worn there. */
const SLOTS = new Map([
  ['nameColor', 'name'],
  ['title', 'title'],
  ['frame', 'frame'],
  ['theme', 'theme'],
]);

const refuse = (code: string): Reply => ({ json: { ok: false, code } });

/** The shop, and what streaming pays. */
export function wallet(ground: Ground) {
  const { signedIn, accounts, purses } = ground;

  // Stream earnings are settled before the purse is read, so that they count in this balance.
  // `takeUntold` hands over the pending rewards, so building a reply isn't a pure read.
  const reply = (accountId: string): Reply => {
    payForStreams(ground, accountId);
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
    site: {
      'GET /api/wallet': signedIn((_, { id }) => reply(id)),

      'POST /api/wallet': signedIn((call, { id }) => {
        const { action, item, slot } = fieldsOf(call.json);
        const wanted = SHOP_ITEMS_BY_ID.get(asText(item));
        const isOwned = wanted !== undefined && (purses.of(id).owned[wanted.id] ?? 0) > 0;
        if (action === 'buy') {
          // Earned items have the price 0, so without this check anyone could take them for
          // nothing.
          if (!wanted || wanted.earnedOnly || wanted.isDefault) return refuse('item');
          if (isOwned) return refuse('owned');
          return purses.buy(id, wanted.id, wanted.price) ? reply(id) : refuse('funds');
        }
        if (action === 'equip') {
          const kind = SLOTS.get(asText(slot));
          // Null empties the slot and needs no ownership. Otherwise the item must be owned and
          // fit: `title:chill` is refused for the slot `frame`, because its kind is `title`.
          if (!kind || (item !== null && !(isOwned && wanted.kind === kind))) return refuse('item');
          purses.wear(id, asText(slot), item === null ? null : asText(item));
          return reply(id);
        }
        return refuse('action');
      }),
    },
    control: {
      /** The reason is a code that the shop's history knows. */
      pay(email: string, reward: Reward, reason = 'gift'): void {
        purses.pay(accounts.idOf(email), reason, reward);
      },
      setRank(email: string, rank: Rank['id']): void {
        purses.setRank(accounts.idOf(email), rank);
      },
    },
  } satisfies Subject;
}
