/*
 * Answers the launcher's wallet requests: reading the wallet, buying items and wearing them. Each
 * successful request ends in the same full wallet reply, which first pays what the streams have
 * earned. Refused requests get only a code.
 */
import { asRecord } from '../../../src/shared/fields.ts';
import { toText } from '../http/toText.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import type { Reply } from '../http/route.ts';
import { EARNINGS, payStreamRewards } from './earnings.ts';
import type { Reward } from './wallets.ts';
import type { Rank } from './ranks.ts';
import { SHOP_ITEMS, SHOP_ITEMS_BY_ID } from './shopItems.ts';

/** Which kind of item can be worn in which slot. */
const KIND_BY_SLOT = new Map([
  ['nameColor', 'name'],
  ['title', 'title'],
  ['frame', 'frame'],
  ['theme', 'theme'],
]);

/**
 * The code tells the launcher the reason: 'item', 'owned', 'funds' or 'action'.
 */
const refuse = (code: string): Reply => ({ json: { ok: false, code } });

/** The shop: buying and wearing items, and the tokens that streams have earned. */
export function createShopService(context: LocalServicesContext) {
  const { requireAccount, accounts, wallets } = context;

  const createWalletReply = (accountId: string): Reply => {
    // This must come before the wallet is read, so that the balance and the history below include
    // the new payments. Even a plain GET can therefore pay rewards.
    payStreamRewards(context, accountId);
    const { tokens, owned, worn, history } = wallets.getWallet(accountId);
    return {
      json: {
        ok: true,
        enabled: true,
        balance: tokens,
        catalog: SHOP_ITEMS,
        inventory: owned,
        equipped: { nameColor: null, title: null, frame: null, theme: null, ...worn },
        earned: wallets.takeUnannouncedRewards(accountId),
        earn: EARNINGS,
        history,
      },
    };
  };

  return {
    siteRoutes: {
      'GET /api/wallet': requireAccount((_, { id }) => createWalletReply(id)),

      'POST /api/wallet': requireAccount((request, { id }) => {
        const { action, item, slot } = asRecord(request.json);
        const selectedItem = SHOP_ITEMS_BY_ID.get(toText(item));
        // An unknown item counts as not owned, so the checks below can rely on selectedItem
        // wherever isOwned is true.
        const isOwned = selectedItem !== undefined && (wallets.getWallet(id).owned[selectedItem.id] ?? 0) > 0;
        if (action === 'buy') {
          // Items that can only be earned and default items are in the catalog, but not for sale.
          if (!selectedItem || selectedItem.earnedOnly || selectedItem.isDefault) return refuse('item');
          // The shop sells each item once per account, so this check must come before buy() takes
          // any tokens.
          if (isOwned) return refuse('owned');
          return wallets.buy(id, selectedItem.id, selectedItem.price)
            ? createWalletReply(id)
            : refuse('funds');
        }
        if (action === 'equip') {
          const kind = KIND_BY_SLOT.get(toText(slot));
          // Null takes off whatever is in the slot, and needs only a known slot. Otherwise the
          // item must be owned and of the slot's kind: a 'title' item in the slot 'frame' is
          // refused, while 'nameColor' takes items of the kind 'name'.
          if (!kind || (item !== null && !(isOwned && selectedItem.kind === kind))) return refuse('item');
          wallets.wear(id, toText(slot), item === null ? null : toText(item));
          return createWalletReply(id);
        }
        return refuse('action');
      }),
    },
    testControls: {
      /** Pays tokens or an item. `reason` is a code that the launcher translates in the shop's history. */
      pay(email: string, reward: Reward, reason = 'gift'): void {
        wallets.payRewardOnce(accounts.getAccountId(email), reason, reward);
      },
      setRank(email: string, rank: Rank['id']): void {
        wallets.setRank(accounts.getAccountId(email), rank);
      },
    },
  } satisfies ServiceFeature;
}
