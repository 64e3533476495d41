// @vitest-environment happy-dom
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import { expect, test, vi } from 'vitest';
import type { TikTokGiftCatalog } from '../../../shared/records/bindings.ts';
import { I18nProvider, loadAllTexts } from '../i18n/index.ts';
import { GiftPicker } from './GiftPicker.tsx';

test('gifts that viewers send for the first time don’t move the others, but appear if no gift was found', async () => {
  vi.stubGlobal('IS_REACT_ACT_ENVIRONMENT', true);
  vi.stubGlobal('fetch', () => Promise.reject(new Error('No network')));
  let receiveCatalog = (_catalog: TikTokGiftCatalog) => {};
  const createCatalog = (...names: string[]): TikTokGiftCatalog => ({
    gifts: names.map((name, index) => ({
      id: 900_000 + index,
      name,
      coins: 0,
      imageUrl: `https://img.test/${name}.webp`,
    })),
    capturedAt: null,
    learnedIds: [],
  });
  Object.assign(window, {
    api: {
      getCapturedGiftCatalog: () => Promise.resolve(createCatalog('Zebra')),
      onGiftCatalog: (listener: typeof receiveCatalog) => {
        receiveCatalog = listener;
        return () => {};
      },
      setGiftFamilies() {},
    },
  });
  await loadAllTexts('en');
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  await act(async () =>
    root.render(
      <I18nProvider>
        <GiftPicker onPick={() => {}} onClose={() => {}} />
      </I18nProvider>,
    ),
  );
  const field = document.querySelector('input')!;
  const search = (text: string) =>
    act(async () => {
      Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')?.set?.call(field, text);
      field.dispatchEvent(new Event('input', { bubbles: true }));
    });
  const readGifts = () =>
    [...document.querySelectorAll('[aria-pressed]')].map((tile) => tile.children[1]?.textContent);

  field.focus();
  await search('zeb');
  expect(readGifts()).toEqual(['Zebra']);
  act(() => receiveCatalog(createCatalog('Zebra', 'A zebra')));
  expect(readGifts()).toEqual(['Zebra']);
  await search('zebr');
  expect(readGifts()).toEqual(['A zebra', 'Zebra']);
  await search('new');
  expect(readGifts()).toEqual([]);
  act(() => receiveCatalog(createCatalog('Brand new')));
  expect(readGifts()).toEqual(['Brand new']);
  act(() => root.unmount());
});
