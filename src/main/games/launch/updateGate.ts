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

export interface OfferedUpdates {
  /** Asks the update service. */
  offeredVersion(): Promise<string | null>;
  /** What can't be installed holds nobody back. */
  canInstall(): boolean;
}

/**
 * Games are launched from the newest launcher only. What the update service can't say in time never holds a game
 * back.
 */
export function createUpdateGate(
  runningVersion: string,
  { offeredVersion, canInstall }: OfferedUpdates,
  clock: Clock,
): () => Promise<UpdateVerdict> {
  let last: { at: number; version: string | null } | null = null;
  const ask = async (at: number) => {
    const version = await within(PATIENCE_MS, offeredVersion(), null, clock);
    last = { at, version };
    return version;
  };
  return async () => {
    const at = clock.now();
    try {
      const version = last && at - last.at < FRESH_MS ? last.version : await ask(at);
      const isNewer = version !== null && isHigherVersion(version, runningVersion);
      return { required: isNewer && canInstall(), version };
    } catch {
      return { required: false, version: null };
    }
  };
}
