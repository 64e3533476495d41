import type { EventChannel } from '../channels.ts';
import { asRecord } from '../fields.ts';
import {
  addMissedEvent,
  createElementPages,
  type ElementPages,
  type Handover,
  markAsPreviousEvening,
  type PageFrame,
} from './elementPages.ts';
import type { HostMessage } from './frameMessages.ts';

// Opens and closes the pages of all elements in a scene: in the capture window, in web sources and inside
// games. `elementPages.ts` explains how a single element passes its totals to its next page.
//
// - When the streamer hides an element, it disappears at once. Its totals are kept until it comes back.
// - When the whole scene changes, the old one stays visible until all elements of the new one have drawn.
// - When the streamer deletes all elements of a scene, their totals are deleted, too.

/**
 * How long the previous scene stays visible while the next one loads, in ms. Slower elements appear later.
 */
const MAX_SCENE_CHANGE_MS = 10_000;
/** The time from a viewer's gift to the next backup of the totals, in ms. */
const BACKUP_DELAY_MS = 3_000;

/** The events that widgets add up. After each of them, the backups are out of date. */
const VIEWER_CHANNELS: ReadonlySet<string> = new Set<EventChannel>([
  'tiktok:gift',
  'tiktok:like',
  'tiktok:follow',
  'tower:win',
  'bridge:win',
]);

export interface ScenePages {
  /**
   * Shows a scene.
   * - `urls`: the URL of each element's page, by `uniqueElementId`
   * - `gameId`: the game to which the scene belongs, if known; "" if the launcher has gone offline
   * - `hasHidden`: whether the scene has further elements, which the streamer has hidden
   */
  showScene(urls: ReadonlyMap<string, string>, gameId?: string, hasHidden?: boolean): void;
  /** Sends an event to all elements. If an element's page is being replaced, its next page gets the event. */
  forwardEvent(message: HostMessage): void;
  /**
   * Handles a message from a frame. Returns false if the launcher must not get it, because another page has
   * replaced this one.
   */
  handleMessage(frame: PageFrame, data: unknown): boolean;
  /** Handles a frame's `load` event. */
  handleLoad(frame: PageFrame): void;
  /**
   * Sets the id of the evening. If it has changed, leaderboards and other totals start anew. Viewers see the
   * old ones until the new ones have drawn.
   */
  setEvening(id: string | undefined): void;
  /** Called when the streamer stops the overlay. Removes all pages and deletes their totals. */
  stop(): void;
  /**
   * Restores the totals that an earlier window has stored, by `uniqueElementId`. Elements to which viewers
   * have already given something in this window are left as they are. `missedEvents` are events that came
   * after the backups; each one names its elements in `hearers`.
   */
  restoreBackups(backups: ReadonlyMap<string, unknown>, missedEvents?: readonly HostMessage[]): void;
}

/**
 * Called when an element's page is asked for its totals. The returned function stores a backup of the reply.
 * With null, it deletes the backup.
 */
export type StartBackup = (elementId: string) => (totals: unknown) => void;

