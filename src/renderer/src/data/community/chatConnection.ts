import { fieldsOf, isRecord } from '../../../../shared/fields.ts';
import type { ChatCore, RefusalCode } from './chatState.ts';
import { type AckResult, clipField } from './chatProtocol.ts';

/** As much of a socket.io socket as the chat uses. */
export interface ChatSocket {
  readonly connected: boolean;
  /** Whether it goes on trying by itself. */
  readonly active: boolean;
  on(event: string, listener: (payload: unknown) => void): unknown;
  off(): unknown;
  emit(event: string, ...args: unknown[]): unknown;
  connect(): unknown;
  disconnect(): unknown;
  /** What waits for a connection: it must not be sent minutes later. */
  sendBuffer?: unknown[];
}

export interface ChatConnectionDeps {
  serverUrl: string;
  /** `refresh`: the last one was refused. Null or a rejection: the account can't be reached now. */
  getToken(options: { refresh: boolean }): Promise<string | null>;
  connect(url: string, auth: (answer: (auth: object) => void) => void): ChatSocket;
  ackTimeoutMs: number;
}

const PROTOCOL_VERSION = 3;
const HELLO_MS = 12_000;
const LONGEST_PAUSE_MS = 60_000;
const AUTH_REOPEN_MS = 60_000;
const SLOW_REOPEN_MS = 120_000;
const MOST_DOUBLINGS = 5;
const MOST_BACKOFF_MS = 30_000;

const REFUSAL_CODES = ['auth', 'revoked', 'staged', 'unavailable'] as const satisfies readonly RefusalCode[];
const readRefusal = (raw: unknown) => {
  const { code, message } = fieldsOf(raw);
  return {
    code: REFUSAL_CODES.find((known) => known === code),
    message: clipField(message, 300) || null,
  };
};
/**
 * What may be asked twice: the second time changes nothing more, or carries a nonce by which the server knows it again.
 */
const REPEATABLE: ReadonlySet<string> = new Set([
  ...['create', 'reply', 'vote', 'status', 'pin', 'delete', 'deleteReply'].flatMap((what) => [
    `post:${what}`,
    `ticket:${what}`,
  ]),
  ...['react', 'edit', 'ban', 'unban', 'delete', 'resolve', 'filterSet', 'pgTakedown'].map(
    (what) => `chat:${what}`,
  ),
]);
const NOBODY = { presence: {}, people: {}, typing: {} };

export interface ChatConnection {
  isRunning(): boolean;
  start(): void;
  stop(): void;
  retryNow(): void;
  nudge(): void;
  /** Takes the chat back from the launcher that has replaced this one. */
  reclaimConnection(): void;
  /** The server has said hello: to the account that has asked until now, or to another one. */
  settle(isOther: boolean): void;
  nextDelay(): number;
  request(name: string, payload: object, timeoutMs?: number): Promise<AckResult>;
  emitQuiet(name: string, payload: object): void;
  refreshAuth(token?: string): Promise<boolean>;
}

/**
 * The connection to the community's server: how it opens, what a refusal means, and when it is tried again.
 * `park`: nobody looks, so a refusal ends it until somebody does.
 */
