import { isRecord } from '../../../../shared/fields.ts';
import type { SceneElement, StudioOverlaysReply } from '../../../../shared/records/studio.ts';
import {
  CAPTURE_WINDOW_CANVAS,
  restoreSavedScene,
  createInitialElements,
} from '../../../../shared/scenes/elements.ts';
import type { PageFrame } from '../../../../shared/scenes/reloadableWidget.ts';
import {
  createWidgetFrameBridge,
  type LauncherResponse,
} from '../../../../shared/scenes/widgetFrameBridge.ts';
import type { HostMessage } from '../../../../shared/scenes/frameMessages.ts';
import { createSceneWidgetPages } from '../../../../shared/scenes/sceneWidgetPages.ts';
import { withLangQuery } from '../../../../shared/scenes/langQuery.ts';
import { uniqueElementId } from '../../../../shared/scenes/uniqueElementId.ts';
import { parseWidgetBackups, mapsAndSetsToJson } from '../../../../shared/scenes/mapsAndSetsToJson.ts';
import { readWindowRoute } from '../../app/windowRoute.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { isSupportedLocale, loadStartupTexts } from '../../i18n/index.ts';

/**
 * A page of a widget. An element has two of them while new settings are loading: the visible page and its
 * successor.
 */
export interface WidgetPage {
  key: string;
  element: SceneElement;
  url: string;
  /** The element's position in the stacking order. 1 is the lowest. */
  zIndex: number;
  /** False until the page has drawn its first picture. Until then, the element's older page stays visible. */
  isVisible: boolean;
}

interface CaptureWindowState {
  /** The game whose scene is shown. "" while the capture is stopped. */
  gameId: string;
  scene: readonly SceneElement[];
  /**
   * Whether a scene has been shown since the window was opened. Before that, the window says that it is
   * waiting for a scene. Viewers must not see this text later.
   */
  hasShownScene: boolean;
  /**
   * The order of this list must not change: a browser reloads frames that are moved within the document, and
   * a widget would lose its totals.
   */
  pages: readonly WidgetPage[];
  /** The language of the widgets. */
  locale: string;
  /** Window pixels per canvas pixel. */
  scale: number;
}

const calculateScale = () =>
  Math.min(
    window.innerWidth / CAPTURE_WINDOW_CANVAS.width,
    window.innerHeight / CAPTURE_WINDOW_CANVAS.height,
  );

const captureStore = createStore<CaptureWindowState>(
  { gameId: '', scene: [], hasShownScene: false, pages: [], locale: 'en', scale: calculateScale() },
  connectStore,
);
export const useCaptureWindowState = () => useStore(captureStore);

/**
 * Returns a function that sends messages to this frame. It does nothing if the frame isn't in the document.
 */
const createFrameSender = (iframe: HTMLIFrameElement | undefined | null) => (message: HostMessage) =>
  iframe?.contentWindow?.postMessage(message, '*');

interface WidgetPageController extends PageFrame {
  /** Null until React has rendered the frame. */
  iframe: HTMLIFrameElement | null;
}
const pageControllersByKey = new Map<string, WidgetPageController>();
export function setWidgetPageIframe(pageKey: string, iframe: HTMLIFrameElement | null) {
  const pageController = pageControllersByKey.get(pageKey);
  if (pageController) pageController.iframe = iframe;
}

/** Finds an element of the scene and its position in the stacking order. */
const findElementLayer = (id: string): Pick<WidgetPage, 'element' | 'zIndex'> | undefined => {
  const { scene } = captureStore.get();
  const index = scene.findIndex((element) => element.id === id);
  const element = scene[index];
  return element && { element, zIndex: index + 1 };
};

let lastPageKey = 0;
const widgetPages = createSceneWidgetPages(
  (id, url) => {
    const pageKey = `${++lastPageKey}`;
    const changePages = (update: (pages: readonly WidgetPage[]) => readonly WidgetPage[]) =>
      captureStore.change({ pages: update(captureStore.get().pages) });
    const pageController: WidgetPageController = {
      iframe: null,
      postMessage: (message) => createFrameSender(pageController.iframe)(message),
      setVisible(isVisible) {
        if (captureStore.get().pages.some((page) => page.key === pageKey && page.isVisible !== isVisible))
          changePages((widgetPages) =>
            widgetPages.map((page) => (page.key === pageKey ? { ...page, isVisible } : page)),
          );
      },
      remove() {
        pageControllersByKey.delete(pageKey);
        changePages((widgetPages) => widgetPages.filter((page) => page.key !== pageKey));
      },
      hasLoadedCompletely: () => true,
    };
    pageControllersByKey.set(pageKey, pageController);
    const elementLayer = findElementLayer(id);
    if (elementLayer)
      changePages((widgetPages) => [
        ...widgetPages,
        { key: pageKey, url, isVisible: false, ...elementLayer },
      ]);
    return pageController;
  },
  (ms, callback) => void setTimeout(callback, ms),
  (id) => (totals) => window.desktop?.ipc.send('studio:keep-totals', id, mapsAndSetsToJson(totals)),
);

/**
 * The game to which `scene` belongs. It may differ from `gameId`: the previous game's scene stays visible
 * until the next one has loaded.
 */
let sceneGameId: string | undefined;

