import type { SupabaseClient } from '@supabase/supabase-js';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { GoogleSignInResult } from '../../../../shared/records/launcher.ts';
import { signInWithGoogle } from './googleSignIn.ts';

const listeners = new Set<(result: GoogleSignInResult) => void>();
const openedAddresses: string[] = [];
const exchangedCodes: string[] = [];

const startGoogleAuth = vi.fn(() => Promise.resolve<{ port?: number; error?: string }>({ port: 4321 }));
const client = {
  auth: {
    signInWithOAuth: ({ options }: { options: { redirectTo: string } }) =>
      Promise.resolve({ data: { url: `https://accounts.test/?to=${options.redirectTo}` }, error: null }),
    exchangeCodeForSession: (code: string) => {
      exchangedCodes.push(code);
      return Promise.resolve({ error: code === 'stale' ? new Error('Code expired') : null });
    },
  },
} as unknown as SupabaseClient;

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.stubGlobal('window', {
    api: {
      startGoogleAuth,
      openExternal: (address: string) => openedAddresses.push(address),
      onGoogleAuthCode: (listener: (result: GoogleSignInResult) => void) => {
        listeners.add(listener);
        return () => void listeners.delete(listener);
      },
    },
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  openedAddresses.length = 0;
  exchangedCodes.length = 0;
});

const sendResult = (result: GoogleSignInResult) => () => listeners.forEach((listener) => listener(result));

test.for([
  {
    situation: 'the browser sends a code',
    trigger: sendResult({ code: 'fresh', error: null }),
    expectedKey: null,
  },
  {
    situation: 'the code has expired',
    trigger: sendResult({ code: 'stale', error: null }),
    expectedKey: 'login.unexpected',
  },
  {
    situation: 'the streamer refuses in the browser',
    trigger: sendResult({ code: null, error: 'access_denied' }),
    expectedKey: 'login.googleCancelled',
  },
  {
    situation: 'the browser sends nothing for five minutes',
    trigger: () => vi.advanceTimersByTime(300_000),
    expectedKey: 'login.googleCancelled',
  },
  {
    situation: 'the streamer cancels in the launcher',
    trigger: (abortController: AbortController) => abortController.abort(),
    expectedKey: null,
  },
])('signs in or returns the right message when $situation', async ({ trigger, expectedKey }) => {
  const abortController = new AbortController();
  const signIn = signInWithGoogle(client, abortController.signal);
  await vi.waitFor(() =>
    expect(openedAddresses).toEqual(['https://accounts.test/?to=http://127.0.0.1:4321']),
  );
  trigger(abortController);
  expect(await signIn).toEqual(expectedKey && { key: expectedKey });
  expect([listeners.size, vi.getTimerCount()]).toEqual([0, 0]);
});

test('without a free port, the browser does not open and the streamer gets a message', async () => {
  startGoogleAuth.mockResolvedValueOnce({ error: 'Every port is taken' });
  expect(await signInWithGoogle(client, new AbortController().signal)).toEqual({
    key: 'login.googleStartFailed',
  });
  expect(openedAddresses).toEqual([]);
});