export function createChatConnection(
  { state, clock, random, isOnline }: ChatCore,
  { serverUrl, getToken, connect, ackTimeoutMs }: ChatConnectionDeps,
  hooks: {
    /** What is done with what the server tells. */
    events(): Readonly<Record<string, (payload: unknown) => void>>;
    isForeground(): boolean;
    park(): void;
    /** The server has this line in no channel any more. */
    left(): void;
  },
): ChatConnection {
  let socket: ChatSocket | null = null;
  let isRunning = false;
  let refreshToken = false;
  let authFailures = 0;
  let backoffStep = 0;
  /** By another launcher, without anybody using this one since. */
  let timesReplaced = 0;
  let stopRetry: (() => void) | null = null;
  let stopHello = () => {};
  /** If the line breaks before the answer, it may have been done or not: the next line asks once more. */
  const unanswered = new Set<() => void>();

  const waitingState = () => (state.get().me ? 'reconnecting' : 'connecting');
  const nextDelay = () => {
    const ms = Math.min(MOST_BACKOFF_MS, 1000 * 2 ** backoffStep);
    backoffStep = Math.min(6, backoffStep + 1);
    return Math.round(ms * (0.75 + 0.5 * random()));
  };
  const close = () => {
    const old = socket;
    socket = null;
    stopHello();
    hooks.left();
    try {
      old?.off();
      old?.disconnect();
    } catch {
      // It is given up either way.
    }
  };
  const cancelRetry = () => {
    stopRetry?.();
    stopRetry = null;
  };
  const reopenIn = (ms: number) => {
    if (!isRunning) return;
    cancelRetry();
    state.change({ retryAt: clock.now() + ms });
    stopRetry = clock.after(ms, () => {
      stopRetry = null;
      if (isRunning) open(true);
    });
  };
  const pause = (ms = nextDelay()) => {
    close();
    state.change({ conn: waitingState(), refusal: { code: 'unavailable', message: null } });
    reopenIn(ms);
  };
  const refuse = (code: RefusalCode, message: string | null, retryMs: number | null) => {
    state.change({ isShut: true });
    if (!hooks.isForeground()) return hooks.park();
    state.change({ conn: 'refused', refusal: { code, message }, retryAt: null, ...NOBODY });
    if (retryMs !== null) reopenIn(retryMs);
  };

  const hearRefusal = (error: unknown) => {
    const { data } = fieldsOf(error);
    const { code, message } = readRefusal(data);
    if (code === undefined) {
      if (socket?.active) return state.change({ conn: waitingState() });
      return pause();
    }
    close();
    if (code === 'auth') {
      authFailures++;
      refreshToken = authFailures <= 2;
      if (authFailures > 2) return refuse(code, message, AUTH_REOPEN_MS);
      return reopenIn(nextDelay());
    }
    if (code === 'unavailable') {
      const { retryInMs } = fieldsOf(data);
      const wish = typeof retryInMs === 'number' && retryInMs > 0 ? Math.min(retryInMs, LONGEST_PAUSE_MS) : 0;
      state.change({ refusal: { code, message } });
      return reopenIn(Math.max(wish, nextDelay()));
    }
    refuse(code, message, code === 'staged' ? SLOW_REOPEN_MS : null);
  };
  const hearClosed = (raw: unknown) => {
    const { code, message } = readRefusal(raw);
    close();
    if (code === 'revoked' || code === 'staged') {
      return refuse(code, message, code === 'staged' ? SLOW_REOPEN_MS : null);
    }
    const isReplaced = fieldsOf(raw).code === 'replaced';
    state.change({ conn: waitingState(), isReplaced, ...NOBODY });
    // The other one may be closed by now. If it isn't, the two must not take the chat from each other all evening.
    reopenIn(isReplaced ? SLOW_REOPEN_MS * 2 ** Math.min(timesReplaced++, MOST_DOUBLINGS) : nextDelay());
  };
  const hearDisconnect = (reason: unknown) => {
    if (socket?.sendBuffer) socket.sendBuffer.length = 0;
    hooks.left();
    if (!isRunning) return;
    state.change({ conn: waitingState(), ...NOBODY });
    if (reason === 'io server disconnect') reopenIn(nextDelay());
  };

  function open(isReopening = false) {
    cancelRetry();
    close();
    const { conn, refusal } = state.get();
    state.change({
      isReplaced: false,
      retryAt: null,
      ...(!(isReopening && conn === 'refused') && {
        conn: waitingState(),
        refusal: refusal?.code === 'unavailable' ? refusal : null,
      }),
    });
    const auth = (answer: (auth: object) => void) => {
      const refresh = refreshToken;
      refreshToken = false;
      void getToken({ refresh })
        .catch(() => null)
        .then((token) => {
          if (socket !== own) return;
          // Sent without one, it would be refused as if she had no account: it is the network that is missing.
          if (token) return answer({ token, proto: PROTOCOL_VERSION });
          refreshToken = refresh;
          pause();
        });
    };
    let own: ChatSocket;
    try {
      own = connect(`${serverUrl.replace(/\/+$/, '')}/community`, auth);
    } catch {
      return reopenIn(nextDelay());
    }
    socket = own;
    const whileCurrent = (handle: (payload: unknown) => void) => (payload: unknown) => {
      if (socket === own) handle(payload);
    };
    const listeners = {
      ...hooks.events(),
      connect() {
        stopHello();
        stopHello = clock.after(HELLO_MS, () => {
          if (socket === own && !isOnline()) pause();
        });
      },
      connect_error: hearRefusal,
      disconnect: hearDisconnect,
      'chat:closed': hearClosed,
    };
    for (const [event, listener] of Object.entries(listeners)) own.on(event, whileCurrent(listener));
    own.connect();
  }

  const request = (name: string, payload: object, timeoutMs = ackTimeoutMs) =>
    new Promise<AckResult>((resolve) => {
      if (!socket?.connected || !isOnline()) return resolve({ ok: false, code: 'offline' });
      const finish = (answer: AckResult) => {
        stopWaiting();
        unanswered.delete(ask);
        resolve(answer);
      };
      const stopWaiting = clock.after(timeoutMs, () => finish({ ok: false, code: 'timeout' }));
      const hear = (raw: unknown) =>
        finish(isRecord(raw) ? (raw as AckResult) : { ok: false, code: 'unavailable' });
      const ask = () => {
        try {
          socket?.emit(name, payload, hear);
        } catch {
          hear(null);
        }
      };
      if (REPEATABLE.has(name)) unanswered.add(ask);
      ask();
    });

  return {
    isRunning: () => isRunning,
    start() {
      if (isRunning) return;
      isRunning = true;
      open();
    },
    stop() {
      isRunning = false;
      cancelRetry();
      close();
      unanswered.clear();
      authFailures = 0;
      backoffStep = 0;
      timesReplaced = 0;
    },
    retryNow() {
      if (!isRunning) {
        isRunning = true;
        return open();
      }
      backoffStep = 0;
      authFailures = 0;
      refreshToken ||= state.get().refusal?.code === 'auth';
      open();
    },
    nudge() {
      if (isRunning && stopRetry && !['online', 'refused'].includes(state.get().conn)) open();
    },
    reclaimConnection() {
      if (!state.get().isReplaced) return;
      timesReplaced = 0;
      open();
    },
    settle(isOther) {
      stopHello();
      authFailures = 0;
      backoffStep = 0;
      const again = isOther ? [] : [...unanswered];
      unanswered.clear();
      for (const ask of again) ask();
    },
    nextDelay,
    request,
    emitQuiet(name, payload) {
      if (socket?.connected && isOnline()) socket.emit(name, payload, () => {});
    },
    async refreshAuth(given) {
      if (!isOnline()) return false;
      const token = given ?? (await getToken({ refresh: false }).catch(() => null));
      return token !== null && (await request('chat:auth', { token })).ok === true;
    },
  };
}
