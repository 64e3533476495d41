/** An error that a test provokes: it affects the next matching request or socket event. */
export interface Fault {
  /**
   * The request or event, such as "GET /api/games/list" or "/web-live live:connect". "/web-live connect" is
   * the handshake of that socket.io namespace. A `*` at the end matches any ending: "GET /api/*".
   */
  on: string;
  /** How many requests the fault affects. Once by default. */
  times?: number;
  /**
   * How long to wait before anything else happens, in ms. If the client closes the connection meanwhile, its
   * request is dropped.
   */
  delayMs?: number;
  /**
   * `status` and `body` replace the service's reply. For a socket event, `body` is passed to the
   * acknowledgement.
   */
  status?: number;
  headers?: Record<string, string>;
  body?: unknown;
  /**
   * Closes the connection: "request" before the service handles the request, "answer" afterwards, so that
   * only the reply is lost.
   */
  cut?: 'request' | 'answer';
}

export interface FaultInjector {
  add(fault: Fault): void;
  clear(): void;
  /** Returns the fault for this request or event, if there is one, and counts it as used. */
  takeFaultFor(requestName: string): Fault | undefined;
}

export function createFaultInjector(): FaultInjector {
  let pendingFaults: { fault: Fault; remaining: number }[] = [];
  return {
    add: (fault) => void pendingFaults.push({ fault, remaining: fault.times ?? 1 }),
    clear: () => void (pendingFaults = []),
    takeFaultFor(requestName) {
      const match = pendingFaults.find(
        ({ fault, remaining }) => remaining > 0 && matchesPattern(fault.on, requestName),
      );
      if (!match) return undefined;
      match.remaining -= 1;
      pendingFaults = pendingFaults.filter(({ remaining }) => remaining > 0);
      return match.fault;
    },
  };
}

const matchesPattern = (pattern: string, requestName: string) =>
  pattern.endsWith('*') ? requestName.startsWith(pattern.slice(0, -1)) : pattern === requestName;

export const replacesResponse = (fault: Fault): boolean =>
  fault.status !== undefined || fault.body !== undefined;
