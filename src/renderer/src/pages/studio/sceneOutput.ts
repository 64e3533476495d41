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
import { hasScene } from './studioGames.ts';
import {
  changeInNextPause,
  openGameSceneAndSaveChoice,
  SCENE_WITHOUT_GAME,
  getStudioNavigation,
  saveSelectedCaptureMode,
  readSelectedCaptureMode,
  openGameSceneWithoutSavingChoice,
} from './studioNavigation.ts';

export const CAPTURE_MODES = ['window', 'link', 'game'] as const satisfies readonly CaptureMode[];
export const TRANSPARENT = 'transparent';
export const CHROMA_GREEN = '#00b140';
export const PAGE_SIDE_LIMITS = { min: 160, max: 3840 };

const LINK_SIZE_KEY = 'zl-link-size';
const LINK_BACKGROUND_KEY = 'zl-link-bg';

const DEFAULT_PAGE_SIZE: CanvasSize = { width: 800, height: 600 };
const COPIED_LABEL_MS = 1800;

/** The state of one of the ways in which a scene gets into the stream. */
interface CaptureModeState {
  isOn: boolean;
  isStarting: boolean;
  /**
   * The game whose scene viewers see in this way. For the in-game overlay, the running game. Null if there is
   * none.
   */
  gameId: string | null;
}

/**
 * How Studio's scene gets into the stream. There are three ways, the capture modes:
 * - `window`: the capture window, which streaming software records.
 * - `link`: the hosted link, which streaming software opens as a web source.
 * - `game`: the in-game overlay, which is drawn inside the game's window.
 *
 * Several capture modes can be on at the same time. The streamer chooses in Studio which one to edit.
 */
export interface SceneOutputState extends Record<CaptureMode, CaptureModeState> {
  /** The canvas shows the scene of this capture mode, and the start button starts this mode. */
  selectedCaptureMode: CaptureMode;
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
  elementsMissingOnLinkedPage: readonly DroppedElement[];
  /** Whether a running game shows the in-game overlay right now. */
  isInGameOverlayVisible: boolean;
  /**
   * The game whose scene is drawn in the running game: the running game itself, or `custom` if the game has
   * no scene of its own. Null while no game is running.
   */
  gameIdOfInGameScene: string | null;
}

function readLinkSize(): CanvasSize {
  try {
    const { w, h } = asRecord(JSON.parse(readStoredText(LINK_SIZE_KEY) ?? ''));
    const size = { width: Math.round(Number(w)), height: Math.round(Number(h)) };
    const isValid = [size.width, size.height].every(
      (length) => Number.isFinite(length) && length >= PAGE_SIDE_LIMITS.min,
    );
    return isValid ? size : DEFAULT_PAGE_SIZE;
  } catch {
    return DEFAULT_PAGE_SIZE;
  }
}

const INACTIVE_CAPTURE: CaptureModeState = { isOn: false, isStarting: false, gameId: null };
const sceneOutput = createStore<SceneOutputState>(
  {
    isLoaded: false,
    selectedCaptureMode: readSelectedCaptureMode(),
    window: INACTIVE_CAPTURE,
    link: INACTIVE_CAPTURE,
    game: INACTIVE_CAPTURE,
    linkSize: readLinkSize(),
    linkBackground: readStoredText(LINK_BACKGROUND_KEY) ?? TRANSPARENT,
    linkUrl: '',
    isLinkCopied: false,
    linkError: null,
    elementsMissingOnLinkedPage: [],
    isInGameOverlayVisible: false,
    gameIdOfInGameScene: null,
  },
  connectStore,
);

export function useSceneOutputState(): SceneOutputState;
export function useSceneOutputState<Part>(select: (capture: SceneOutputState) => Part): Part;
export function useSceneOutputState<Part>(select?: (capture: SceneOutputState) => Part) {
  return useStore(sceneOutput, (state) => (select ? select(state) : state));
}
export const getSceneOutputState = sceneOutput.get;
export const subscribeToSceneOutput = sceneOutput.subscribe;

/**
 * The hosted link's error, if it should be shown now. While another capture mode is selected, only the loss
 * of a running link is shown.
 */
export const getOverlayLinkErrorToShow = ({ selectedCaptureMode, linkError }: SceneOutputState) =>
  selectedCaptureMode === 'link' || linkError === 'studio.link.errorLost' ? linkError : null;

export const useIsSceneOnStream = () => useSceneOutputState((state) => state[state.selectedCaptureMode].isOn);

