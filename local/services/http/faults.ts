/** An error that a test provokes: it affects the next matching request or socket event. */
export interface Fault {
  /**
   * The request or event, such as "GET /api/games/list" or "/web-live live:connect". "/web-live connect" is
   * the handshake of that socket.io namespace. A `*` at the end matches any ending: "GET /api/*".
   */
  on: string;
  /** How many requests the fault affects. Once by default. */
  times?: number;
  /** If the client closes the connection during the delay, its request is dropped. */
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

export interface Faults {
  add(fault: Fault): void;
  clear(): void;
  /** Returns the fault for this request or event, if there is one, and counts it as used. */
  takeNext(name: string): Fault | undefined;
}

export function createFaults(): Faults {
  let pendingFaults: { fault: Fault; remaining: number }[] = [];
  return {
    add: (fault) => void pendingFaults.push({ fault, remaining: fault.times ?? 1 }),
    clear: () => void (pendingFaults = []),
    takeNext(name) {
      const match = pendingFaults.find(({ fault, remaining }) => remaining > 0 && matches(fault.on, name));
      if (!match) return undefined;
      match.remaining -= 1;
      pendingFaults = pendingFaults.filter(({ remaining }) => remaining > 0);
      return match.fault;
    },
  };
}

const matches = (on: string, name: string) =>
  on.endsWith('*') ? name.startsWith(on.slice(0, -1)) : on === name;

export const hasOwnResponse = (fault: Fault): boolean =>
  fault.status !== undefined || fault.body !== undefined;
