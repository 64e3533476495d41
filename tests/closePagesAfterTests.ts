import { afterEach, beforeEach } from 'vitest';
import { closeContexts, getOpenContexts } from './browser.ts';
import { resetMessageIds } from './overlays/gifts.ts';

// Vitest runs this file before each test file of a worker.
resetMessageIds();

let previousContexts: ReturnType<typeof getOpenContexts>;
beforeEach(() => {
  previousContexts = getOpenContexts();
});
/** Close the pages that the test has opened. Otherwise they would slow down the next test. */
afterEach(() => closeContexts(previousContexts));

/**
 * Print a failure even if the test passes when it is run again: the report then doesn't contain the error.
 */
afterEach(({ task }) => {
  const { state, errors = [], retryCount = 0 } = task.result ?? {};
  if (state !== 'fail' || retryCount >= Number(task.retry ?? 0)) return;
  const lines = errors.flatMap(({ message, stack = message, diff = '' }) => `${stack}\n${diff}`.split('\n'));
  const relevantLines = lines.filter((line) => !line.includes('node_modules'));
  console.error([`Tried again: ${task.name}`, ...relevantLines].join('\n'));
});
