import { type FrameMessage, isBridgeMessage } from '../../../shared/scenes/frameMessages.ts';
import { guarded } from '../stream/hub.ts';
import { takeMemories, tellMemories } from '../stream/memories.ts';
import { kind, preview } from './identity.ts';

export interface Totals<T> {
  /** The settings that say what is counted, or where the count begins: with another one it begins anew */
  of?: readonly unknown[];
  /** Plain data, with Maps and Sets */
  tell(): T;
  /** Goes on from there, in silence: viewers have seen all of it. The settings may be others */
  goOn(totals: T): void;
}

interface Told {
  kind: string;
  of: string;
  memories: readonly object[];
  totals: unknown;
}

/**
 * Another setting is another page. The page around the widget asks the old one for its totals and gives them to the new
 * one, then the events that came in between. Call it while the page's script runs: later, they would have gone past.
 */
export const keepTotals = <T>({ of = [], tell, goOn }: Totals<T>): void => {
  // Studio's canvas shows samples.
  if (preview) return;
  const counted = JSON.stringify(of);
  const say = (message: FrameMessage): void => window.parent.postMessage(message, '*');

  const take = (told: Told): void => {
    if (told.kind !== kind) return;
    takeMemories(told.memories);
    if (told.of === counted) goOn(told.totals as T);
  };
  window.addEventListener('message', ({ source, data }: MessageEvent<unknown>) => {
    if (source !== window.parent || !isBridgeMessage(data)) return;
    guarded(() => {
      if (data.__zl === 'askTotals') {
        const told: Told = { kind, of: counted, memories: tellMemories(), totals: tell() };
        say({ __zl: 'totals', totals: told });
      }
      if (data.__zl === 'goOn') take(data.totals as Told);
    });
  });
  say({ __zl: 'counting' });
};
