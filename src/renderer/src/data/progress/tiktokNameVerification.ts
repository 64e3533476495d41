// Verifies that a TikTok name, also called handle, belongs to the streamer. The streamer types a code into
// the chat of their own TikTok LIVE stream, where the realtime server looks for it.

import { useEffect } from 'react';
import { asRecord, isRecord, asText } from '../../../../shared/fields.ts';
import type { HandleClaim } from '../../../../shared/records/live.ts';
import { parseTikTokName } from '../../../../shared/tiktokName.ts';
import { createAccountDataStore, type PostResult } from '../account/accountDataStore.ts';
import { clearOnAccountChange } from '../account/clearOnAccountChange.ts';
import { reloadOwnRoom } from '../account/virtualRoom.ts';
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

export interface TikTokNameVerification {
  /** The verified TikTok names. */
  verified: readonly string[];
  pending: PendingVerification | null;
}

const POLL_MS = 4_000;
export const HANDLE_PATTERN = /^[a-z0-9._]{2,24}$/;
export const normalizeTikTokName = (text: string) => parseTikTokName(text).toLowerCase();

const RUNNING_STATES = ['waiting', 'listening', 'saving'];
/**
 * Whether the verification is still running: the server waits for the streamer to write the code in their
 * TikTok chat, or saves the result.
 */
export const isVerificationRunning = (pending: PendingVerification | null | undefined) =>
  RUNNING_STATES.includes(pending?.state ?? '');

function readPending(raw: unknown): PendingVerification | null {
  const { handle, code, state } = asRecord(raw);
  return isRecord(raw)
    ? { handle: asText(handle) ?? '', code: asText(code) ?? '', state: asText(state) ?? '' }
    : null;
}

/** Reads the server's reply. Fields that are missing in it keep their previous values. */
export function readTikTokNameVerification(
  reply: unknown,
  previous: TikTokNameVerification | null,
): TikTokNameVerification | null {
  const { ok, verified, pending } = asRecord(reply);
  if (ok !== true) return null;
  return {
    verified: Array.isArray(verified)
      ? verified.map((entry) => asText(asRecord(entry).handle)).filter((handle) => handle !== null)
      : (previous?.verified ?? []),
    pending: pending === undefined ? (previous?.pending ?? null) : readPending(pending),
  };
}

const tiktokNameVerification = createAccountDataStore<TikTokNameVerification>({
  path: () => `${REALTIME_URL}/tiktok/verify`,
  maxAgeMs: 0,
  parseReply: (reply, { previous }) => readTikTokNameVerification(reply, previous),
});

let pollTimer: ReturnType<typeof setTimeout> | undefined;
const stopPolling = () => clearTimeout(pollTimer);
clearOnAccountChange(stopPolling);

/**
 * Requests the verification's state every 4 s while the server is waiting for the code, even if the streamer
 * opens another page or a request fails.
 */
function schedulePoll() {
  stopPolling();
  if (isVerificationRunning(tiktokNameVerification.get().data?.pending))
    pollTimer = setTimeout(() => void pollVerification(), POLL_MS);
}

async function pollVerification() {
  const wasRunning = isVerificationRunning(tiktokNameVerification.get().data?.pending);
  await tiktokNameVerification.load();
  if (wasRunning && tiktokNameVerification.get().data?.pending?.state === 'verified') {
    // The league and the streamer's room need a verified name, so load them again.
    void loadLeague(true);
    reloadOwnRoom();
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
  const { data, isUnreachable } = useStore(tiktokNameVerification);
  return { verified: data?.verified ?? [], pending: data?.pending ?? null, isUnreachable };
}

/** Starts a verification. Its code is then in `pending`. */
export async function startHandleVerify(tiktokName: string): Promise<PostResult> {
  const isApplied = ({ pending }: TikTokNameVerification) =>
    pending?.handle === tiktokName && isVerificationRunning(pending);
  const result = await tiktokNameVerification.post({ handle: tiktokName }, { isApplied });
  schedulePoll();
  return result;
}

export async function cancelHandleVerify(): Promise<void> {
  await tiktokNameVerification.post(
    { cancel: true },
    { preview: (data) => ({ ...data, pending: null }), isApplied: ({ pending }) => pending === null },
  );
  schedulePoll();
}

/**
 * The web service reports every minute if the running stream's TikTok name belongs to another account.
 * `claimByOtherAccount` is this report. `dismissedClaimJson` is the last report that the streamer has closed,
 * so that it isn't shown again.
 */
const handleClaims = createStore<{ claimByOtherAccount: HandleClaim | null; dismissedClaimJson: string }>({
  claimByOtherAccount: null,
  dismissedClaimJson: '',
});
clearOnAccountChange(() => handleClaims.set({ claimByOtherAccount: null, dismissedClaimJson: '' }));

/** Receives the report that a stream isn't counted, because its TikTok name belongs to another account. */
export const subscribeToHandleClaimsByOtherAccounts = () =>
  window.api?.onLiveClaim(({ code, username }) => {
    const claimByOtherAccount = { code, username: username.toLowerCase() };
    const { claimByOtherAccount: previousClaim } = handleClaims.get();
    if (JSON.stringify(claimByOtherAccount) !== JSON.stringify(previousClaim))
      handleClaims.change({ claimByOtherAccount });
  });

export const dismissHandleClaim = () =>
  handleClaims.change({ dismissedClaimJson: JSON.stringify(handleClaims.get().claimByOtherAccount) });

/**
 * The report that the running stream's TikTok name belongs to another account. Null if the streamer has
 * closed the report or has verified the name.
 */
export function useHandleClaimByOtherAccount(): HandleClaim | null {
  const { claimByOtherAccount, dismissedClaimJson } = useStore(handleClaims);
  const { data: verification } = useStore(tiktokNameVerification);
  if (
    !claimByOtherAccount ||
    JSON.stringify(claimByOtherAccount) === dismissedClaimJson ||
    verification?.verified.includes(claimByOtherAccount.username)
  )
    return null;
  return claimByOtherAccount;
}
