// @vitest-environment happy-dom
import { act, createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { HandleClaim } from '../../../../shared/records/live.ts';
import { clearAccountData } from '../account/clearOnAccountChange.ts';

/**
 * Drives the verification module through a mounted component, a stubbed server and a captured
 * claim callback. Tests set `server.reply`, call the module or move the fake clock, then read what
 * the hooks last returned from `pageState`. The module is imported once, so its stores and poll
 * timer outlive a test and have to be cleared after each one.
 */
const server = vi.hoisted(() => ({ requestCount: 0, reply: null as object | null }));
vi.mock('../account/callWebServiceAsStreamer.ts', () => ({
  callWebServiceAsStreamer: (path: string) => {
    // Calls to other paths aren't counted, so `requestCount` covers verification requests alone.
    if (!path.endsWith('/tiktok/verify')) return Promise.resolve(null);
    server.requestCount += 1;
    // A null reply stands for a failed connection, for which `fetch` rejects with a TypeError.
    if (!server.reply) return Promise.reject(new TypeError('Failed to fetch'));
    return Promise.resolve({ ok: true, status: 200, body: server.reply });
  },
}));
/**
 * Does nothing until the module subscribes; then it holds the module's own callback.
 */
let sendClaim: (sendClaim: HandleClaim) => void = () => {};
Object.assign(window, { api: { onLiveClaim: (callback: typeof sendClaim) => void (sendClaim = callback) } });
const verification = await import('./tiktokNameVerification.ts');

const pageState: {
  state?: ReturnType<typeof verification.useHandleVerify>;
  claim?: HandleClaim | null;
} = {};
/**
 * Hooks need a component to run in, so each render copies their results to where the tests can
 * read them.
 */
function Page() {
  pageState.state = verification.useHandleVerify();
  pageState.claim = verification.useHandleClaimByOtherAccount();
  return null;
}
const root = createRoot(document.createElement('div'));
/**
 * The async variant also lets promises settle between timers, and `act` applies the resulting
 * renders.
 */
const advanceTime = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const createPending = (state: string) => ({ handle: 'mia.plays', code: '123456', state });

beforeEach(async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers();
  Object.assign(server, { requestCount: 0, reply: { ok: true, verified: [], pending: null } });
  act(() => root.render(createElement(Page)));
  verification.subscribeToHandleClaimsByOtherAccounts();
  // Lets the request sent on mounting finish, so each test starts with a count of 1.
  await advanceTime(0);
});
afterEach(() => {
  // Unmounting removes the focus listener, which would otherwise pile up over the tests.
  act(() => root.render(null));
  // Has to come before the real timers return, because the pending poll belongs to the fake clock.
  clearAccountData();
  vi.useRealTimers();
});

test('while a verification is running, its state is requested every four seconds, even after a failed request', async () => {
  await advanceTime(60_000);
  // Nothing is pending, so no poll was scheduled and only the mount's request counts.
  expect(server.requestCount).toBe(1);
  server.reply = { ok: true, pending: createPending('waiting') };
  await act(() => verification.startHandleVerify('mia.plays'));
  await advanceTime(4_000);
  // One request on mounting, one to start, and one poll after 4 s.
  expect(server.requestCount).toBe(3);
  server.reply = null;
  await advanceTime(4_000);
  expect(pageState.state).toMatchObject({ pending: { code: '123456' }, isUnreachable: true });
  server.reply = { ok: true, verified: [{ handle: 'mia.plays' }], pending: createPending('verified') };
  await advanceTime(60_000);
  // The failed poll was the fourth request. The fifth returns "verified", which isn't a running
  // state, so the rest of the minute adds none.
  expect(server.requestCount).toBe(5);
  expect(pageState.state).toMatchObject({ verified: ['mia.plays'], isUnreachable: false });
});

test('a cancelled verification does not appear again if a reply has no `pending` field', async () => {
  server.reply = { ok: true, pending: createPending('waiting') };
  await act(() => verification.startHandleVerify('mia.plays'));
  server.reply = { ok: true };
  await advanceTime(4_000);
  // Without a `pending` field the poll keeps the previous verification, code included.
  expect(pageState.state?.pending?.code).toBe('123456');
  await act(() => verification.cancelHandleVerify());
  const { requestCount } = server;
  await advanceTime(60_000);
  expect([pageState.state?.pending, server.requestCount]).toEqual([null, requestCount]);
});

test('missing fields of a reply keep their values, and null removes them', () => {
  const previous = { verified: ['mia'], pending: createPending('waiting') };
  expect(verification.readTikTokNameVerification({ ok: true }, previous)).toEqual(previous);
  expect(verification.readTikTokNameVerification({ ok: true, pending: null }, previous)?.pending).toBeNull();
  expect(verification.readTikTokNameVerification({ ok: false, code: 'rate' }, previous)).toBeNull();
});

test('a closed report about the name stays closed when it is repeated, and disappears when the name is verified', async () => {
  const takenClaim = { code: 'handle-taken', username: 'Mia.Plays' } as const;
  act(() => sendClaim(takenClaim));
  expect(pageState.claim).toEqual({ code: 'handle-taken', username: 'mia.plays' });
  act(() => verification.dismissHandleClaim());
  // The report equals the stored one once lower-cased, so the store stays unchanged and the
  // dismissal still matches.
  act(() => sendClaim(takenClaim));
  expect(pageState.claim).toBeNull();
  act(() => sendClaim({ ...takenClaim, code: 'handle-verified' }));
  // The dismissal compares the whole report, so another code for the same name is shown again.
  expect(pageState.claim?.code).toBe('handle-verified');
  server.reply = { ok: true, verified: [{ handle: 'mia.plays' }] };
  // No poll is running here; the focus listener is what loads the verified names.
  act(() => void window.dispatchEvent(new Event('focus')));
  await advanceTime(0);
  expect(pageState.claim).toBeNull();
});

test('the next account sees neither the verification nor the report of the previous one', async () => {
  server.reply = { ok: true, pending: createPending('waiting') };
  await act(() => verification.startHandleVerify('mia.plays'));
  act(() => sendClaim({ code: 'handle-taken', username: 'mia' }));
  server.reply = { ok: true, verified: [], pending: null };
  act(clearAccountData);
  await advanceTime(0);
  expect(pageState).toMatchObject({ state: { pending: null }, claim: null });
  const { requestCount } = server;
  // A poll timer left over from the previous account would fire within this minute and raise the
  // count.
  await advanceTime(60_000);
  expect(server.requestCount).toBe(requestCount);
});
