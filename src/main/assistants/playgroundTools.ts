import { fieldsOf, textOf } from '../../shared/fields.ts';
import type { McpTool } from '../../shared/playground/mcpTools.ts';
import type { Clock } from '../clock.ts';
import type { RunningGame } from '../games/runningGame.ts';
import type { PageTools } from './pageTools.ts';
import { createWaitingCalls, failed, type ToolAnswer, type WaitingCalls } from './waitingCalls.ts';

const PLAYGROUND = 'playground';
const USUAL_MS = 20_000;
/**
 * Many apps give up a call after 60 s without telling, and try again. So the answer is there before that, and what
 * hasn't begun by then never happens: else the next try would make a second blank game.
 */
const START_MS = 40_000;
const OPEN_MS = 10_000;

const CLOSED = 'Playground was closed. Open it again with playground_open.';
const NOT_OPEN = 'Playground is not open. Open it first (playground_open).';
const CLOSES_GAME =
  ' That closes the game that is running now, which may be live on the stream: ask the streamer first.';
const STILL_STARTING =
  'Playground is still starting. Nothing has been opened yet: call playground_open again in a few seconds.';

export interface PlaygroundTools extends Pick<WaitingCalls, 'settle'> {
  call(tool: McpTool, args: Record<string, unknown>, signal: AbortSignal): Promise<ToolAnswer>;
  /** What the game's page says once its editor can be asked. */
  hearReady(raw: unknown): void;
  isReady(): boolean;
}

/** The tools that the running Playground game answers. */
export function createPlaygroundTools(
  game: Pick<RunningGame, 'watch' | 'id' | 'send'>,
  page: Pick<PageTools, 'ask'>,
  clock: Clock,
): PlaygroundTools {
  const calls = createWaitingCalls(clock);
  /** The editor's page that can be asked; null while there is none. */
  let ready: { page: string | null } | null = null;
  const awaiting = new Set<() => void>();
  const endAwaiting = () => awaiting.forEach((end) => end());

  game.watch((now, before) => {
    if (now?.gameId === PLAYGROUND && before?.gameId === PLAYGROUND) return;
    ready = null;
    calls.failAll(CLOSED);
    if (before?.gameId === PLAYGROUND) endAwaiting();
  });

  const send = (tool: string, args: unknown, ms: number, signal: AbortSignal) =>
    calls.ask(
      (id) => game.send('mcp:call', { id, tool, args, until: Date.now() + ms }),
      { ms, late: "Playground doesn't answer. Look at it with playground_get before you try again." },
      signal,
    );

  /** Whether it is ready before the time is over, or the game is closed. */
  const whenReady = (ms: number, signal: AbortSignal) =>
    new Promise<boolean>((resolve) => {
      if (ready) return resolve(true);
      const end = () => {
        awaiting.delete(end);
        stopWaiting();
        resolve(ready !== null);
      };
      const stopWaiting = clock.after(ms, end);
      signal.addEventListener('abort', end, { once: true });
      awaiting.add(end);
    });

  const open = async (args: Record<string, unknown>, signal: AbortSignal): Promise<ToolAnswer> => {
    const began = clock.now();
    const left = () => began + START_MS - clock.now();
    if (game.id !== PLAYGROUND) {
      const launched = await page.ask('launch', { gameId: PLAYGROUND, waitMs: START_MS }, signal);
      if (!launched.ok) return launched;
    }
    if (!(await whenReady(Math.max(0, left()), signal))) {
      return failed(game.id !== PLAYGROUND && left() > 0 ? CLOSED : STILL_STARTING);
    }
    return send('playground_open', args, OPEN_MS, signal);
  };

  return {
    settle: calls.settle,
    isReady: () => ready !== null,
    hearReady(raw) {
      const next = textOf(fieldsOf(raw).page);
      // Its page has crashed, or was loaded again: what the former one was asked is lost.
      if (ready && ready.page !== next) calls.failAll('Playground has just started again. Try once more.');
      ready = { page: next };
      endAwaiting();
    },
    async call({ name, timeoutMs = USUAL_MS }, args, signal) {
      if (name === 'playground_open') return open(args, signal);
      if (game.id !== PLAYGROUND) return failed(game.id === null ? NOT_OPEN : NOT_OPEN + CLOSES_GAME);
      if (!ready) return failed('Playground is still starting. Try again in a few seconds.');
      return send(name, args, timeoutMs, signal);
    },
  };
}
