import { expect, test, vi } from 'vitest';
import { createSession } from './session.ts';

const tokenOf = (payload: unknown) => `x.${Buffer.from(JSON.stringify(payload)).toString('base64url')}.x`;

test.each([
  [tokenOf({ sub: 'ann-ü' }), 'ann-ü'],
  [tokenOf({ sub: 7 }), null],
  [tokenOf(null), null],
  ['not a token', null],
  ['', null],
  [null, null],
])('the token %j belongs to the user %j', (token, userId) => {
  const session = createSession(() => {});
  session.setToken(token);
  expect(session.userId).toBe(userId);
  expect(session.token).toBe(token || null);
});

test('a fresh token is requested at most every 30 seconds', () => {
  const requestToken = vi.fn();
  let now = 0;
  const session = createSession(requestToken, () => now);
  for (now of [0, 10_000, 29_999, 31_000, 32_000]) session.requestTokenRefresh();
  expect(requestToken).toHaveBeenCalledTimes(2);
});
