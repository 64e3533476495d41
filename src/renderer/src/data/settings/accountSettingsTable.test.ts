// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';

test('settings are read and written after a refused token has been renewed', async () => {
  const user = { id: 'mia', email: 'mia@example.com' };
  const row = { key: 'app-prefs', value: {}, updated_at: '2026-01-01T00:00:00.000Z' };
  let token = 0;
  vi.stubGlobal('fetch', async (url: unknown, { headers }: { headers: HeadersInit }) => {
    if (!String(url).includes('/rest/')) {
      token++;
      const session = { access_token: `a.e30.${token}`, refresh_token: 'again', token_type: 'bearer' };
      return Response.json({ ...session, expires_in: 3600, user });
    }
    const isGood = new Headers(headers).get('authorization') === `Bearer a.e30.${token}`;
    return isGood ? Response.json([row]) : Response.json({ message: 'JWT expired' }, { status: 401 });
  });
  Object.assign(window, {
    desktop: { services: { accountsUrl: 'http://accounts.test', accountsKey: 'key' } },
  });
  const { supabaseClient } = await import('../account/supabaseClient.ts');
  const { openAccountSettingsTable } = await import('./accountSettingsTable.ts');
  await supabaseClient?.auth.signInWithPassword({ email: user.email, password: 'rose' });
  const table = openAccountSettingsTable(user.id);
  token++;
  const results = await Promise.all([table.read(), table.write({ ...row, key: 'app-prefs', over: null })]);
  expect(results).toEqual([[row], 'saved']);
});
