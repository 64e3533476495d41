import { isHigherVersion } from '../../../shared/versions.ts';
import { type Clock, within } from '../../clock.ts';

export { isHigherVersion };

const FRESH_MS = 300_000;
const PATIENCE_MS = 8_000;

export interface UpdateVerdict {
  required: boolean;
  /** The version on offer. */
  version: string | null;
}

/**
 * Games are launched from the newest launcher only. `offeredVersion` asks the update service; what it can't say
 * in time never holds a game back.
 */
export function createUpdateGate(
  runningVersion: string,
  offeredVersion: () => Promise<string | null>,
  clock: Clock,
): () => Promise<UpdateVerdict> {
  let last: { at: number; verdict: UpdateVerdict } | null = null;
  return async () => {
    const at = clock.now();
    if (last && at - last.at < FRESH_MS) return last.verdict;
    try {
      const version = await within(PATIENCE_MS, offeredVersion(), null, clock);
      const verdict = { required: version !== null && isHigherVersion(version, runningVersion), version };
      last = { at, verdict };
      return verdict;
    } catch {
      return { required: false, version: null };
    }
  };
}
