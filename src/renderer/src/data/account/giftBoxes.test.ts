// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import type { GiftBox } from './giftBoxes.ts';

/** The service's next response, by path. Undefined if the response gets lost. */
const service = vi.hoisted(() => ({
  responses: {} as Record<string, { status: number; body: object } | undefined>,
}));
vi.mock('./callWebServiceAsStreamer.ts', () => ({
  callWebServiceAsStreamer(path: string) {
    const response = service.responses[path];
    return response
      ? Promise.resolve({ ok: response.status < 400, ...response })
      : Promise.reject(new Error('lost'));
  },
}));
const { normalizeGiftRewards, openGiftBox } = await import('./giftBoxes.ts');
const { loadWallet } = await import('./wallet.ts');

const setWalletBalance = (balance: number) =>
  (service.responses['/api/wallet'] = {
    status: 200,
    body: { ok: true, enabled: true, balance, catalog: [] },
  });
const setBoxResponse = (status?: number, body: object = {}) =>
  (service.responses['/api/gift-boxes'] = status === undefined ? undefined : { status, body });

let count = 0;
const createBox = (): GiftBox => ({
  id: `${(count += 1)}`,
  title: '',
  message: '',
  rewards: [{ kind: 'tokens', amount: 50 }],
});
beforeEach(async () => {
  setWalletBalance(100);
  await loadWallet(true);
});

test('rewards without a value are left out', () => {
  const invalidRewards = [
    null,
    { kind: 'tokens', amount: 0.5 },
    { kind: 'tokens', amount: 2.9 },
    { kind: 'tokens', amount: '7' },
  ];
  expect(
    normalizeGiftRewards([...invalidRewards, { kind: 'item', id: '' }, { kind: 'item', id: 'skin:gold' }]),
  ).toEqual([
    { kind: 'tokens', amount: 2 },
    { kind: 'item', id: 'skin:gold' },
  ]);
  expect(normalizeGiftRewards('rubbish')).toEqual([]);
});

test('a missing box counts as opened if an earlier attempt got no response, or if its rewards are in the wallet', async () => {
  const opened = { ok: true, rewards: createBox().rewards };
  const expired = { ok: false, code: 'expired' };
  const failed = { ok: false, code: 'error' };

  const boxWithLostResponse = createBox();
  setBoxResponse();
  expect(await openGiftBox(boxWithLostResponse)).toEqual(failed);
  setBoxResponse(404);
  expect(await openGiftBox(boxWithLostResponse)).toEqual(opened);

  const refusedBox = createBox();
  setBoxResponse(403);
  expect(await openGiftBox(refusedBox)).toEqual(failed);
  setBoxResponse(404);
  expect(await openGiftBox(refusedBox)).toEqual(expired);

  setWalletBalance(150);
  expect(await openGiftBox(createBox())).toEqual(opened);
  setBoxResponse(410);
  expect(await openGiftBox(createBox())).toEqual(expired);
  setBoxResponse(200, { ok: true, rewards: [] });
  expect(await openGiftBox(createBox())).toEqual(opened);
});
