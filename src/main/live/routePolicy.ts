import type { ConnectErrorClass, ConnectErrorKind } from './connectErrors.ts';
import type { LiveEventSource } from './admissionGate.ts';

type MaxFailuresInARow = number;

/**
 * After this many failed direct connections in a row, the relay takes over: the realtime server joins the
 * room instead of the launcher, and sends its events to the launcher.
 */
export interface DirectConnectionFailureLimits {
  /** How many network errors lead to the relay, if a direct connection to this streamer has worked before. */
  networkAfterWorked: MaxFailuresInARow;
  /**
   * How many errors of any kind lead to the relay, if a direct connection to this streamer has worked before.
   * `NO_ROOM_ERRORS` don't count.
   */
  anyAfterWorked: MaxFailuresInARow;
  /** How many network errors lead to the relay, if no direct connection to this streamer has worked yet. */
  networkNeverWorked: MaxFailuresInARow;
  /**
   * How many errors of any kind lead to the relay, if no direct connection to this streamer has worked yet.
   * `NO_ROOM_ERRORS` don't count.
   */
  anyNeverWorked: MaxFailuresInARow;
}

const DEFAULT_LIMITS: DirectConnectionFailureLimits = {
  networkAfterWorked: 2,
  anyAfterWorked: 4,
  networkNeverWorked: 1,
  anyNeverWorked: 2,
};

/** Errors that another way into the room, such as the relay, can avoid. */
const NETWORK_ERRORS = new Set<ConnectErrorKind>(['network', 'blocked', 'sign', 'rate-limit']);
/** With these errors, the streamer has no open room. The relay can't help. */
const NO_ROOM_ERRORS = new Set<ConnectErrorKind>(['offline', 'invalid-user']);

type NetworkFailuresInARow = number;
type FailuresInARow = number;

interface DirectConnectionFailureCounts {
  /** The streamer's TikTok name in lower case. The counts start at 0 for another streamer. */
  user: string;
  /** Whether a direct connection to this streamer has worked. */
  worked: boolean;
  /** The number of network errors in a row. */
  netStreak: NetworkFailuresInARow;
  /** The number of errors in a row, except `NO_ROOM_ERRORS`. */
  anyStreak: FailuresInARow;
}

type SourceForNextAttempt = LiveEventSource;

/** Decides after each failed direct connection whether to try it again or to use the relay. */
export interface ConnectionRoutePolicy {
  /** Call this when a direct connection from the launcher to TikTok works. It resets the counts of errors. */
  localSucceeded(username: string): void;
  /** Returns "server" if the relay should take over, and "local" if the launcher should try again. */
  localFailed(username: string, error: ConnectErrorClass): SourceForNextAttempt;
  /** Returns the current counts for the event log. */
  snapshot(): DirectConnectionFailureCounts;
}

export function createRoutePolicy(
  limitOverrides: Partial<DirectConnectionFailureLimits> = {},
): ConnectionRoutePolicy {
  const limits = { ...DEFAULT_LIMITS, ...limitOverrides };
  const createFailureCounts = (user: string): DirectConnectionFailureCounts => ({
    user,
    worked: false,
    netStreak: 0,
    anyStreak: 0,
  });
  let failureCounts = createFailureCounts('');

  const getFailureCounts = (username: string) => {
    const user = username.toLowerCase();
    return failureCounts.user === user ? failureCounts : createFailureCounts(user);
  };

  return {
    localSucceeded(username) {
      failureCounts = { ...getFailureCounts(username), worked: true, netStreak: 0, anyStreak: 0 };
    },
    localFailed(username, { kind }) {
      const previous = getFailureCounts(username);
      if (NO_ROOM_ERRORS.has(kind)) {
        failureCounts = { ...previous, netStreak: 0, anyStreak: 0 };
        return 'local';
      }
      const isNetworkError = NETWORK_ERRORS.has(kind);
      const netStreak = isNetworkError ? previous.netStreak + 1 : 0;
      const anyStreak = previous.anyStreak + 1;
      failureCounts = { ...previous, netStreak, anyStreak };
      const [networkLimit, anyLimit] = previous.worked
        ? [limits.networkAfterWorked, limits.anyAfterWorked]
        : [limits.networkNeverWorked, limits.anyNeverWorked];
      return (isNetworkError && netStreak >= networkLimit) || anyStreak >= anyLimit ? 'server' : 'local';
    },
    snapshot: () => ({ ...failureCounts }),
  };
}
