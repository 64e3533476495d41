// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { PAGE_IDS, PAGES } from './navigation.ts';
import './registerPages.ts';

test('every page has a `page.ts` in its folder', () => {
  expect([...PAGES.keys()]).toEqual(PAGE_IDS);
});
