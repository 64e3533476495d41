import { afterEach, beforeEach } from 'vitest';
import { releaseBrowserContexts, getContextsInUse } from './browser.ts';
import { resetMessageIds } from './overlays/gifts.ts';

// Let the message ids start again in each test file: Vitest runs this code before every one of them.
resetMessageIds();

let contextsBeforeTest: ReturnType<typeof getContextsInUse>;
beforeEach(() => {
  contextsBeforeTest = getContextsInUse();
});
/** Close the pages that the test has opened. Otherwise they would slow down the next test. */
afterEach(() => releaseBrowserContexts(contextsBeforeTest));

/**
 * Print the errors of a failed test that Vitest runs again. If the test passes then, Vitest's own report
 * doesn't mention them.
 */
afterEach(({ task }) => {
  const { state, errors = [], retryCount = 0 } = task.result ?? {};
  if (state !== 'fail' || retryCount >= Number(task.retry ?? 0)) return;
  const lines = errors.flatMap(({ message, stack = message, diff = '' }) => `${stack}\n${diff}`.split('\n'));
  const relevantLines = lines.filter((line) => !line.includes('node_modules'));
  console.error([`Tried again: ${task.name}`, ...relevantLines].join('\n'));
});
