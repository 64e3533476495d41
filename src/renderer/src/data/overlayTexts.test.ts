import { beforeEach, expect, test, vi } from 'vitest';
import en from '../../../overlays/kit/texts/en.json' with { type: 'json' };
import ja from '../../../overlays/kit/texts/ja.json' with { type: 'json' };
import { isOverlayDefault, loadOverlayCatalogs, onOverlayTextsLoaded, overlayWord } from './overlayTexts.ts';

const setCatalogs = (catalogs: unknown) => Object.assign(globalThis, { WKI18N: { catalogs } });
beforeEach(() => void setCatalogs({ en, ja: { ...ja, 'prize.n': undefined } }));

test('a text falls back to English, then to its key', () => {
  expect(overlayWord('ja', 'common.ingame')).toBe(ja['common.ingame']);
  expect(overlayWord('ja', 'prize.n', { n: 3 })).toBe(en['prize.n'].replace('{n}', '3'));
  expect(overlayWord('xx', 'prize.n', { m: 3 })).toBe(en['prize.n']);
  expect(overlayWord('ja', 'no.such')).toBe('no.such');
  setCatalogs(null);
  expect(overlayWord('ja', 'common.ingame')).toBe('common.ingame');
});

test('a default text is recognised in every language, but only if it matches exactly', () => {
  const title = en['gift_board.title'];
  expect(
    [title, ja['gift_board.title'], 'Gift Bingo', ''].map((text) =>
      isOverlayDefault('gift_board.title', text),
    ),
  ).toEqual([true, true, false, false]);
  setCatalogs(null);
  expect(isOverlayDefault('gift_board.title', title)).toBe(false);
});

test('listeners are called once when the texts have been loaded', async () => {
  const listener = vi.fn();
  const cancelledListener = vi.fn();
  onOverlayTextsLoaded(listener);
  onOverlayTextsLoaded(cancelledListener)();
  await loadOverlayCatalogs();
  await loadOverlayCatalogs();
  expect([listener.mock.calls.length, cancelledListener.mock.calls.length]).toEqual([1, 0]);
});
