import type { ConnectErrorClass, ConnectErrorKind } from './connectErrors.ts';
import type { LiveSource } from './admissionGate.ts';

/** How many failures in a row hand the stream to the relay. */
export interface RouteLimits {
  /** Network-like failures, once a connect has worked for this user */
  networkAfterWorked: number;
  /** Failures of any counted kind, once a connect has worked */
  anyAfterWorked: number;
  /** The same, while none has worked */
  networkNeverWorked: number;
  anyNeverWorked: number;
}

const LIMITS: RouteLimits = {
  networkAfterWorked: 2,
  anyAfterWorked: 4,
  networkNeverWorked: 1,
  anyNeverWorked: 2,
};

const NETWORK_LIKE = new Set<ConnectErrorKind>(['network', 'blocked', 'sign', 'rate-limit']);
/** No way leads to a room that isn't there. */
const NEVER_RELAYED = new Set<ConnectErrorKind>(['offline', 'invalid-user']);

interface Record {
  /** In lower case; whoever comes next starts with a clean record */
  user: string;
  worked: boolean;
  netStreak: number;
  anyStreak: number;
}

/** Judges after each failed connect whether the launcher's own way to the room is worth another try. */
export interface RoutePolicy {
  localSucceeded(username: string): void;
  /** "server" asks to move the stream to the relay. */
  localFailed(username: string, error: ConnectErrorClass): LiveSource;
  snapshot(): Record;
}

export function createRoutePolicy(options: Partial<RouteLimits> = {}): RoutePolicy {
  const limits = { ...LIMITS, ...options };
  const clean = (user: string): Record => ({ user, worked: false, netStreak: 0, anyStreak: 0 });
  let record = clean('');

  const recordOf = (username: string) => {
    const user = username.toLowerCase();
    return record.user === user ? record : clean(user);
  };

  return {
    localSucceeded(username) {
      record = { ...recordOf(username), worked: true, netStreak: 0, anyStreak: 0 };
    },
    localFailed(username, { kind }) {
      const before = recordOf(username);
      if (NEVER_RELAYED.has(kind)) {
        record = { ...before, netStreak: 0, anyStreak: 0 };
        return 'local';
      }
      const isNetworkLike = NETWORK_LIKE.has(kind);
      const netStreak = isNetworkLike ? before.netStreak + 1 : 0;
      const anyStreak = before.anyStreak + 1;
      record = { ...before, netStreak, anyStreak };
      const [network, any] = before.worked
        ? [limits.networkAfterWorked, limits.anyAfterWorked]
        : [limits.networkNeverWorked, limits.anyNeverWorked];
      return (isNetworkLike && netStreak >= network) || anyStreak >= any ? 'server' : 'local';
    },
    snapshot: () => ({ ...record }),
  };
}
