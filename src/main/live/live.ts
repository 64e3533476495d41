import type { ConnectionStatus } from '../../shared/records/live.ts';
import type { Games } from '../games/games.ts';
import type { Handlers } from '../hub/handlers.ts';
import type { Launcher } from '../launcher.ts';

type LiveChannel =
  | 'tiktok:connect'
  | 'tiktok:disconnect'
  | 'lightning:simulate'
  | 'lightning:setThreshold'
  | 'powerup:setValue'
  | 'inventory:setBadge'
  | 'meter:update'
  | 'principal:state'
  | 'tower:goal'
  | 'tower:goalLost'
  | 'tower:timer'
  | 'tower:win'
  | 'tower:reset'
  | 'duel:nuked'
  | 'duel:save'
  | 'duel:saved'
  | 'duel:saveOff'
  | 'bridge:win'
  | 'bindings:gift-images'
  | 'audio:sfxVolume';

export interface Live {
  handlers: Pick<Handlers, LiveChannel>;
  endLiveSession(): void;
  /** The word of the last status, for those who behave differently while a stream is connected. */
  status(): ConnectionStatus['status'];
}

export function createLive(_launcher: Launcher, _games: Games): Live {
  throw new Error('The live session is still being built.');
}
