import { expect, test } from 'vitest';
import { fetchCommunityGames, createCommunityGamesQuery } from './communityGames.ts';

test.for([
  [{}, 'sort=popular&limit=12'],
  [undefined, 'sort=popular&limit=12'],
  [{ sort: 'NEW', limit: 30 }, 'sort=popular&limit=24'],
  [{ sort: 'new', limit: 'abc' }, 'sort=new&limit=12'],
  [{ limit: -3 }, 'sort=popular&limit=1'],
  [{ limit: 7.9 }, 'sort=popular&limit=7'],
  [{ limit: '5', cursor: '000024' }, 'sort=popular&limit=5&cursor=000024'],
  [{ cursor: '1234567', q: '  ' }, 'sort=popular&limit=12'],
  [{ cursor: '12a', q: ' a&b ' }, 'sort=popular&limit=12&q=a%26b'],
  [{ q: 'x'.repeat(80) }, `sort=popular&limit=12&q=${'x'.repeat(60)}`],
] as const)('the query for %o is %s', ([request, query]) =>
  expect(createCommunityGamesQuery(request)).toBe(query),
);

const createSite = (status: number, body: string) => ({
  siteUrl: 'https://realtime.test',
  fetch: () => Promise.resolve(new Response(body, { status })),
});

test.for([
  [200, '{"ok":true,"games":[]}', { ok: true, games: [] }],
  [403, '{"ok":false,"code":"forbidden"}', { ok: false, code: 'forbidden' }],
  [404, '<html>', { ok: false, code: 'not-deployed' }],
  [500, '<html>', { ok: false, code: 'unavailable' }],
  [200, '[]', { ok: false, code: 'unavailable' }],
] as const)('a reply of %i with %s', async ([status, body, expected]) => {
  expect(await fetchCommunityGames({}, 'token', createSite(status, body))).toEqual(expected);
});

test('no request is sent without a token, and an unreachable server counts as offline', async () => {
  const offlineSite = { siteUrl: '', fetch: () => Promise.reject(new TypeError('offline')) };
  expect(await fetchCommunityGames({}, null, offlineSite)).toEqual({ ok: false, code: 'auth' });
  expect(await fetchCommunityGames({ token: 'own' }, null, offlineSite)).toEqual({
    ok: false,
    code: 'offline',
  });
});
