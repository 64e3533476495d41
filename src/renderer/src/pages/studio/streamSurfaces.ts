import type {
  CanvasSize,
  CaptureMode,
  DroppedElement,
  InGameOverlayStatus,
  LinkStatus,
  RelayStatus,
} from '../../../../shared/records/studio.ts';
import { asRecord } from '../../../../shared/fields.ts';
import { readWindowRoute } from '../../app/windowRoute.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { readStoredText, writeStoredText } from '../../data/storedText.ts';
import { currentAccessToken } from '../../data/account/supabaseClient.ts';
import type { TextKey } from '../../i18n/index.ts';
import { hasEditableScene } from './studioGames.ts';
import {
  openAndRememberGameScene,
  CUSTOM_SCENE,
  getStudioNavigation,
  saveSelectedSurface,
  readSelectedSurface,
  openGameScene,
} from './studioNavigation.ts';

export const SURFACE_IDS = ['window', 'link', 'game'] as const satisfies readonly CaptureMode[];
export const TRANSPARENT = 'transparent';
export const CHROMA_GREEN = '#00b140';
export const PAGE_LENGTH_LIMITS = { min: 160, max: 3840 };

const LINK_SIZE_KEY = 'zl-link-size';
const LINK_BACKGROUND_KEY = 'zl-link-bg';

const DEFAULT_PAGE_SIZE: CanvasSize = { width: 800, height: 600 };
const COPIED_LABEL_MS = 1800;

/** One of the ways in which a scene gets onto the stream. */
interface StreamSurface {
  isOn: boolean;
  isStarting: boolean;
  /**
   * The game whose scene the surface shows. For the in-game overlay, the running game. Null if there is none.
   */
  gameId: string | null;
}

/**
 * The three surfaces on which viewers can see a scene. Their ids have the type `CaptureMode`:
 * - `window`: the capture window, which streaming software records.
 * - `link`: the hosted link, which streaming software opens as a web source.
 * - `game`: the in-game overlay, which is drawn inside the game's window.
 *
 * Several surfaces can be on at the same time. The streamer chooses in Studio which one to edit.
 */
export interface StreamSurfaces extends Record<CaptureMode, StreamSurface> {
  /** The canvas shows the scene of this surface, and the start button starts the surface. */
  selectedSurface: CaptureMode;
  /** Whether the state has been loaded from the main process. */
  isLoaded: boolean;
  /** The size of the hosted link's page, in pixels. */
  linkSize: CanvasSize;
  /** `TRANSPARENT`, or a color such as "#00b140". */
  linkBackground: string;
  /** The URL of the hosted link. "" while it is off. */
  linkUrl: string;
  /** Whether the streamer has just copied the link's URL: the copy button then shows a check mark. */
  isLinkCopied: boolean;
  linkError: TextKey | null;
  /** The elements of the scene that the hosted link can't show. */
  elementsMissingInLink: readonly DroppedElement[];
  /** Whether a running game shows the in-game overlay right now. */
  isInGameOverlayVisible: boolean;
  /**
   * The game whose scene is drawn in the running game: the running game itself, or `custom` if the game has
   * no scene of its own. Null while no game is running.
   */
  inGameSceneGameId: string | null;
}

function readLinkSize(): CanvasSize {
  try {
    const { w, h } = asRecord(JSON.parse(readStoredText(LINK_SIZE_KEY) ?? ''));
    const size = { width: Math.round(Number(w)), height: Math.round(Number(h)) };
    const isValid = [size.width, size.height].every(
      (length) => Number.isFinite(length) && length >= PAGE_LENGTH_LIMITS.min,
    );
    return isValid ? size : DEFAULT_PAGE_SIZE;
  } catch {
    return DEFAULT_PAGE_SIZE;
  }
}

const INACTIVE_SURFACE: StreamSurface = { isOn: false, isStarting: false, gameId: null };
const streamSurfaces = createStore<StreamSurfaces>(
  {
    isLoaded: false,
    selectedSurface: readSelectedSurface(),
    window: INACTIVE_SURFACE,
    link: INACTIVE_SURFACE,
    game: INACTIVE_SURFACE,
    linkSize: readLinkSize(),
    linkBackground: readStoredText(LINK_BACKGROUND_KEY) ?? TRANSPARENT,
    linkUrl: '',
    isLinkCopied: false,
    linkError: null,
    elementsMissingInLink: [],
    isInGameOverlayVisible: false,
    inGameSceneGameId: null,
  },
  connectStore,
);