const changeModeState = (captureMode: CaptureMode, changes: Partial<CaptureModeState>) =>
  sceneOutput.change({ [captureMode]: { ...sceneOutput.get()[captureMode], ...changes } });

const applyLinkStatus = (status: Pick<LinkStatus, 'running' | 'url'> & Partial<LinkStatus>) => {
  changeModeState('link', {
    isOn: status.running,
    ...(status.gameId !== undefined && { gameId: status.gameId }),
  });
  sceneOutput.change({
    linkUrl: status.running ? status.url : '',
    elementsMissingOnLinkedPage: status.dropped ?? [],
  });
};

function applyInGameStatus({ on, showing, gameId, sceneGame }: InGameOverlayStatus) {
  changeModeState('game', { isOn: on, gameId });
  sceneOutput.change({ isInGameOverlayVisible: showing, gameIdOfInGameScene: sceneGame });
}

/**
 * Returns the game whose scene viewers see in this capture mode, or `fallbackGameId` if they see none. Studio
 * opens this scene: it sends each scene that it opens to the stream at once, so another one would replace what
 * viewers see.
 */
function getSceneThatViewersSee(captureMode: CaptureMode, fallbackGameId = getStudioNavigation().sceneGame) {
  const { gameId } = sceneOutput.get()[captureMode];
  const showsEditableScene = gameId !== null && (captureMode !== 'game' || hasScene(gameId));
  return showsEditableScene ? gameId : fallbackGameId;
}

function handleInGameStatus(status: InGameOverlayStatus) {
  const { isLoaded, selectedCaptureMode, game } = sceneOutput.get();
  applyInGameStatus(status);
  // Another game has started, and viewers already see its scene. The streamer may still be editing the open one:
  // this is saved for its own game, and the main process keeps it off the stream.
  if (isLoaded && selectedCaptureMode === 'game' && status.gameId !== game.gameId)
    changeInNextPause({ sceneGame: getSceneThatViewersSee(selectedCaptureMode) });
}

function handleRelayStatus({ state, url = '', error }: RelayStatus) {
  if (state === 'error') {
    console.error('The link was lost:', error);
    // Errors while the link is starting are reported by `startLink`.
    if (!sceneOutput.get().link.isStarting) sceneOutput.change({ linkError: 'studio.link.errorLost' });
    changeModeState('link', { isOn: false });
  }
  if (state === 'offline') changeModeState('link', { isOn: false });
  if (state === 'live') {
    changeModeState('link', { isOn: true });
    sceneOutput.change({ linkError: null, linkUrl: url });
  }
}

async function loadSceneOutputState() {
  try {
    const [capture, link, game] = await Promise.all([
      window.desktop?.ipc.invoke('studio:overlay-status'),
      window.api?.linkOverlayStatus(),
      window.api?.inGameOverlayStatus(),
    ]);
    changeModeState('window', { isOn: capture?.open ?? false, gameId: capture?.gameId ?? null });
    if (link) applyLinkStatus(link);
    if (game) applyInGameStatus(game);
  } catch (error) {
    console.error('What is on stream could not be read', error);
  }
}

async function openInitialScene() {
  const hasGameInUrl = readWindowRoute(location.hash).gameId !== '';
  await loadSceneOutputState();
  const { selectedCaptureMode: captureMode } = sceneOutput.get();
  if (!hasGameInUrl && getStudioNavigation().sceneGame === SCENE_WITHOUT_GAME)
    openGameSceneWithoutSavingChoice(getSceneThatViewersSee(captureMode));
  // The streamer has chosen the scene of the capture window or the hosted link, so remember this choice. The
  // in-game overlay's scene follows the running game, so don't remember that one.
  if (!hasGameInUrl && captureMode !== 'game') openGameSceneAndSaveChoice(getStudioNavigation().sceneGame);
  // The scene is already open. This only writes it into the page's URL: with the original URL, the page would
  // reload when the launcher opens Studio for the same game again.
  else openGameSceneWithoutSavingChoice(getStudioNavigation().sceneGame);
  sceneOutput.change({ isLoaded: true });
}

function connectStore() {
  const unsubscribers = [
    window.desktop?.ipc.on('studio:overlay-status', ({ open }) => changeModeState('window', { isOn: open })),
    window.api?.onInGameOverlayStatus(handleInGameStatus),
    window.api?.onLinkRelayStatus(handleRelayStatus),
    window.api?.onLinkDropped((droppedElements) =>
      sceneOutput.change({ elementsMissingOnLinkedPage: droppedElements }),
    ),
  ];
  void openInitialScene();
  return () => {
    for (const unsubscribe of unsubscribers) unsubscribe?.();
  };
}

