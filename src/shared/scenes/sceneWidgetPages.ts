// Opens and closes the pages of all elements in a scene: in the capture window, in web sources and inside
// games. `reloadableWidget.ts` explains how a new page of an element continues from the totals of the
// page that it replaces.
//
// - When the streamer hides an element, it disappears at once. Its totals are kept until it comes back.
// - When the whole scene changes, the old one stays visible until all elements of the new one have drawn.
// - When the streamer deletes all elements of a scene, their totals are deleted, too.

import { countedEvents } from '../actions/triggerTypes.ts';
import type { EventChannel } from '../channels.ts';
import { asRecord } from '../fields.ts';
import {
  addMissedEvent,
  createReloadableWidget,
  type ReloadableWidget,
  type WidgetReloadState,
  markTotalsOfPastEvening,
  type PageFrame,
} from './reloadableWidget.ts';
import type { HostMessage } from './frameMessages.ts';

/**
 * How long the old scene stays visible while the new one loads, in ms. Elements that load more slowly appear
 * later.
 */
const MAX_SCENE_CHANGE_MS = 10_000;
/** The time from a viewer's gift to the next backup of the totals, in ms. */
const BACKUP_DELAY_MS = 3_000;

/** The events that widgets add up. After each of them, the backups are out of date. */
const VIEWER_CHANNELS: ReadonlySet<string> = new Set<EventChannel>([
  'tiktok:gift',
  ...countedEvents,
  'tower:win',
  'bridge:win',
]);

export interface SceneWidgetPages {
  /**
   * Shows a scene.
   * - `urlsByElementId`: the URL of each element's page, by `uniqueElementId`
   * - `gameId`: the game to which the scene belongs, if known; "" if the launcher has gone offline
   * - `hasHiddenElements`: whether the scene has further elements, which the streamer has hidden
   */
  showScene(urlsByElementId: ReadonlyMap<string, string>, gameId?: string, hasHiddenElements?: boolean): void;
  /** Sends an event to all elements. If an element's page is being replaced, the new page gets the event. */
  forwardEvent(message: HostMessage): void;
  /**
   * Handles a message from a frame. Returns false if the launcher must not get it, because another page has
   * replaced this one.
   */
  handleMessage(frame: PageFrame, data: unknown): boolean;
  /** Handles a frame's `load` event. */
  handleFrameLoad(frame: PageFrame): void;
  /**
   * Sets the id of the evening. If it has changed, leaderboards and other totals start anew. Viewers see the
   * old ones until the new ones have drawn. An empty id is ignored: the launcher doesn't know the evening yet.
   */
  setStreamEveningId(id: string | undefined): void;
  /** Removes all pages and deletes their totals. Called when the streamer switches the overlay off. */
  deleteAllElements(): void;
  /**
   * Continues from the backups that an earlier window has stored, by `uniqueElementId`. Elements to which
   * viewers have already given something in this window are left as they are. `missedEvents`: the events that
   * came after the backups. Each event lists in `hearers` which elements must still get it.
   */
  restoreWidgetBackups(
    backupsByElementId: ReadonlyMap<string, unknown>,
    missedEvents?: readonly HostMessage[],
  ): void;
}

/**
 * Called when an element's page is asked for its totals. Returns a function that stores the page's reply as a
 * backup. If this function is called with null, it deletes the backup.
 */
export type CreateTotalsBackupWriter = (elementId: string) => (totals: unknown) => void;

/**
 * Creates the object that shows scenes. `createTotalsBackupWriter` is only needed where pages close before
 * the stream ends, such as inside a game.
 */