export function useStreamSurfaces(): StreamSurfaces;
export function useStreamSurfaces<Part>(select: (surfaces: StreamSurfaces) => Part): Part;
export function useStreamSurfaces<Part>(select?: (surfaces: StreamSurfaces) => Part) {
  return useStore(streamSurfaces, (state) => (select ? select(state) : state));
}
export const getStreamSurfaces = streamSurfaces.get;
export const subscribeToStreamSurfaces = streamSurfaces.subscribe;

/**
 * The hosted link's error, if it should be shown now. While another surface is selected, only the loss of a
 * running link is shown.
 */
export const getLinkErrorToShow = ({ selectedSurface, linkError }: StreamSurfaces) =>
  selectedSurface === 'link' || linkError === 'studio.link.errorLost' ? linkError : null;

export const useIsSelectedSurfaceOn = () => useStreamSurfaces((state) => state[state.selectedSurface].isOn);

const changeSurface = (surface: CaptureMode, changes: Partial<StreamSurface>) =>
  streamSurfaces.change({ [surface]: { ...streamSurfaces.get()[surface], ...changes } });

const applyLinkStatus = (status: Pick<LinkStatus, 'running' | 'url'> & Partial<LinkStatus>) => {
  changeSurface('link', {
    isOn: status.running,
    ...(status.gameId !== undefined && { gameId: status.gameId }),
  });
  streamSurfaces.change({
    linkUrl: status.running ? status.url : '',
    elementsMissingInLink: status.dropped ?? [],
  });
};

function applyInGameStatus({ on, showing, gameId, sceneGame }: InGameOverlayStatus) {
  changeSurface('game', { isOn: on, gameId });
  streamSurfaces.change({ isInGameOverlayVisible: showing, inGameSceneGameId: sceneGame });
}

/**
 * Opens the scene in Studio that this surface shows on the stream. Any other scene would replace the shown
 * one as soon as Studio opens it. If the surface shows no scene, `fallbackGameId` is opened.
 */
function openSceneShownOnSurface(surface: CaptureMode, fallbackGameId = getStudioNavigation().sceneGameId) {
  const { gameId } = streamSurfaces.get()[surface];
  const showsEditableScene = gameId !== null && (surface !== 'game' || hasEditableScene(gameId));
  openGameScene(showsEditableScene ? gameId : fallbackGameId);
}

function handleInGameStatus(status: InGameOverlayStatus) {
  const { isLoaded, selectedSurface, game } = streamSurfaces.get();
  applyInGameStatus(status);
  if (isLoaded && selectedSurface === 'game' && status.gameId !== game.gameId)
    openSceneShownOnSurface(selectedSurface);
}

function handleRelayStatus({ state, url = '', error }: RelayStatus) {
  if (state === 'error') {
    console.error('The link was lost:', error);
    // Errors while the link is starting are reported by `startLink`.
    if (!streamSurfaces.get().link.isStarting) streamSurfaces.change({ linkError: 'studio.link.errorLost' });
    changeSurface('link', { isOn: false });
  }
  if (state === 'offline') changeSurface('link', { isOn: false });
  if (state === 'live') {
    changeSurface('link', { isOn: true });
    streamSurfaces.change({ linkError: null, linkUrl: url });
  }
}

async function loadSurfaces() {
  try {
    const [capture, link, game] = await Promise.all([
      window.desktop?.ipc.invoke('studio:overlay-status'),
      window.api?.linkOverlayStatus(),
      window.api?.inGameOverlayStatus(),
    ]);
    changeSurface('window', { isOn: capture?.open ?? false, gameId: capture?.gameId ?? null });
    if (link) applyLinkStatus(link);
    if (game) applyInGameStatus(game);
  } catch (error) {
    console.error('What is on stream could not be read', error);
  }
}

async function openInitialScene() {
  const hasGameInUrl = readWindowRoute(location.hash).gameId !== '';
  await loadSurfaces();
  const { selectedSurface: surface } = streamSurfaces.get();
  if (!hasGameInUrl && getStudioNavigation().sceneGameId === CUSTOM_SCENE) openSceneShownOnSurface(surface);
  // Remember the scene as the streamer's choice: what the capture window and the hosted link show was chosen
  // by the streamer. This isn't so for the in-game overlay, which follows the running game.
  if (!hasGameInUrl && surface !== 'game') openAndRememberGameScene(getStudioNavigation().sceneGameId);
  // The scene is already open, so this only updates the page's URL. With its original URL, the page would
  // reload when the launcher opens Studio for the same game again.
  else openGameScene(getStudioNavigation().sceneGameId);
  streamSurfaces.change({ isLoaded: true });
}

