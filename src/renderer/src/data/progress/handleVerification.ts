// Verifies that a TikTok name, also called handle, belongs to the streamer. The streamer types a code into
// the chat of their own TikTok LIVE stream, where the realtime server looks for it.

import { useEffect } from 'react';
import { asRecord, isRecord, asText } from '../../../../shared/fields.ts';
import type { HandleClaim } from '../../../../shared/records/live.ts';
import { parseTikTokName } from '../../../../shared/tiktokName.ts';
import { createAccountRecord, type PostResult } from '../account/accountRecord.ts';
import { clearOnAccountChange } from '../account/clearOnAccountChange.ts';
import { reloadRoom } from '../account/room.ts';
import { REALTIME_URL } from '../account/webService.ts';
import { createStore, useStore } from '../createStore.ts';
import { loadLeague } from './league.ts';

/** A verification that the streamer has started. */
export interface PendingVerification {
  handle: string;
  code: string;
  /**
   * "waiting" for the stream, "listening" to its chat, "saving", "verified" or "expired". Newer servers may
   * send other states.
   */
  state: string;
}

export interface TikTokHandleVerification {
  /** The verified TikTok names. */
  verified: readonly string[];
  pending: PendingVerification | null;
}

const POLL_MS = 4_000;
export const HANDLE_PATTERN = /^[a-z0-9._]{2,24}$/;
export const normalizeTikTokHandle = (text: string) => parseTikTokName(text).toLowerCase();

const RUNNING_STATES = ['waiting', 'listening', 'saving'];
/** Whether the server is still waiting for the code. */
export const isVerificationRunning = (pending: PendingVerification | null | undefined) =>
  RUNNING_STATES.includes(pending?.state ?? '');

function readPending(raw: unknown): PendingVerification | null {
  const { handle, code, state } = asRecord(raw);
  return isRecord(raw)
    ? { handle: asText(handle) ?? '', code: asText(code) ?? '', state: asText(state) ?? '' }
    : null;
}

/** Reads the server's reply. Fields that are missing in it keep their previous values. */
export function readTikTokHandleVerification(
  reply: unknown,
  previous: TikTokHandleVerification | null,
): TikTokHandleVerification | null {
  const { ok, verified, pending } = asRecord(reply);
  if (ok !== true) return null;
  return {
    verified: Array.isArray(verified)
      ? verified.map((entry) => asText(asRecord(entry).handle)).filter((handle) => handle !== null)
      : (previous?.verified ?? []),
    pending: pending === undefined ? (previous?.pending ?? null) : readPending(pending),
  };
}

const verificationRecord = createAccountRecord<TikTokHandleVerification>({
  path: () => `${REALTIME_URL}/tiktok/verify`,
  maxAgeMs: 0,
  parseReply: (reply, { previous }) => readTikTokHandleVerification(reply, previous),
});

let pollTimer: ReturnType<typeof setTimeout> | undefined;
const stopPolling = () => clearTimeout(pollTimer);
clearOnAccountChange(stopPolling);

/**
 * Asks for the state every 4 s while the server is waiting for the code, even if the streamer opens another
 * page or a request fails.
 */
function schedulePoll() {
  stopPolling();
  if (isVerificationRunning(verificationRecord.get().data?.pending))
    pollTimer = setTimeout(() => void pollVerification(), POLL_MS);
}

async function pollVerification() {
  const wasRunning = isVerificationRunning(verificationRecord.get().data?.pending);
  await verificationRecord.load();
  if (wasRunning && verificationRecord.get().data?.pending?.state === 'verified') {
    // The league and the streamer's room need a verified name, so load them again.
    void loadLeague(true);
    reloadRoom();
  }
  schedulePoll();
}

/** The streamer's verified TikTok names and the running verification. */
export function useHandleVerify() {
  useEffect(() => {
    const load = () => void pollVerification();
    load();
    window.addEventListener('focus', load);
    return () => window.removeEventListener('focus', load);
  }, []);
  const { data, isUnreachable } = useStore(verificationRecord);
  return { verified: data?.verified ?? [], pending: data?.pending ?? null, isUnreachable };
}

/** Starts a verification. Its code is then in `pending`. */
export async function startHandleVerify(handle: string): Promise<PostResult> {
  const isApplied = ({ pending }: TikTokHandleVerification) =>
    pending?.handle === handle && isVerificationRunning(pending);
  const result = await verificationRecord.post({ handle }, { isApplied });
  schedulePoll();
  return result;
}

export async function cancelHandleVerify(): Promise<void> {
  await verificationRecord.post(
    { cancel: true },
    { preview: (data) => ({ ...data, pending: null }), isApplied: ({ pending }) => pending === null },
  );
  schedulePoll();
}

/**
 * Set when the TikTok name of the running stream belongs to another account. The web service repeats this
 * every minute, so `dismissedClaim` remembers what the streamer has closed.
 */
const claims = createStore<{ claim: HandleClaim | null; dismissedClaim: string }>({
  claim: null,
  dismissedClaim: '',
});
clearOnAccountChange(() => claims.set({ claim: null, dismissedClaim: '' }));

/** Receives the report that a stream isn't counted, because its TikTok name belongs to another account. */
export const subscribeToHandleClaims = () =>
  window.api?.onLiveClaim(({ code, username }) => {
    const claim = { code, username: username.toLowerCase() };
    const { claim: previous } = claims.get();
    if (JSON.stringify(claim) !== JSON.stringify(previous)) claims.change({ claim });
  });

export const dismissHandleClaim = () => claims.change({ dismissedClaim: JSON.stringify(claims.get().claim) });

/** The report to show. Null if the streamer has closed it or has verified the name. */
export function useHandleClaim(): HandleClaim | null {
  const { claim, dismissedClaim } = useStore(claims);
  const { data } = useStore(verificationRecord);
  if (!claim || JSON.stringify(claim) === dismissedClaim || data?.verified.includes(claim.username))
    return null;
  return claim;
}
