import type { GameApi } from '../../../shared/pageBridge.ts';
import { preview } from '../page/identity.ts';
import { bridge } from './hub.ts';

type Method = 'duelSave' | 'towerTimer' | 'towerWin' | 'towerReset';

/** Answers whether the message has left the page. From Studio's canvas nothing reaches a game that is being played. */
const tell = <M extends Method>(method: M, ...payload: Parameters<GameApi[M]>): boolean => {
  const send = preview
    ? undefined
    : (bridge()?.[method] as ((...args: Parameters<GameApi[M]>) => void) | undefined);
  if (!send) return false;
  try {
    send(...payload);
    return true;
  } catch {
    return false;
  }
};

/** A viewer's gift asks for that side's tower back; `on('duelSaved')` hears the answer. */
export const duelSave = (side: 0 | 1): boolean => tell('duelSave', { side });

/** A round timer owns the win of this goal, or has let go of it. */
export const towerTimer = (armed: boolean): boolean => tell('towerTimer', { armed });

export const towerWin = (): boolean => tell('towerWin');

/** The game rebuilds the tower from the ground. */
export const towerReset = (): boolean => tell('towerReset');