/** `startBackup` is only needed where pages close before the stream ends, such as inside a game. */
export function createScenePages(
  openFrame: (elementId: string, url: string) => PageFrame,
  setTimer: (ms: number, callback: () => void) => void,
  startBackup?: StartBackup,
): ScenePages {
  const elements = new Map<string, ElementPages>();
  /** The totals of elements that have left the scene, in case they come back. */
  const absentHandovers = new Map<string, Handover>();
  /**
   * Identifies the scene change that is in progress: the next scene loads, and the previous one is visible.
   */
  let sceneChange: object | undefined;
  let shownGameId: string | undefined;
  let eveningId: string | undefined;
  let isBackupScheduled = false;

  const removeElement = (id: string, element: ElementPages) => {
    element.remove();
    elements.delete(id);
    const { handover } = element;
    absentHandovers.set(id, handover);
    // A vote or a show that was still running is only kept for a short while, or not at all.
    const dropUnderWay = () => {
      if (absentHandovers.get(id) === handover) delete handover.reportedTotals?.underWay;
    };
    const waitsMs = handover.reportedTotals?.waitsMs ?? 0;
    if (waitsMs > 0) setTimer(waitsMs, dropUnderWay);
    else dropUnderWay();
  };

  const endSceneChange = () => {
    sceneChange = undefined;
    for (const [id, element] of elements) {
      if (element.isLeavingScene()) removeElement(id, element);
      else element.showNewestDrawnPage();
    }
  };

  const scheduleBackup = () => {
    if (!startBackup || isBackupScheduled) return;
    isBackupScheduled = true;
    setTimer(BACKUP_DELAY_MS, () => {
      isBackupScheduled = false;
      for (const element of elements.values()) element.requestBackup();
    });
  };

  /** Shows the pages that have drawn, and removes those that are no longer needed. */
  const updatePages = () => {
    if (sceneChange) {
      const isReady = (element: ElementPages) =>
        element.isLeavingScene() ? !element.isWaitingForTotals() : element.hasDrawnPage();
      if ([...elements.values()].every(isReady)) endSceneChange();
      return;
    }
    for (const [id, element] of elements) {
      if (!element.isLeavingScene()) element.showNewestDrawnPage();
      else if (!element.isWaitingForTotals()) removeElement(id, element);
    }
  };

  const addElement = (id: string, url: string) => {
    const handover = { missedEvents: [], hasViewerEvents: false, ...absentHandovers.get(id) };
    absentHandovers.delete(id);
    const deps = {
      openFrame: (pageUrl: string) => openFrame(id, pageUrl),
      setTimer,
      onProgress: updatePages,
      startBackup: () => startBackup?.(id),
      scheduleBackup,
    };
    elements.set(id, createElementPages(url, handover, deps));
  };

  const deleteElement = (id: string) => {
    elements.get(id)?.remove();
    elements.delete(id);
    absentHandovers.delete(id);
    startBackup?.(id)(null);
  };

  const findElement = (frame: PageFrame) =>
    [...elements.values()].find((element) => element.ownsFrame(frame));

  const getPresentElements = () => [...elements].filter(([, element]) => !element.isLeavingScene());

  return {
    showScene(urls, gameId, hasHidden = false) {
      const isOtherGame = gameId !== undefined && shownGameId !== undefined && gameId !== shownGameId;
      // The launcher was offline. It may have been restarted, and then it no longer knows which actions have
      // run. So don't restore unfinished prizes, or the game would run their actions again.
      if (shownGameId === '')
        for (const { reportedTotals } of absentHandovers.values()) delete reportedTotals?.underWay;
      shownGameId = gameId;
      // The streamer has deleted the last element.
      if (urls.size === 0 && !isOtherGame && !hasHidden)
        for (const [id] of getPresentElements()) deleteElement(id);
      const presentElements = getPresentElements();
      const hasCommonElement = presentElements.some(([id]) => urls.has(id));
      const isOtherScene = presentElements.length > 0 && (isOtherGame || !hasCommonElement);
      if (isOtherScene) {
        const thisChange = (sceneChange = {});
        setTimer(MAX_SCENE_CHANGE_MS, () => sceneChange === thisChange && endSceneChange());
      }
      for (const [id, element] of presentElements) {
        if (urls.has(id)) continue;
        if (!isOtherScene) element.hide();
        element.leaveScene();
      }
      // An empty scene doesn't have to load, so hide the previous one at once.
      if (urls.size === 0) for (const element of elements.values()) element.hide();
      for (const [id, url] of urls) {
        const element = elements.get(id);
        if (element) element.setUrl(url);
        else addElement(id, url);
      }
      updatePages();
    },
    forwardEvent(message) {
      const isFromViewer =
        message.__zl === 'forward' && VIEWER_CHANNELS.has(message.channel) && !asRecord(message.args[0]).test;
      if (isFromViewer) scheduleBackup();
      // The game has run an action. Elements outside the scene must get this message later. Otherwise they
      // would request the same action again when they come back.
      const isFireReply = message.__zl === 'forward' && message.channel === 'widget:fired';
      if (isFireReply) {
        for (const handover of absentHandovers.values())
          if (handover.reportedTotals?.underWay) addMissedEvent(handover, message);
      }
      for (const element of elements.values()) {
        if (element.isLeavingScene()) {
          if (isFireReply) addMissedEvent(element.handover, message);
          continue;
        }
        element.handover.hasViewerEvents ||= isFromViewer;
        element.forwardEvent(message);
      }
    },
    handleMessage: (frame, data) => findElement(frame)?.handleMessage(frame, data) ?? false,
    handleLoad: (frame) => findElement(frame)?.handleLoad(frame),
    setEvening(id) {
      if (id === undefined || id === eveningId) return;
      eveningId = id;
      for (const handover of absentHandovers.values()) markAsPreviousEvening(handover);
      for (const element of elements.values()) element.startNewEvening();
    },
    stop() {
      for (const id of [...elements.keys(), ...absentHandovers.keys()]) deleteElement(id);
      sceneChange = undefined;
    },
    restoreBackups(backups, missedEvents = []) {
      const getElementIds = (event: HostMessage) => ('hearers' in event && event.hearers) || [];
      for (const id of new Set([...backups.keys(), ...missedEvents.flatMap(getElementIds)])) {
        const element = elements.get(id);
        const reportedTotals = backups.has(id) ? { totals: backups.get(id) } : undefined;
        const elementEvents = missedEvents.filter((event) => getElementIds(event).includes(id));
        if (element) element.restoreBackup(reportedTotals, elementEvents);
        else if (!absentHandovers.get(id)?.hasViewerEvents)
          absentHandovers.set(id, { reportedTotals, missedEvents: elementEvents, hasViewerEvents: true });
      }
    },
  };
}
