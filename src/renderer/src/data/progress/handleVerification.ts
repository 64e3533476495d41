import { useEffect } from 'react';
import { fieldsOf, isRecord, textOf } from '../../../../shared/fields.ts';
import type { HandleClaim } from '../../../../shared/records/live.ts';
import { readTikTokName } from '../../../../shared/tiktokName.ts';
import { createAccountRecord, type PostResult } from '../account/accountRecord.ts';
import { clearOnAccountChange } from '../account/clearOnAccountChange.ts';
import { reloadRoom } from '../account/room.ts';
import { REALTIME_URL } from '../account/webService.ts';
import { createStore, useStore } from '../createStore.ts';
import { loadLeague } from './league.ts';

/** A TikTok name that the streamer proves by typing a code into the chat of their own stream. */
export interface PendingVerification {
  handle: string;
  code: string;
  /** `waiting` for the stream, `listening` to its chat, `saving`, `verified`, `expired`, or one that is new to us. */
  state: string;
}

export interface HandleVerification {
  verified: readonly string[];
  pending: PendingVerification | null;
}

const POLL_MS = 4_000;
export const HANDLE_PATTERN = /^[a-z0-9._]{2,24}$/;
export const normaliseHandle = (text: string) => readTikTokName(text).toLowerCase();

const UNDER_WAY = ['waiting', 'listening', 'saving'];
/** The server still looks for the code. */
export const isVerificationRunning = (pending: PendingVerification | null | undefined) =>
  UNDER_WAY.includes(pending?.state ?? '');

function readPending(raw: unknown): PendingVerification | null {
  const { handle, code, state } = fieldsOf(raw);
  return isRecord(raw)
    ? { handle: textOf(handle) ?? '', code: textOf(code) ?? '', state: textOf(state) ?? '' }
    : null;
}

/** What a reply leaves out stays as it was. */
export function readHandleVerification(
  reply: unknown,
  former: HandleVerification | null,
): HandleVerification | null {
  const { ok, verified, pending } = fieldsOf(reply);
  if (ok !== true) return null;
  return {
    verified: Array.isArray(verified)
      ? verified.map((entry) => textOf(fieldsOf(entry).handle)).filter((handle) => handle !== null)
      : (former?.verified ?? []),
    pending: pending === undefined ? (former?.pending ?? null) : readPending(pending),
  };
}

const record = createAccountRecord<HandleVerification>({
  path: () => `${REALTIME_URL}/tiktok/verify`,
  freshMs: 0,
  read: (reply, { former }) => readHandleVerification(reply, former),
});

let timer: ReturnType<typeof setTimeout> | undefined;
const stopLooking = () => clearTimeout(timer);
clearOnAccountChange(stopLooking);

/** Goes on for as long as the code may be typed, whatever page is open and whether or not the last answer came. */
function lookAgain() {
  stopLooking();
  if (isVerificationRunning(record.get().data?.pending)) timer = setTimeout(() => void look(), POLL_MS);
}

async function look() {
  const wasUnderWay = isVerificationRunning(record.get().data?.pending);
  await record.load();
  if (wasUnderWay && record.get().data?.pending?.state === 'verified') {
    // Both were waiting for the name.
    void loadLeague(true);
    reloadRoom();
  }
  lookAgain();
}

/** Which TikTok names are proved to be the streamer's own, and the one that is being proved. */
export function useHandleVerify() {
  useEffect(() => {
    const load = () => void look();
    load();
    window.addEventListener('focus', load);
    return () => window.removeEventListener('focus', load);
  }, []);
  const { data, isUnreachable } = useStore(record);
  return { verified: data?.verified ?? [], pending: data?.pending ?? null, isUnreachable };
}

/** Brings the code that proves the name. */
export async function startHandleVerify(handle: string): Promise<PostResult> {
  const isApplied = ({ pending }: HandleVerification) =>
    pending?.handle === handle && isVerificationRunning(pending);
  const result = await record.post({ handle }, { isApplied });
  lookAgain();
  return result;
}

export async function cancelHandleVerify(): Promise<void> {
  await record.post(
    { cancel: true },
    { preview: (data) => ({ ...data, pending: null }), isApplied: ({ pending }) => pending === null },
  );
  lookAgain();
}

/** The web service says so every minute; whoever has closed the note has read it. */
const claims = createStore<{ claim: HandleClaim | null; closed: string }>({ claim: null, closed: '' });
clearOnAccountChange(() => claims.set({ claim: null, closed: '' }));

/** Hears that the stream doesn't count, because its TikTok name belongs to another account. */
export const subscribeToHandleClaims = () =>
  window.api?.onLiveClaim(({ code, username }) => {
    const claim = { code, username: username.toLowerCase() };
    const { claim: former } = claims.get();
    if (JSON.stringify(claim) !== JSON.stringify(former)) claims.change({ claim });
  });

export const dismissHandleClaim = () => claims.change({ closed: JSON.stringify(claims.get().claim) });

/** Null once the name is proved to be the streamer's own. */
export function useHandleClaim(): HandleClaim | null {
  const { claim, closed } = useStore(claims);
  const { data } = useStore(record);
  if (!claim || JSON.stringify(claim) === closed || data?.verified.includes(claim.username)) return null;
  return claim;
}
