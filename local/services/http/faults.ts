/** Something that goes wrong on purpose, for the next request or socket event it fits. */
export interface Fault {
  /**
   * "GET /api/games/list" or "/web-live live:connect"; the handshake of a namespace is "/web-live connect".
   * A `*` at the end stands for anything.
   */
  on: string;
  /** How often; once when absent. */
  times?: number;
  delayMs?: number;
  /** A refusal in place of the answer. On a socket event `body` is what gets acknowledged. */
  status?: number;
  headers?: Record<string, string>;
  body?: unknown;
  /** The connection is cut: before anything is done, or when only the answer is still to be sent. */
  cut?: 'request' | 'answer';
}

export interface Faults {
  add(fault: Fault): void;
  clear(): void;
  /** The fault that strikes now, if any; it is counted as spent. */
  take(name: string): Fault | undefined;
}

export function createFaults(): Faults {
  let pending: { fault: Fault; left: number }[] = [];
  return {
    add: (fault) => void pending.push({ fault, left: fault.times ?? 1 }),
    clear: () => void (pending = []),
    take(name) {
      const struck = pending.find(({ fault, left }) => left > 0 && fits(fault.on, name));
      if (!struck) return undefined;
      struck.left -= 1;
      pending = pending.filter(({ left }) => left > 0);
      return struck.fault;
    },
  };
}

const fits = (on: string, name: string) =>
  on.endsWith('*') ? name.startsWith(on.slice(0, -1)) : on === name;

export const isRefusal = (fault: Fault): boolean => fault.status !== undefined || fault.body !== undefined;
