import { afterEach, beforeEach } from 'vitest';
import { closePages, openPages } from './browser.ts';
import { beginMessages } from './overlays/gifts.ts';

// A worker runs this before each of its files.
beginMessages();

let before: ReturnType<typeof openPages>;
beforeEach(() => {
  before = openPages();
});
/** What a test has opened would go on drawing beside the next one. */
afterEach(() => closePages(before));

/** The report says that a second try was needed, not why. */
afterEach(({ task }) => {
  const { state, errors = [], retryCount = 0 } = task.result ?? {};
  if (state !== 'fail' || retryCount >= Number(task.retry ?? 0)) return;
  const lines = errors.flatMap(({ message, stack = message, diff = '' }) => `${stack}\n${diff}`.split('\n'));
  const own = lines.filter((line) => !line.includes('node_modules'));
  console.error([`Tried again: ${task.name}`, ...own].join('\n'));
});
