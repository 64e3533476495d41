// @vitest-environment happy-dom
import { act, createElement } from 'react';
import { createRoot } from 'react-dom/client';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { HandleClaim } from '../../../../shared/records/live.ts';
import { clearAccountData } from '../account/clearOnAccountChange.ts';

const server = vi.hoisted(() => ({ asked: 0, reply: null as object | null }));
vi.mock('../account/callWebServiceAsStreamer.ts', () => ({
  callWebServiceAsStreamer: (path: string) => {
    if (!path.endsWith('/tiktok/verify')) return Promise.resolve(null);
    server.asked += 1;
    if (!server.reply) return Promise.reject(new TypeError('Failed to fetch'));
    return Promise.resolve({ ok: true, status: 200, body: server.reply });
  },
}));
let claim: (claim: HandleClaim) => void = () => {};
Object.assign(window, { api: { onLiveClaim: (callback: typeof claim) => void (claim = callback) } });
const verify = await import('./handleVerification.ts');

const shown: { state?: ReturnType<typeof verify.useHandleVerify>; claim?: HandleClaim | null } = {};
function Page() {
  shown.state = verify.useHandleVerify();
  shown.claim = verify.useHandleClaim();
  return null;
}
const root = createRoot(document.createElement('div'));
const later = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const pending = (state: string) => ({ handle: 'mia.plays', code: '123456', state });

beforeEach(async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.useFakeTimers();
  Object.assign(server, { asked: 0, reply: { ok: true, verified: [], pending: null } });
  act(() => root.render(createElement(Page)));
  verify.subscribeToHandleClaims();
  await later(0);
});
afterEach(() => {
  act(() => root.render(null));
  clearAccountData();
  vi.useRealTimers();
});

test('the server is asked every four seconds while the code may be typed, also after one that did not answer', async () => {
  await later(60_000);
  expect(server.asked).toBe(1);
  server.reply = { ok: true, pending: pending('waiting') };
  await act(() => verify.startHandleVerify('mia.plays'));
  await later(4_000);
  expect(server.asked).toBe(3);
  server.reply = null;
  await later(4_000);
  expect(shown.state).toMatchObject({ pending: { code: '123456' }, isUnreachable: true });
  server.reply = { ok: true, verified: [{ handle: 'mia.plays' }], pending: pending('verified') };
  await later(60_000);
  expect(server.asked).toBe(5);
  expect(shown.state).toMatchObject({ verified: ['mia.plays'], isUnreachable: false });
});

test('a code that was cancelled never comes back, though the replies say nothing about it', async () => {
  server.reply = { ok: true, pending: pending('waiting') };
  await act(() => verify.startHandleVerify('mia.plays'));
  server.reply = { ok: true };
  await later(4_000);
  expect(shown.state?.pending?.code).toBe('123456');
  await act(() => verify.cancelHandleVerify());
  const { asked } = server;
  await later(60_000);
  expect([shown.state?.pending, server.asked]).toEqual([null, asked]);
});

test('what a reply leaves out stays, and what is null goes', () => {
  const former = { verified: ['mia'], pending: pending('waiting') };
  expect(verify.readHandleVerification({ ok: true }, former)).toEqual(former);
  expect(verify.readHandleVerification({ ok: true, pending: null }, former)?.pending).toBeNull();
  expect(verify.readHandleVerification({ ok: false, code: 'rate' }, former)).toBeNull();
});

test('a claim on the name is closed once, though it is told every minute, and gone when the name is proved', async () => {
  const taken = { code: 'handle-taken', username: 'Mia.Plays' } as const;
  act(() => claim(taken));
  expect(shown.claim).toEqual({ code: 'handle-taken', username: 'mia.plays' });
  act(() => verify.dismissHandleClaim());
  act(() => claim(taken));
  expect(shown.claim).toBeNull();
  act(() => claim({ ...taken, code: 'handle-verified' }));
  expect(shown.claim?.code).toBe('handle-verified');
  server.reply = { ok: true, verified: [{ handle: 'mia.plays' }] };
  act(() => void window.dispatchEvent(new Event('focus')));
  await later(0);
  expect(shown.claim).toBeNull();
});

test('the next account sees neither code nor claim', async () => {
  server.reply = { ok: true, pending: pending('waiting') };
  await act(() => verify.startHandleVerify('mia.plays'));
  act(() => claim({ code: 'handle-taken', username: 'mia' }));
  server.reply = { ok: true, verified: [], pending: null };
  act(clearAccountData);
  await later(0);
  expect(shown).toMatchObject({ state: { pending: null }, claim: null });
  const { asked } = server;
  await later(60_000);
  expect(server.asked).toBe(asked);
});