function connectStore() {
  const unsubscribers = [
    window.desktop?.ipc.on('studio:overlay-status', ({ open }) => changeSurface('window', { isOn: open })),
    window.api?.onInGameOverlayStatus(handleInGameStatus),
    window.api?.onLinkRelayStatus(handleRelayStatus),
    window.api?.onLinkDropped((droppedElements) =>
      streamSurfaces.change({ elementsMissingInLink: droppedElements }),
    ),
  ];
  void openInitialScene();
  return () => {
    for (const unsubscribe of unsubscribers) unsubscribe?.();
  };
}

async function startLink() {
  const { linkSize, linkBackground } = streamSurfaces.get();
  streamSurfaces.change({ linkError: null, isLinkCopied: false });
  const token = await currentAccessToken();
  const reply = await window.api?.linkOverlayStart({
    canvas: { ...linkSize, background: linkBackground },
    hosted: true,
    ...(token && { token }),
  });
  if (reply?.ok && reply.url) return applyLinkStatus({ running: true, url: reply.url });
  console.error('The link could not be started:', reply?.error);
  streamSurfaces.change({ linkError: token ? 'studio.link.errorStart' : 'studio.link.errorSignedOut' });
}

const START_FUNCTIONS: Record<CaptureMode, () => Promise<unknown> | void> = {
  window() {
    window.desktop?.ipc.send('studio:open-overlay', { gameId: getStudioNavigation().sceneGameId });
    changeSurface('window', { isOn: true });
  },
  link: startLink,
  async game() {
    const status = await window.api?.inGameOverlayStart({ gameId: getStudioNavigation().sceneGameId });
    if (status) applyInGameStatus(status);
  },
};

const STOP_FUNCTIONS: Record<CaptureMode, () => void> = {
  window: () => window.desktop?.ipc.send('studio:destroy-overlay'),
  link() {
    window.api?.linkOverlayStop();
    streamSurfaces.change({ linkUrl: '', linkError: null, elementsMissingInLink: [] });
  },
  game() {
    window.api?.inGameOverlayStop();
    streamSurfaces.change({ isInGameOverlayVisible: false });
  },
};

/** Starts the selected surface, so that viewers see the scene. */
export async function startSelectedSurface() {
  const { selectedSurface } = streamSurfaces.get();
  changeSurface(selectedSurface, { isStarting: true });
  try {
    await START_FUNCTIONS[selectedSurface]();
  } catch (error) {
    console.error('The scene could not be brought to the stream', error);
    if (selectedSurface === 'link') streamSurfaces.change({ linkError: 'studio.link.errorStart' });
  } finally {
    changeSurface(selectedSurface, { isStarting: false });
  }
}

export function stopSelectedSurface() {
  const { selectedSurface } = streamSurfaces.get();
  STOP_FUNCTIONS[selectedSurface]();
  changeSurface(selectedSurface, { isOn: false });
}

/**
 * Selects a surface and opens its scene: the scene that viewers see there or, if the surface is off, the
 * scene that the streamer has chosen last for this surface. Nothing changes on the stream.
 */
export async function setCaptureMode(surface: CaptureMode) {
  saveSelectedSurface(surface);
  await loadSurfaces();
  openSceneShownOnSurface(surface, getStudioNavigation().lastChosenGameBySurface[surface]);
  streamSurfaces.change({ selectedSurface: surface });
}

const clampPageLength = (typedLength: number, defaultLength: number) =>
  Math.max(
    PAGE_LENGTH_LIMITS.min,
    Math.min(PAGE_LENGTH_LIMITS.max, Math.round(typedLength) || defaultLength),
  );

/** Sets the size of the page that the hosted link opens. */
export function setLinkSize({ width, height }: CanvasSize) {
  const linkSize = {
    width: clampPageLength(width, DEFAULT_PAGE_SIZE.width),
    height: clampPageLength(height, DEFAULT_PAGE_SIZE.height),
  };
  writeStoredText(LINK_SIZE_KEY, JSON.stringify({ w: linkSize.width, h: linkSize.height }));
  streamSurfaces.change({ linkSize });
}

/** Sets the background of the page that the hosted link opens: `TRANSPARENT` or a color. */
export function setLinkBackground(pageBackground: string) {
  writeStoredText(LINK_BACKGROUND_KEY, pageBackground);
  streamSurfaces.change({ linkBackground: pageBackground });
}

let copiedTimer: ReturnType<typeof setTimeout> | undefined;

export async function copyLink() {
  const { linkUrl } = streamSurfaces.get();
  if (linkUrl === '') return;
  try {
    await navigator.clipboard.writeText(linkUrl);
  } catch {
    // The clipboard isn't available. The streamer can still select the URL and copy it.
    return;
  }
  clearTimeout(copiedTimer);
  streamSurfaces.change({ isLinkCopied: true });
  copiedTimer = setTimeout(() => streamSurfaces.change({ isLinkCopied: false }), COPIED_LABEL_MS);
}
