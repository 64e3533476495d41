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
