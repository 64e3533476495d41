/*
 * Keeps gift boxes in the store and lets signed-in accounts list and open their own. A box starts
 * as 'waiting' and becomes 'opened' through the site or 'expired' through the controls. Only
 * waiting boxes are listed and can be opened.
 */
import { randomUUID } from 'node:crypto';
import { fieldsOf } from '../../../src/shared/fields.ts';
import type { Ground, Subject } from '../ground.ts';
import { asText } from '../http/asText.ts';

type Content = { kind: 'tokens'; amount: number } | { kind: 'item'; id: string };

/** What the streamer reads, and what is inside. */
interface Present {
  title: string;
  message: string;
  rewards: Content[];
}

interface GiftBox extends Present {
  accountId: string;
  state: 'waiting' | 'expired' | 'opened';
}

const PRESENT: Present = {
  title: 'Thank you for streaming!',
  message: 'Your viewers had a great time this week.\nHere is something for you.',
  rewards: [{ kind: 'tokens', amount: 50 }],
};

/** Presents from the makers of the launcher, each opened once. */
export function giftBoxes({ signedIn, store, accounts, purses }: Ground) {
  const boxes = store.map<GiftBox>('gift-boxes');

  return {
    site: {
      'GET /api/gift-boxes': signedIn((_, account) => {
        const own = [...boxes].filter(([, box]) => box.accountId === account.id && box.state === 'waiting');
        return {
          json: {
            ok: true,
            boxes: own.map(([id, { title, message, rewards }]) => ({ id, title, message, rewards })),
          },
        };
      }),

      'POST /api/gift-boxes': signedIn((call, account) => {
        const box = boxes.get(asText(fieldsOf(call.json).id));
        // An unknown id, somebody else's box and an opened box all get the same 404. The optional
        // chaining covers the unknown id, whose undefined account never equals a real one.
        if (box?.accountId !== account.id || box.state === 'opened')
          return { status: 404, json: { ok: false } };
        if (box.state === 'expired') return { status: 410, json: { ok: false } };
        // The state is what stops a second payment, because give() is called without any key that
        // would mark the reward as paid.
        box.state = 'opened';
        for (const content of box.rewards) {
          const reward = content.kind === 'tokens' ? { tokens: content.amount } : { item: content.id };
          // give() doesn't add to the untold rewards as pay() would. The reply below already names
          // them, so the launcher would otherwise announce them twice.
          purses.give(account.id, 'gift', reward);
        }
        return { json: { ok: true, rewards: box.rewards } };
      }),
    },
    control: {
      /** Answers its id. What isn't named is as in any thank-you. */
      sendGiftBox(email: string, present: Partial<Present> = {}): string {
        const id = randomUUID();
        // The account and the state come last, so the given present can't replace them. With only
        // a title given, the message and the 50 tokens stay as in PRESENT.
        boxes.set(id, { ...PRESENT, ...present, accountId: accounts.idOf(email), state: 'waiting' });
        store.save();
        return id;
      },
      /** A launcher that has it already only finds out when it is opened. */
      expireGiftBox(id: string): void {
        const box = boxes.get(id);
        if (!box) throw new Error(`No such gift box: ${id}`);
        box.state = 'expired';
        store.save();
      },
    },
  } satisfies Subject;
}
