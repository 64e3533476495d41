import { afterEach, beforeEach, expect, test } from 'vitest';
import { openHome, signIn, signOut, type Home, type Launcher } from './openHome.ts';

let home: Home;
beforeEach(async () => void (home = await openHome()));
afterEach(() => home.close());

const bind = ({ page }: Launcher, gift: number) =>
  page.evaluate((id) => window.api?.setGiftBindings('kite-loop', { rose: id }), gift);
const bound = ({ page }: Launcher) =>
  page.evaluate(async () => (await window.api?.getGiftBindings('kite-loop'))?.rose);
/** As when the network returns. */
const reconnect = ({ page }: Launcher) => page.evaluate(() => dispatchEvent(new Event('online')));

const settingSaved = (key: string, value: unknown) =>
  home.world.control.until('POST /rest/v1/user_settings', { key, value });

test('a gift bound without a network reaches the other computer of the account', async () => {
  await home.signUp('mia@example.com');
  const desk = await home.open('desk');
  await signIn(desk, 'mia@example.com');
  await bind(desk, 5655);
  await settingSaved('gift-bindings', { 'kite-loop': { rose: 5655 } });
  const laptop = await home.open('laptop');
  await signIn(laptop, 'mia@example.com');
  await expect.poll(() => bound(laptop)).toBe(5655);

  home.world.control.addFault({ on: 'POST /rest/v1/user_settings', times: 99, cut: 'request' });
  await bind(desk, 5487);
  await settingSaved('gift-bindings', { 'kite-loop': { rose: 5487 } });
  home.world.control.clearFaults();
  await reconnect(desk);
  await expect
    .poll(async () => {
      await reconnect(laptop);
      return bound(laptop);
    })
    .toBe(5487);
});

test('what was changed right before the launcher closed reaches the account at its next start', async () => {
  await home.signUp('mia@example.com');
  const first = await home.open('desk');
  await signIn(first, 'mia@example.com');
  await bind(first, 1);
  await settingSaved('gift-bindings', { 'kite-loop': { rose: 1 } });
  // However long the launcher takes to close, this page doesn't get to bring it there.
  await first.page.evaluate(() => void (globalThis.setTimeout = (() => 0) as never));
  await bind(first, 2);
  await first.close();
  const sent = home.world.control.entries('POST /rest/v1/user_settings').map(({ body }) => body);
  expect(sent).not.toContainEqual(expect.objectContaining({ value: { 'kite-loop': { rose: 2 } } }));
  await home.open('desk');
  await settingSaved('gift-bindings', { 'kite-loop': { rose: 2 } });
});

test('two accounts on one computer keep their own settings, there and in the cloud', async () => {
  for (const name of ['mia', 'leo']) await home.signUp(`${name}@example.com`);
  const laptop = await home.open('laptop');
  await signIn(laptop, 'leo@example.com');
  await bind(laptop, 7);
  await settingSaved('gift-bindings', { 'kite-loop': { rose: 7 } });

  const desk = await home.open('desk');
  await signIn(desk, 'mia@example.com');
  await bind(desk, 1);
  await settingSaved('gift-bindings', { 'kite-loop': { rose: 1 } });
  for (const [name, gift] of [
    ['leo', 7],
    ['mia', 1],
    ['leo', 7],
  ] as const) {
    await signOut(desk);
    await signIn(desk, `${name}@example.com`);
    await expect.poll(() => bound(desk)).toBe(gift);
  }
});
