/*
 * Gives an account a code for the name it claims and watches the room's chat for it. Requests wait
 * in a map by account, which the chat listener marks as verified and the routes read, so a client
 * learns of the success by asking again. The proved name itself goes to `verifiedNames`; the map
 * is lost on a restart.
 */
import { randomInt } from 'node:crypto';
import { asRecord } from '../../../src/shared/fields.ts';
import type { LocalServicesContext, ServiceFeature } from '../serviceContext.ts';
import { toText } from '../http/toText.ts';
import type { Reply } from '../http/route.ts';

interface PendingVerification {
  handle: string;
  code: string;
  requestedAt: number;
  isVerified: boolean;
}

/**
 * Serves twice: as the time in which the code is accepted, and as the time for which a success is
 * still reported. Both run from the request.
 */
const CODE_LIFETIME_MS = 15 * 60_000;
const HANDLE = /^[a-z0-9_.]{2,24}$/;

/**
 * Verifies that a TikTok name belongs to the streamer: while live under this name, the streamer types a code
 * into the chat.
 */
export function createNameVerificationService({
  verifiedNames,
  room,
  requireAccount,
  now,
}: LocalServicesContext) {
  const pendingByAccount = new Map<string, PendingVerification>();

  room.onEvent((event) => {
    if (event.type !== 'chat') return;
    // Looks at all the pending requests, so one that doesn't match or is too old is skipped with
    // `continue` and doesn't stop the search. The code may stand anywhere in the message.
    for (const [accountId, verification] of pendingByAccount) {
      if (!event.text.includes(verification.code) || now() - verification.requestedAt > CODE_LIFETIME_MS)
        continue;
      verification.isVerified = true;
      verifiedNames.assignToAccount(verification.handle, accountId);
    }
  });

  function getState({ isVerified, requestedAt }: PendingVerification): string {
    // Must come first, or a verified request would turn into "expired" after 15 minutes.
    if (isVerified) return 'verified';
    if (now() - requestedAt > CODE_LIFETIME_MS) return 'expired';
    return room.getState().live ? 'listening' : 'waiting';
  }

  function createReply(accountId: string): Reply {
    const verification = pendingByAccount.get(accountId);
    // Stop reporting the success after a while, so that the streamer can verify another name.
    const isOutdated = verification?.isVerified && now() - verification.requestedAt > CODE_LIFETIME_MS;
    // An expired request without success stays visible, with the state "expired", until it is
    // cancelled or replaced. An outdated success becomes null.
    return {
      json: {
        ok: true,
        verified: verifiedNames.listOwnedBy(accountId).map((handle) => ({ handle })),
        pending:
          verification && !isOutdated
            ? { handle: verification.handle, code: verification.code, state: getState(verification) }
            : null,
      },
    };
  }

  return {
    realtimeRoutes: {
      'GET /tiktok/verify': requireAccount((_, account) => createReply(account.id)),
      'POST /tiktok/verify': requireAccount((request, account) => {
        const { handle, cancel } = asRecord(request.json);
        if (cancel === true) {
          // Drops only the request. Names that are already verified stay with the account.
          pendingByAccount.delete(account.id);
          return createReply(account.id);
        }
        const requestedHandle = toText(handle);
        if (!HANDLE.test(requestedHandle)) return { status: 400, json: { ok: false, code: 'bad-handle' } };
        // The upper bound is exclusive, so the code has six digits and no leading zero: 100000 to
        // 999999.
        const code = String(randomInt(100_000, 1_000_000));
        // Replaces an earlier request of this account, whose code then no longer counts.
        pendingByAccount.set(account.id, {
          handle: requestedHandle,
          code,
          requestedAt: now(),
          isVerified: false,
        });
        return createReply(account.id);
      }),
    },
  } satisfies ServiceFeature;
}
