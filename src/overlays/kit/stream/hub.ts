import type { WidgetFireReply } from '../../../shared/records/actions.ts';
import type { GiftImagesMessage } from '../../../shared/records/bindings.ts';
import type { HostLine, HostState } from '../../../shared/records/cohost.ts';
import type { FollowEvent, GiftEvent, LikeEvent, ViewersEvent } from '../../../shared/records/live.ts';
import type {
  BridgeWin,
  DuelNuked,
  DuelSaveOff,
  DuelSaved,
  TowerTimer,
} from '../../../shared/records/relays.ts';
import type { GameApi } from '../../../shared/pageBridge.ts';
import type { Framing } from '../../../shared/records/studio.ts';
import { stir } from '../page/canvasView.ts';
import { hasLeft } from '../page/leaving.ts';

/** What a page can listen to, and what it hears. */
export interface HubPayloads {
  gift: GiftEvent;
  like: LikeEvent;
  follow: FollowEvent;
  viewers: ViewersEvent;
  framing: Framing;
  /** Studio's master overlay volume, 0 to 1 */
  volume: number;
  fired: WidgetFireReply;
  images: GiftImagesMessage;
  // From the running game
  duelNuked: DuelNuked;
  duelSaved: DuelSaved;
  duelSaveOff: DuelSaveOff;
  bridgeWin: BridgeWin;
  towerGoal: unknown;
  towerGoalLost: unknown;
  towerTimer: TowerTimer;
  towerWin: unknown;
  // From the co-host's service
  hostLine: HostLine;
  hostState: HostState;
}
export type HubChannel = keyof HubPayloads;

const METHODS = new Map<string, keyof GameApi>([
  ['gift', 'onTiktokGift'],
  ['like', 'onTiktokLike'],
  ['follow', 'onTiktokFollow'],
  ['viewers', 'onTiktokViewers'],
  ['framing', 'onFraming'],
  ['volume', 'onSfxVolume'],
  ['fired', 'onWidgetFired'],
  ['images', 'onGiftImages'],
  ['duelNuked', 'onDuelNuked'],
  ['duelSaved', 'onDuelSaved'],
  ['duelSaveOff', 'onDuelSaveOff'],
  ['bridgeWin', 'onBridgeWin'],
  ['towerGoal', 'onTowerGoal'],
  ['towerGoalLost', 'onTowerGoalLost'],
  ['towerTimer', 'onTowerTimer'],
  ['towerWin', 'onTowerWin'],
  ['hostLine', 'onHostLine'],
  ['hostState', 'onHostState'],
] satisfies [HubChannel, keyof GameApi][]);

type Listener = (payload: never) => void;
const listeners = new Map<string, Listener[]>();

/**
 * The bridge of the page's surface. Studio's canvas has none, and an older launcher's lacks a method. A page that has
 * handed over has none any more: both would fire.
 */
export const bridge = (): Partial<GameApi> | undefined =>
  hasLeft() ? undefined : globalThis.window?.gameAPI;

/**
 * Listens to a channel for the life of the page. The bridge keeps one listener a channel, so pages listen only
 * here: a subscription of their own would cut off the kit.
 */
export const on = <C extends HubChannel>(
  channel: C,
  listener: (payload: HubPayloads[C]) => void,
): boolean => {
  const method = METHODS.get(channel);
  if (method === undefined || typeof listener !== 'function') return false;
  const known = listeners.get(channel);
  if (known) {
    known.push(listener);
    return true;
  }
  listeners.set(channel, [listener]);
  try {
    const subscribe = bridge()?.[method] as ((heard: (payload: HubPayloads[C]) => void) => void) | undefined;
    subscribe?.((payload) => {
      stir();
      emitLocal(channel, payload);
    });
  } catch {
    // A surface without this channel: it stays silent.
  }
  return true;
};

/** Plays an event into this page alone, as demos and tests do. */
export const emitLocal = <C extends HubChannel>(channel: C, payload: HubPayloads[C]): void => {
  // A copy: who subscribes while this event is handed out hears the next one first.
  for (const listener of listeners.get(channel)?.slice() ?? []) guarded(() => listener(payload as never));
};

/** One listener's fault must not keep a gift from the next. It still shows in the console. */
export const guarded = (step: () => void): void => {
  try {
    step();
  } catch (error) {
    console.error(error);
  }
};