export function createSceneWidgetPages(
  openFrame: (elementId: string, url: string) => PageFrame,
  setTimer: (ms: number, callback: () => void) => void,
  createTotalsBackupWriter?: CreateTotalsBackupWriter,
): SceneWidgetPages {
  const elements = new Map<string, ReloadableWidget>();
  /** The totals of elements that have left the scene, in case they come back. */
  const statesOfRemovedElements = new Map<string, WidgetReloadState>();
  /**
   * Set while the new scene is loading and the old one is still visible. Each change has an object of its
   * own, so that the timer of an earlier change doesn't end this one.
   */
  let currentSceneChange: object | undefined;
  let shownGameId: string | undefined;
  let streamEveningId: string | undefined;
  let isBackupScheduled = false;

  const removeElement = (id: string, element: ReloadableWidget) => {
    element.remove();
    elements.delete(id);
    const { reloadState } = element;
    statesOfRemovedElements.set(id, reloadState);
    // If a vote or an animation was still running, its state is only kept for `waitsMs`, in case the element
    // comes back. Without `waitsMs`, it is deleted at once.
    const deleteUnfinishedState = () => {
      if (statesOfRemovedElements.get(id) === reloadState) delete reloadState.oldPageState?.underWay;
    };
    const waitsMs = reloadState.oldPageState?.waitsMs ?? 0;
    if (waitsMs > 0) setTimer(waitsMs, deleteUnfinishedState);
    else deleteUnfinishedState();
  };

  const endSceneChange = () => {
    currentSceneChange = undefined;
    for (const [id, element] of elements) {
      if (element.isLeavingScene()) removeElement(id, element);
      else element.showNewestDrawnPage();
    }
  };

  const scheduleTotalsBackup = () => {
    if (!createTotalsBackupWriter || isBackupScheduled) return;
    isBackupScheduled = true;
    setTimer(BACKUP_DELAY_MS, () => {
      isBackupScheduled = false;
      for (const element of elements.values()) element.requestBackup();
    });
  };

  /** Shows the pages that have drawn, and removes those that are no longer needed. */
  const updatePages = () => {
    if (currentSceneChange) {
      const isReady = (element: ReloadableWidget) =>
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
    const reloadState = {
      missedEvents: [],
      hasCountedViewerEvents: false,
      ...statesOfRemovedElements.get(id),
    };
    statesOfRemovedElements.delete(id);
    const deps = {
      openFrame: (pageUrl: string) => openFrame(id, pageUrl),
      setTimer,
      onPageStateChange: updatePages,
      createTotalsBackupWriter: () => createTotalsBackupWriter?.(id),
      scheduleTotalsBackup,
    };
    elements.set(id, createReloadableWidget(url, reloadState, deps));
  };

  const deleteElement = (id: string) => {
    elements.get(id)?.remove();
    elements.delete(id);
    statesOfRemovedElements.delete(id);
    createTotalsBackupWriter?.(id)(null);
  };

  const findElement = (frame: PageFrame) =>
    [...elements.values()].find((element) => element.ownsFrame(frame));

  const getPresentElements = () => [...elements].filter(([, element]) => !element.isLeavingScene());

  return {
    showScene(urlsByElementId, gameId, hasHiddenElements = false) {
      const isOtherGame = gameId !== undefined && shownGameId !== undefined && gameId !== shownGameId;
      // The empty game id means that the launcher was offline. It may have been restarted, and then it no
      // longer knows which actions have run. So delete unfinished prizes (`underWay`), or the game would run
      // their actions again.
      if (shownGameId === '')
        for (const { oldPageState } of statesOfRemovedElements.values()) delete oldPageState?.underWay;
      shownGameId = gameId;
      // The scene is empty, although the game is the same and no element is hidden. So the streamer has
      // deleted the elements: delete their totals, too.
      if (urlsByElementId.size === 0 && !isOtherGame && !hasHiddenElements)
        for (const [id] of getPresentElements()) deleteElement(id);
      const presentElements = getPresentElements();
      const hasCommonElement = presentElements.some(([id]) => urlsByElementId.has(id));
      const isOtherScene = presentElements.length > 0 && (isOtherGame || !hasCommonElement);
      if (isOtherScene) {
        const thisChange = (currentSceneChange = {});
        setTimer(MAX_SCENE_CHANGE_MS, () => currentSceneChange === thisChange && endSceneChange());
      }
      for (const [id, element] of presentElements) {
        if (urlsByElementId.has(id)) continue;
        if (!isOtherScene) element.hide();
        element.leaveScene();
      }
      // An empty scene doesn't have to load, so hide the old scene at once.
      if (urlsByElementId.size === 0) for (const element of elements.values()) element.hide();
      for (const [id, url] of urlsByElementId) {
        const element = elements.get(id);
        if (element) element.setUrl(url);
        else addElement(id, url);
      }
      updatePages();
    },
    forwardEvent(message) {
      const isFromViewer =
        message.__zl === 'forward' && VIEWER_CHANNELS.has(message.channel) && !asRecord(message.args[0]).test;
      if (isFromViewer) scheduleTotalsBackup();
      // The game has run an action. Elements outside the scene must get this message later. Otherwise they
      // would request the same action again when they come back.
      const isFireReply = message.__zl === 'forward' && message.channel === 'widget:fired';
      if (isFireReply) {
        for (const reloadState of statesOfRemovedElements.values())
          if (reloadState.oldPageState?.underWay) addMissedEvent(reloadState, message);
      }
      for (const element of elements.values()) {
        if (element.isLeavingScene()) {
          if (isFireReply) addMissedEvent(element.reloadState, message);
          continue;
        }
        element.reloadState.hasCountedViewerEvents ||= isFromViewer;
        element.forwardEvent(message);
      }
    },
    handleMessage: (frame, data) => findElement(frame)?.handleMessage(frame, data) ?? false,
    handleFrameLoad: (frame) => findElement(frame)?.handleLoad(frame),
    setStreamEveningId(id) {
      if (!id || id === streamEveningId) return;
      streamEveningId = id;
      for (const reloadState of statesOfRemovedElements.values()) markTotalsOfPastEvening(reloadState);
      for (const element of elements.values()) element.startNewEvening();
    },
    deleteAllElements() {
      for (const id of [...elements.keys(), ...statesOfRemovedElements.keys()]) deleteElement(id);
      currentSceneChange = undefined;
    },
    restoreWidgetBackups(backupsByElementId, missedEvents = []) {
      const getElementIds = (event: HostMessage) => ('hearers' in event && event.hearers) || [];
      for (const id of new Set([...backupsByElementId.keys(), ...missedEvents.flatMap(getElementIds)])) {
        const element = elements.get(id);
        const reportedTotals = backupsByElementId.has(id)
          ? { totals: backupsByElementId.get(id) }
          : undefined;
        const elementEvents = missedEvents.filter((event) => getElementIds(event).includes(id));
        if (element) element.restoreBackup(reportedTotals, elementEvents);
        else if (!statesOfRemovedElements.get(id)?.hasCountedViewerEvents)
          statesOfRemovedElements.set(id, {
            oldPageState: reportedTotals,
            missedEvents: elementEvents,
            hasCountedViewerEvents: true,
          });
      }
    },
  };
}
