import { afterAll, vi } from 'vitest';

/** Restore replaced globals such as `fetch`: the worker's next test file may need the real ones. */
afterAll(() => void vi.unstubAllGlobals());
