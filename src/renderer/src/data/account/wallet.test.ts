// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest';

const service = vi.hoisted(() => ({ reply: {} as unknown }));
vi.mock('./callWebServiceAsStreamer.ts', () => ({
  callWebServiceAsStreamer: () => Promise.resolve({ ok: true, status: 200, body: service.reply }),
}));
const { getWallet, loadWallet, readWalletAndShop, takeFreshRewards } = await import('./wallet.ts');

const FULL = { ok: true, enabled: true, balance: 70, catalog: [] };

test.for([
  [{ ...FULL, balance: '70' }, null],
  [{ ...FULL, ok: false }, null],
  [{ ...FULL, catalog: undefined }, null],
  ['busy', null],
  [{ ok: true, enabled: false }, 'closed'],
] as const)('%o is not an open wallet', ([reply, read]) => expect(readWalletAndShop(reply)).toBe(read));

test('missing or invalid fields of a wallet get default values', () => {
  expect(readWalletAndShop(FULL)).toMatchObject({
    wornItems: { theme: null },
    tokenRewards: { day: 20, week: 50, firstStream: 100, goalSet: 25 },
    transactions: [],
  });
  const item = { id: 'room:rug-round', kind: 'room', price: 50, slot: 'rug' };
  const wallet = readWalletAndShop({
    ...FULL,
    catalog: [null, { id: 7 }, { ...item, kind: 'pet' }, item],
    inventory: { 'name:sky': 1, 'name:mint': 0 },
    history: [{ delta: -60, reason: 'buy' }, 'rubbish'],
  });
  expect(wallet).toMatchObject({
    catalog: [{ ...item, isDefault: false, earnedOnly: false }],
    ownedCounts: new Map([['name:sky', 1]]),
    transactions: [{ delta: -60, reason: 'buy' }],
  });
});

test('rewards in every reply are collected, even if the reply is the same as the last, and can be taken once', async () => {
  service.reply = { ...FULL, earned: [{ tokens: 20 }, { tokens: 0 }, { item: 'frame:legend' }] };
  await loadWallet();
  await loadWallet(true);
  const rewards = [
    { tokens: 20, item: null },
    { tokens: 0, item: 'frame:legend' },
  ];
  expect(takeFreshRewards()).toEqual([...rewards, ...rewards]);
  expect(takeFreshRewards()).toEqual([]);
  service.reply = { ok: true, enabled: false };
  await loadWallet(true);
  expect(getWallet()).toBeNull();
});

test('rewards that were reported to Studio also reach the launcher', () => {
  const earned = JSON.stringify([{ tokens: 20, item: null }]);
  window.dispatchEvent(new StorageEvent('storage', { key: 'zl-wallet-news', newValue: earned }));
  expect(takeFreshRewards()).toEqual([{ tokens: 20, item: null }]);
});