async function startLink() {
  const { linkSize, linkBackground } = sceneOutput.get();
  sceneOutput.change({ linkError: null, isLinkCopied: false });
  const token = await currentAccessToken();
  const reply = await window.api?.linkOverlayStart({
    canvas: { ...linkSize, background: linkBackground },
    hosted: true,
    ...(token && { token }),
  });
  if (reply?.ok && reply.url) return applyLinkStatus({ running: true, url: reply.url });
  console.error('The link could not be started:', reply?.error);
  sceneOutput.change({ linkError: token ? 'studio.link.errorStart' : 'studio.link.errorSignedOut' });
}

const START_FUNCTIONS: Record<CaptureMode, () => Promise<unknown> | void> = {
  window() {
    window.desktop?.ipc.send('studio:open-overlay', { gameId: getStudioNavigation().sceneGame });
    changeModeState('window', { isOn: true });
  },
  link: startLink,
  async game() {
    const status = await window.api?.inGameOverlayStart({ gameId: getStudioNavigation().sceneGame });
    if (status) applyInGameStatus(status);
  },
};

const STOP_FUNCTIONS: Record<CaptureMode, () => void> = {
  window: () => window.desktop?.ipc.send('studio:destroy-overlay'),
  link() {
    window.api?.linkOverlayStop();
    sceneOutput.change({ linkUrl: '', linkError: null, elementsMissingOnLinkedPage: [] });
  },
  game() {
    window.api?.inGameOverlayStop();
    sceneOutput.change({ isInGameOverlayVisible: false });
  },
};

/** Starts the selected capture mode, so that viewers see the scene. */
export async function startCapture() {
  const { selectedCaptureMode } = sceneOutput.get();
  changeModeState(selectedCaptureMode, { isStarting: true });
  try {
    await START_FUNCTIONS[selectedCaptureMode]();
  } catch (error) {
    console.error('The scene could not be brought to the stream', error);
    if (selectedCaptureMode === 'link') sceneOutput.change({ linkError: 'studio.link.errorStart' });
  } finally {
    changeModeState(selectedCaptureMode, { isStarting: false });
  }
}

export function stopCapture() {
  const { selectedCaptureMode } = sceneOutput.get();
  STOP_FUNCTIONS[selectedCaptureMode]();
  changeModeState(selectedCaptureMode, { isOn: false });
}

/**
 * Selects a capture mode and opens its scene: the scene that viewers see or, if the mode is off, the
 * scene that the streamer has chosen last for this mode. Nothing changes on the stream.
 */
export async function setCaptureMode(captureMode: CaptureMode) {
  saveSelectedCaptureMode(captureMode);
  await loadSceneOutputState();
  openGameSceneWithoutSavingChoice(
    getSceneThatViewersSee(captureMode, getStudioNavigation().chosenGameIdByCaptureMode[captureMode]),
  );
  sceneOutput.change({ selectedCaptureMode: captureMode });
}

const clampPageSide = (typedPixels: number, defaultPixels: number) =>
  Math.max(PAGE_SIDE_LIMITS.min, Math.min(PAGE_SIDE_LIMITS.max, Math.round(typedPixels) || defaultPixels));

/** Sets the size of the page that the hosted link opens. */
export function setLinkSize({ width, height }: CanvasSize) {
  const linkedPageSize = {
    width: clampPageSide(width, DEFAULT_PAGE_SIZE.width),
    height: clampPageSide(height, DEFAULT_PAGE_SIZE.height),
  };
  writeStoredText(LINK_SIZE_KEY, JSON.stringify({ w: linkedPageSize.width, h: linkedPageSize.height }));
  sceneOutput.change({ linkSize: linkedPageSize });
}

/** Sets the background of the page that the hosted link opens: `TRANSPARENT` or a color. */
export function setLinkBackground(linkedPageBackground: string) {
  writeStoredText(LINK_BACKGROUND_KEY, linkedPageBackground);
  sceneOutput.change({ linkBackground: linkedPageBackground });
}

let copiedTimer: ReturnType<typeof setTimeout> | undefined;

export async function copyLink() {
  const { linkUrl } = sceneOutput.get();
  if (linkUrl === '') return;
  try {
    await navigator.clipboard.writeText(linkUrl);
  } catch {
    // The clipboard isn't available. The streamer can still select the URL and copy it.
    return;
  }
  clearTimeout(copiedTimer);
  sceneOutput.change({ isLinkCopied: true });
  copiedTimer = setTimeout(() => sceneOutput.change({ isLinkCopied: false }), COPIED_LABEL_MS);
}
