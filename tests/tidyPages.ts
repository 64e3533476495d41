import { afterEach, beforeEach } from 'vitest';
import { closePages, openPages } from './browser.ts';

let before: ReturnType<typeof openPages>;
beforeEach(() => {
  before = openPages();
});
/** What a test has opened would go on drawing beside the next one. */
afterEach(() => closePages(before));
