import type { WidgetFireReply } from '../../../shared/records/actions.ts';
import type { GiftImagesMessage } from '../../../shared/records/bindings.ts';
import type { HostLine, HostState } from '../../../shared/records/cohost.ts';
import type { FollowEvent, GiftEvent, LikeEvent, ViewersEvent } from '../../../shared/records/live.ts';
import type {
  SpanScrambleRoundWon,
  DuelTowerDestroyed,
  DuelTowerRescueOfferExpired,
  DuelTowerRescueResult,
  RoundCountdownState,
} from '../../../shared/records/gameMessages.ts';
import type { WidgetApi } from '../../link/gameApi.ts';
import type { CaptureWindowVisibility } from '../../../shared/records/studio.ts';
import { resumePreviewUntilIdle } from '../page/previewPause.ts';
import { isPageReplaced } from '../page/pageReplacement.ts';

/** The events that a page can subscribe to, and what their listeners get. */
export interface EventPayloads {
  gift: GiftEvent;
  like: LikeEvent;
  follow: FollowEvent;
  viewers: ViewersEvent;
  /**
   * Whether the capture window is on screen, so that the streamer can select it in the streaming software.
   * Widgets that hide between their animations must be visible then.
   */
  framing: CaptureWindowVisibility;
  /** Studio's volume for all overlays, from 0 to 1. */
  volume: number;
  /** The launcher's reply to a request for an action. */
  fired: WidgetFireReply;
  /** The gifts that the streamer has bound to actions, with their pictures. */
  images: GiftImagesMessage;
  // Events of the running game. The first three are about a duel, in which each team has a tower: the game
  // has destroyed a tower, has responded to the viewers' rescue, or no longer offers to rescue it.
  duelNuked: DuelTowerDestroyed;
  duelSaved: DuelTowerRescueResult;
  duelSaveOff: DuelTowerRescueOfferExpired;
  bridgeWin: SpanScrambleRoundWon;
  towerGoal: unknown;
  towerGoalLost: unknown;
  towerTimer: RoundCountdownState;
  towerWin: unknown;
  // Events of the co-host's service:
  hostLine: HostLine;
  hostState: HostState;
}
export type EventChannel = keyof EventPayloads;

/** The method of `gameAPI` that subscribes to each event. */
const SUBSCRIBE_METHODS = new Map<string, keyof WidgetApi>([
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
] satisfies [EventChannel, keyof WidgetApi][]);

type Listener = (payload: never) => void;
const listeners = new Map<string, Listener[]>();

/**
 * Returns the launcher's API for this page. In older launchers, it lacks some methods. Returns undefined if
 * the page was opened from disk, or if another page has replaced this one: otherwise both would run actions.
 */
export const getGameApi = (): Partial<WidgetApi> | undefined =>
  isPageReplaced() ? undefined : globalThis.window?.gameAPI;

/**
 * Subscribes to an event until the page closes. Returns false for an unknown event. Don't use `gameAPI` for
 * this: it keeps only one listener for each event, so the kit's own listeners would be lost.
 */
export const on = <C extends EventChannel>(
  channel: C,
  listener: (payload: EventPayloads[C]) => void,
): boolean => {
  const method = SUBSCRIBE_METHODS.get(channel);
  if (method === undefined || typeof listener !== 'function') return false;
  const earlierListeners = listeners.get(channel);
  if (earlierListeners) {
    earlierListeners.push(listener);
    return true;
  }
  listeners.set(channel, [listener]);
  try {
    const subscribe = getGameApi()?.[method] as
      | ((callback: (payload: EventPayloads[C]) => void) => void)
      | undefined;
    subscribe?.((payload) => {
      resumePreviewUntilIdle();
      emitLocal(channel, payload);
    });
  } catch {
    // This page's API lacks the event, so its listeners are never called.
  }
  return true;
};

/** Calls the listeners of this page only, for demos and tests. */
export const emitLocal = <C extends EventChannel>(channel: C, payload: EventPayloads[C]): void => {
  // Use a copy of the list: a listener that is added during this event must only get the next one.
  for (const listener of listeners.get(channel)?.slice() ?? []) runSafely(() => listener(payload as never));
};

/** Calls a function and logs its errors, so that an error in one listener doesn't stop the others. */
export const runSafely = (callback: () => void): void => {
  try {
    callback();
  } catch (error) {
    console.error(error);
  }
};
