/*
 * Links TikTok names to accounts by means of a code that has to appear in the room's chat. A POST
 * stores a pending request with a new code, the chat listener marks it as seen and gives the name
 * to the account, and a GET reports how far it has come. `pending` holds one request per account,
 * in memory.
 */
import { randomInt } from 'node:crypto';
import { fieldsOf } from '../../../src/shared/fields.ts';
import type { Ground, Subject } from '../ground.ts';
import { asText } from '../http/asText.ts';
import type { Reply } from '../http/route.ts';

interface Pending {
  handle: string;
  code: string;
  askedAt: number;
  seen: boolean;
}

const VALID_MS = 15 * 60_000;
const HANDLE = /^[a-z0-9_.]{2,24}$/;

/** A streamer proves a TikTok name by typing a code into the chat of the own stream: here, the room's. */
export function handleVerify({ handles, room, signedIn, now }: Ground) {
  const pending = new Map<string, Pending>();

  room.onEvent((event) => {
    if (event.type !== 'chat') return;
    for (const [accountId, asked] of pending) {
      // The code may stand anywhere within a message, but counts for 15 minutes from the request
      // at most.
      if (!event.text.includes(asked.code) || now() - asked.askedAt > VALID_MS) continue;
      asked.seen = true;
      handles.give(asked.handle, accountId);
    }
  });

  function stateOf({ seen, askedAt }: Pending): string {
    // Checked before the age, so that a proven name does not turn into an expired one.
    if (seen) return 'verified';
    if (now() - askedAt > VALID_MS) return 'expired';
    return room.state().live ? 'listening' : 'waiting';
  }

  function reply(accountId: string): Reply {
    const asked = pending.get(accountId);
    // Told long enough: the streamer may verify another one.
    const isOver = asked?.seen && now() - asked.askedAt > VALID_MS;
    return {
      json: {
        ok: true,
        verified: handles.of(accountId).map((handle) => ({ handle })),
        pending: asked && !isOver ? { handle: asked.handle, code: asked.code, state: stateOf(asked) } : null,
      },
    };
  }

  return {
    realtime: {
      'GET /tiktok/verify': signedIn((_, account) => reply(account.id)),
      'POST /tiktok/verify': signedIn((call, account) => {
        const { handle, cancel } = fieldsOf(call.json);
        if (cancel === true) {
          pending.delete(account.id);
          return reply(account.id);
        }
        const wanted = asText(handle);
        if (!HANDLE.test(wanted)) return { status: 400, json: { ok: false, code: 'bad-handle' } };
        const code = String(randomInt(100_000, 1_000_000));
        // Replaces an earlier request, whose code then stops working. The upper bound of
        // `randomInt` is exclusive, so codes run from 100000 to 999999 and have six digits.
        pending.set(account.id, { handle: wanted, code, askedAt: now(), seen: false });
        return reply(account.id);
      }),
    },
  } satisfies Subject;
}
