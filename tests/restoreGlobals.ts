import { afterAll, vi } from 'vitest';

/** The next file of this worker may talk to a real server before its first test begins. */
afterAll(() => void vi.unstubAllGlobals());
