import type { McpRendererCall } from '../../shared/records/playground.ts';
import { type Clock, every } from '../clock.ts';
import type { Surfaces } from '../windows/surfaces.ts';
import { createWaitingCalls, failed, type ToolAnswer, type WaitingCalls } from './waitingCalls.ts';

/** The tools that the launcher's page answers, because it knows the store, the gifts and the streamer's words. */
export const PAGE_TOOLS: ReadonlyMap<string, McpRendererCall['op']> = new Map([
  ['zanderloop_list_games', 'games'],
  ['zanderloop_launch_game', 'launch'],
  ['studio_list_actions', 'actions'],
  ['studio_search_gifts', 'gifts'],
]);

const QUICK_MS = 15_000;
/** The page answers a launch after 40 s at the latest. */
const LAUNCH_MS = 45_000;
/** The page may still be loading, or load again. What it has heard before, it leaves out. */
const AGAIN_MS = 1_000;

export interface PageTools extends Pick<WaitingCalls, 'settle'> {
  ask(op: McpRendererCall['op'], args: Record<string, unknown>, signal: AbortSignal): Promise<ToolAnswer>;
}

export function createPageTools(surfaces: Pick<Surfaces, 'main' | 'toMain'>, clock: Clock): PageTools {
  const calls = createWaitingCalls(clock);
  return {
    settle: calls.settle,
    async ask(op, args, signal) {
      if (!surfaces.main) return failed("Zanderloop's window is closed. Ask the streamer to open it.");
      const patience = {
        ms: op === 'launch' ? LAUNCH_MS : QUICK_MS,
        late: "Zanderloop's window doesn't answer. Try again in a moment.",
      };
      let stopTelling = () => {};
      const send = (id: string) => {
        const tell = () => surfaces.toMain('mcp:renderer-call', { id, op, args });
        stopTelling = every(AGAIN_MS, tell, clock);
        tell();
      };
      return calls.ask(send, patience, signal).finally(() => stopTelling());
    },
  };
}
