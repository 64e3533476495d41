import type { WidgetApi } from '../../link/gameApi.ts';
import { preview } from '../page/identity.ts';
import { getGameApi } from './events.ts';

type Method = 'duelSave' | 'towerTimer' | 'towerWin' | 'towerReset';

/**
 * Sends a message to the running game. Returns false if it couldn't be sent. Previews on Studio's canvas send
 * nothing, because viewers may be watching the game.
 */
const send = <M extends Method>(method: M, ...args: Parameters<WidgetApi[M]>): boolean => {
  const callApi = preview
    ? undefined
    : (getGameApi()?.[method] as ((...args: Parameters<WidgetApi[M]>) => void) | undefined);
  if (!callApi) return false;
  try {
    callApi(...args);
    return true;
  } catch {
    return false;
  }
};

/**
 * Asks the game to restore a team's tower, because a viewer has sent the gift for it. The game replies with
 * the event `duelSaved`.
 */
export const duelSave = (side: 0 | 1): boolean => send('duelSave', { side });

/** Tells the game who decides when the tower has won: the widget's countdown (true), or the game itself. */
export const towerTimer = (armed: boolean): boolean => send('towerTimer', { armed });

/** Tells the game that the countdown has ended, so the tower has won. */
export const towerWin = (): boolean => send('towerWin');

/** Asks the game to start building the tower again from the ground. */
export const towerReset = (): boolean => send('towerReset');
