import { randomUUID } from 'node:crypto';
import { asRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { toText } from '../http/toText.ts';

type BoxReward = { kind: 'tokens'; amount: number } | { kind: 'item'; id: string };

/** The text of a gift box, and the rewards inside. */
interface GiftBoxContent {
  title: string;
  message: string;
  rewards: BoxReward[];
}

interface GiftBox extends GiftBoxContent {
  accountId: string;
  state: 'waiting' | 'expired' | 'opened';
}

const DEFAULT_CONTENT: GiftBoxContent = {
  title: 'Thank you for streaming!',
  message: 'Your viewers had a great time this week.\nHere is something for you.',
  rewards: [{ kind: 'tokens', amount: 50 }],
};

/** Presents from the Zanderloop team. Each box can be opened once. */
export function createGiftBoxService({ requireAccount, store, accounts, wallets }: LocalServicesContext) {
  const boxes = store.getMap<GiftBox>('gift-boxes');

  return {
    siteRoutes: {
      'GET /api/gift-boxes': requireAccount((_, account) => {
        const waitingBoxes = [...boxes].filter(
          ([, box]) => box.accountId === account.id && box.state === 'waiting',
        );
        return {
          json: {
            ok: true,
            boxes: waitingBoxes.map(([id, { title, message, rewards }]) => ({ id, title, message, rewards })),
          },
        };
      }),

      'POST /api/gift-boxes': requireAccount((request, account) => {
        const box = boxes.get(toText(asRecord(request.json).id));
        if (box?.accountId !== account.id || box.state === 'opened')
          return { status: 404, json: { ok: false } };
        if (box.state === 'expired') return { status: 410, json: { ok: false } };
        box.state = 'opened';
        for (const reward of box.rewards) {
          const walletReward = reward.kind === 'tokens' ? { tokens: reward.amount } : { item: reward.id };
          wallets.payRewardSilently(account.id, 'gift', walletReward);
        }
        return { json: { ok: true, rewards: box.rewards } };
      }),
    },
    testControls: {
      /** Sends a gift box and returns its id. `content` replaces parts of the default one. */
      sendGiftBox(email: string, content: Partial<GiftBoxContent> = {}): string {
        const id = randomUUID();
        boxes.set(id, {
          ...DEFAULT_CONTENT,
          ...content,
          accountId: accounts.getAccountId(email),
          state: 'waiting',
        });
        store.save();
        return id;
      },
      /**
       * Expires a gift box. A launcher that already shows the box notices this only when the streamer opens
       * it.
       */
      expireGiftBox(id: string): void {
        const box = boxes.get(id);
        if (!box) throw new Error(`No such gift box: ${id}`);
        box.state = 'expired';
        store.save();
      },
    },
  } satisfies ServiceFeature;
}