/** Applies a new scene or language: opens, replaces and removes the widgets' pages. */
function updateScene({ scene: newScene, ...changes }: Partial<Pick<CaptureWindowState, 'scene' | 'locale'>>) {
  captureStore.change(changes);
  if (newScene) {
    sceneGameId = captureStore.get().gameId || undefined;
    captureStore.change({
      scene: newScene.map((element) => ({ ...element, id: uniqueElementId(sceneGameId, element.id) })),
    });
    if (newScene.length > 0) captureStore.change({ hasShownScene: true });
  }
  const { scene, locale } = captureStore.get();
  const enabled = scene.filter((element) => element.enabled !== false);
  const urls = new Map(enabled.map(({ id, url }) => [id, String(withLangQuery(url, locale))]));
  widgetPages.showScene(urls, sceneGameId, enabled.length < scene.length);
  // Move the pages to their elements' new positions. Pages of elements that aren't in the new scene stay
  // where they are until they are removed.
  captureStore.change({
    pages: captureStore.get().pages.map((page) => ({ ...page, ...findElementLayer(page.element.id) })),
  });
}

/**
 * Applies the launcher's language. Don't save it with `selectLocale`: this page may share its local storage
 * with the launcher's page.
 */
function applyLocale(locale: unknown) {
  if (typeof locale !== 'string') return;
  updateScene({ locale });
  // Render the page again once its texts have loaded.
  if (isSupportedLocale(locale)) void loadStartupTexts(locale).then(() => captureStore.change({}));
}

/** Counts the scenes that Studio has sent. */
let receivedScenes = 0;

/** Loads the saved scene of a game and shows it. "" removes all widgets. */
async function loadGameScene(gameId: string) {
  captureStore.change({ gameId });
  if (gameId === '') {
    captureStore.change({ scene: [] });
    return widgetPages.deleteAllElements();
  }
  const receivedBefore = receivedScenes;
  const reply = (await window.desktop?.ipc.invoke('studio:get-overlays', gameId).catch(() => null)) as
    | Partial<StudioOverlaysReply>
    | null
    | undefined;
  // If the game has changed again in the meantime, ignore this scene.
  if (captureStore.get().gameId !== gameId) return;
  if (reply) applyLocale(reply.locale);
  // If Studio has sent a scene in the meantime, keep that one: it is newer than the saved scene.
  if (receivedScenes !== receivedBefore) return;
  const builtInElements = createInitialElements(gameId, reply?.overlays ?? []);
  // If the scene couldn't be loaded, show none: the previous game's scene must not stay.
  updateScene({ scene: reply ? restoreSavedScene(builtInElements, reply.saved ?? null, 'Element') : [] });
}

async function handleInvoke(method: string): Promise<LauncherResponse> {
  if (method !== 'bindings:get-images') return { ok: false, error: `unknown invoke: ${method}` };
  return { ok: true, result: await window.desktop?.ipc.invoke(method, '') };
}

/** The frame of `SoundEngine`, the only one that isn't a widget. */
const getSoundFrame = () => document.querySelector<HTMLIFrameElement>('iframe:not([data-widget])');

function connectStore() {
  const ipc = window.desktop?.ipc;
  if (!ipc) return () => {};
  const frameBridge = createWidgetFrameBridge({
    // Pass on the arguments as they are. The main process validates them.
    sendMessage: (channel, args) => ipc.send(channel, ...(args as never)),
    callMethod: handleInvoke,
  });
  const handleMessage = ({ source, data }: MessageEvent<unknown>) => {
    if (!source) return;
    const soundFrame = getSoundFrame();
    if (source === soundFrame?.contentWindow)
      return frameBridge.handleMessage(data, createFrameSender(soundFrame));
    for (const pageController of pageControllersByKey.values()) {
      if (source === pageController.iframe?.contentWindow && widgetPages.handleMessage(pageController, data))
        frameBridge.handleMessage(data, pageController.postMessage);
    }
  };
  const handleFrameLoad = ({ target }: Event) => {
    const pageController = [...pageControllersByKey.values()].find(({ iframe }) => iframe === target);
    if (pageController) widgetPages.handleFrameLoad(pageController);
  };
  const updateScale = () => captureStore.change({ scale: calculateScale() });

  window.addEventListener('message', handleMessage);
  // `load` events of frames don't bubble, so listen in the capture phase.
  document.addEventListener('load', handleFrameLoad, true);
  window.addEventListener('resize', updateScale);
  // Calculate `scale` again: the window grows to its full size while the page loads.
  updateScale();
  const unsubscribers = [
    ipc.on('studio:layout-updated', (scene) => {
      if (!Array.isArray(scene)) return;
      receivedScenes++;
      updateScene({ scene: scene.filter(isRecord) as unknown as SceneElement[] });
    }),
    ipc.on('studio:set-game', (gameId) => void loadGameScene(typeof gameId === 'string' ? gameId : '')),
    ipc.on('studio:locale', applyLocale),
    ipc.on('studio:evening', widgetPages.setStreamEveningId),
    ipc.on('studio:totals', (backups) => widgetPages.restoreWidgetBackups(parseWidgetBackups(backups))),
    ipc.on('studio:forward', (channel, ...args) => {
      const message = frameBridge.createReplayableMessage(String(channel), args);
      widgetPages.forwardEvent(message);
      createFrameSender(getSoundFrame())(message);
    }),
  ];
  void loadGameScene(readWindowRoute(location.hash).gameId);
  return () => {
    window.removeEventListener('message', handleMessage);
    document.removeEventListener('load', handleFrameLoad, true);
    window.removeEventListener('resize', updateScale);
    for (const unsubscribe of unsubscribers) unsubscribe();
  };
}
