// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest';
import type { GiftBox } from './giftBoxes.ts';

/** What the service answers next, by path; nothing for a lost answer. */
const service = vi.hoisted(() => ({
  answers: {} as Record<string, { status: number; body: object } | undefined>,
}));
vi.mock('./callWebServiceAsStreamer.ts', () => ({
  callWebServiceAsStreamer(path: string) {
    const answer = service.answers[path];
    return answer
      ? Promise.resolve({ ok: answer.status < 400, ...answer })
      : Promise.reject(new Error('lost'));
  },
}));
const { normalizeGiftRewards, openGiftBox } = await import('./giftBoxes.ts');
const { loadWallet } = await import('./wallet.ts');

const hasTokens = (balance: number) =>
  (service.answers['/api/wallet'] = { status: 200, body: { ok: true, enabled: true, balance, catalog: [] } });
const answers = (status?: number, body: object = {}) =>
  (service.answers['/api/gift-boxes'] = status === undefined ? undefined : { status, body });

let count = 0;
const newBox = (): GiftBox => ({
  id: `${(count += 1)}`,
  title: '',
  message: '',
  rewards: [{ kind: 'tokens', amount: 50 }],
});
beforeEach(async () => {
  hasTokens(100);
  await loadWallet(true);
});

test('only what can be had counts as a reward', () => {
  const listed = [
    null,
    { kind: 'tokens', amount: 0.5 },
    { kind: 'tokens', amount: 2.9 },
    { kind: 'tokens', amount: '7' },
  ];
  expect(
    normalizeGiftRewards([...listed, { kind: 'item', id: '' }, { kind: 'item', id: 'skin:gold' }]),
  ).toEqual([
    { kind: 'tokens', amount: 2 },
    { kind: 'item', id: 'skin:gold' },
  ]);
  expect(normalizeGiftRewards('rubbish')).toEqual([]);
});

test('a box that is gone was opened if its answer was lost here, or if the wallet has what was inside', async () => {
  const inside = { ok: true, rewards: newBox().rewards };
  const expired = { ok: false, code: 'expired' };
  const failed = { ok: false, code: 'error' };

  const lost = newBox();
  answers();
  expect(await openGiftBox(lost)).toEqual(failed);
  answers(404);
  expect(await openGiftBox(lost)).toEqual(inside);

  const refused = newBox();
  answers(403);
  expect(await openGiftBox(refused)).toEqual(failed);
  answers(404);
  expect(await openGiftBox(refused)).toEqual(expired);

  hasTokens(150);
  expect(await openGiftBox(newBox())).toEqual(inside);
  answers(410);
  expect(await openGiftBox(newBox())).toEqual(expired);
  answers(200, { ok: true, rewards: [] });
  expect(await openGiftBox(newBox())).toEqual(inside);
});
