import type {
  CanvasSize,
  CaptureMode,
  DroppedElement,
  InGameOverlayStatus,
  LinkStatus,
  RelayStatus,
} from '../../../../shared/records/studio.ts';
import { fieldsOf } from '../../../../shared/fields.ts';
import { readWindowRoute } from '../../app/windowRoute.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { readStored, writeStored } from '../../data/storedText.ts';
import { currentAccessToken } from '../../data/account/supabaseClient.ts';
import type { TextKey } from '../../i18n/index.ts';
import { isOfferedGame } from './studioGames.ts';
import {
  chooseSceneGame,
  CUSTOM_SCENE,
  getStudioPlace,
  keepCaptureMode,
  readCaptureMode,
  turnToSceneGame,
} from './studioPlace.ts';

export const CAPTURE_MODES = ['window', 'link', 'game'] as const satisfies readonly CaptureMode[];
export const TRANSPARENT = 'transparent';
export const CHROMA_GREEN = '#00b140';
export const LINK_SIDES = { min: 160, max: 3840 };

const SIZE_KEY = 'zl-link-size';
const BACKGROUND_KEY = 'zl-link-bg';

const DEFAULT_SIZE: CanvasSize = { width: 800, height: 600 };
const COPIED_MS = 1800;

interface Surface {
  isOn: boolean;
  /** It is just being started. */
  isBusy: boolean;
  /** Whose scene viewers see there, or the running game; null for none. */
  gameId: string | null;
}

/** The three ways to the stream. Each goes on while another is chosen. */
export interface Surfaces extends Record<CaptureMode, Surface> {
  /** What is on stream is known. */
  isRead: boolean;
  /** Whose scene is arranged, and what the start button starts. */
  mode: CaptureMode;
  linkSize: CanvasSize;
  linkBackground: string;
  /** "" while the link is off. */
  linkUrl: string;
  isLinkCopied: boolean;
  linkError: TextKey | null;
  /** What the hosted link can't show. */
  dropped: readonly DroppedElement[];
  /** The scene is to be seen in a running game right now. */
  isInGameShowing: boolean;
  /** Whose scene the running game takes: its own, or the one of no game while it has none. */
  inGameScene: string | null;
}

function readLinkSize(): CanvasSize {
  try {
    const { w, h } = fieldsOf(JSON.parse(readStored(SIZE_KEY) ?? ''));
    const size = { width: Math.round(Number(w)), height: Math.round(Number(h)) };
    const isWhole = [size.width, size.height].every(
      (side) => Number.isFinite(side) && side >= LINK_SIDES.min,
    );
    return isWhole ? size : DEFAULT_SIZE;
  } catch {
    return DEFAULT_SIZE;
  }
}

const off: Surface = { isOn: false, isBusy: false, gameId: null };
const surfaces = createStore<Surfaces>(
  {
    isRead: false,
    mode: readCaptureMode(),
    window: off,
    link: off,
    game: off,
    linkSize: readLinkSize(),
    linkBackground: readStored(BACKGROUND_KEY) ?? TRANSPARENT,
    linkUrl: '',
    isLinkCopied: false,
    linkError: null,
    dropped: [],
    isInGameShowing: false,
    inGameScene: null,
  },
  follow,
);

export function useSurfaces(): Surfaces;
export function useSurfaces<Part>(select: (surfaces: Surfaces) => Part): Part;
export function useSurfaces<Part>(select?: (surfaces: Surfaces) => Part) {
  return useStore(surfaces, (now) => (select ? select(now) : now));
}
export const getSurfaces = surfaces.get;
export const onSurfaces = surfaces.subscribe;

/** What is to be told of the link: that it was lost also while another way is chosen. */
export const linkErrorToTell = ({ mode, linkError }: Surfaces) =>
  mode === 'link' || linkError === 'studio.link.errorLost' ? linkError : null;

/** Whether the audience gets the scene in the chosen way. */
export const useIsCaptureLive = () => useSurfaces((now) => now[now.mode].isOn);

const change = (mode: CaptureMode, part: Partial<Surface>) =>
  surfaces.change({ [mode]: { ...surfaces.get()[mode], ...part } });

const takeLink = (status: Pick<LinkStatus, 'running' | 'url'> & Partial<LinkStatus>) => {
  change('link', { isOn: status.running, ...(status.gameId !== undefined && { gameId: status.gameId }) });
  surfaces.change({ linkUrl: status.running ? status.url : '', dropped: status.dropped ?? [] });
};

function takeGame({ on, showing, gameId, sceneGame }: InGameOverlayStatus) {
  change('game', { isOn: on, gameId });
  surfaces.change({ isInGameShowing: showing, inGameScene: sceneGame });
}

/** Arranges what viewers see: any other scene would take its place. */
function turnToShown(mode: CaptureMode, otherwise = getStudioPlace().sceneGame) {
  const { gameId } = surfaces.get()[mode];
  const isShown = gameId !== null && (mode !== 'game' || isOfferedGame(gameId));
  turnToSceneGame(isShown ? gameId : otherwise);
}

function hearGame(status: InGameOverlayStatus) {
  const { isRead, mode, game } = surfaces.get();
  takeGame(status);
  if (isRead && mode === 'game' && status.gameId !== game.gameId) turnToShown(mode);
}

function takeRelay({ state, url = '', error }: RelayStatus) {
  if (state === 'error') {
    console.error('The link was lost:', error);
    // While it is being started, whoever has started it tells.
    if (!surfaces.get().link.isBusy) surfaces.change({ linkError: 'studio.link.errorLost' });
    change('link', { isOn: false });
  }
  if (state === 'offline') change('link', { isOn: false });
  if (state === 'live') {
    change('link', { isOn: true });
    surfaces.change({ linkError: null, linkUrl: url });
  }
}

async function readStatus() {
  try {
    const [capture, link, game] = await Promise.all([
      window.desktop?.ipc.invoke('studio:overlay-status'),
      window.api?.linkOverlayStatus(),
      window.api?.inGameOverlayStatus(),
    ]);
    change('window', { isOn: capture?.open ?? false, gameId: capture?.gameId ?? null });
    if (link) takeLink(link);
    if (game) takeGame(game);
  } catch (error) {
    console.error('What is on stream could not be read', error);
  }
}

async function begin() {
  const isLed = readWindowRoute(location.hash).gameId !== '';
  await readStatus();
  const { mode } = surfaces.get();
  if (!isLed && getStudioPlace().sceneGame === CUSTOM_SCENE) turnToShown(mode);
  // What shows anywhere but inside the game, the streamer has put there.
  if (!isLed && mode !== 'game') chooseSceneGame(getStudioPlace().sceneGame);
  // The page takes an address of its own: led to the one that it has, it would load anew.
  else turnToSceneGame(getStudioPlace().sceneGame);
  surfaces.change({ isRead: true });
}

function follow() {
  const stops = [
    window.desktop?.ipc.on('studio:overlay-status', ({ open }) => change('window', { isOn: open })),
    window.api?.onInGameOverlayStatus(hearGame),
    window.api?.onLinkRelayStatus(takeRelay),
    window.api?.onLinkDropped((dropped) => surfaces.change({ dropped })),
  ];
  void begin();
  return () => {
    for (const stop of stops) stop?.();
  };
}

async function startLink() {
  const { linkSize, linkBackground } = surfaces.get();
  surfaces.change({ linkError: null, isLinkCopied: false });
  const token = await currentAccessToken();
  const reply = await window.api?.linkOverlayStart({
    canvas: { ...linkSize, background: linkBackground },
    hosted: true,
    ...(token && { token }),
  });
  if (reply?.ok && reply.url) return takeLink({ running: true, url: reply.url });
  console.error('The link could not be started:', reply?.error);
  surfaces.change({ linkError: token ? 'studio.link.errorStart' : 'studio.link.errorSignedOut' });
}

const START: Record<CaptureMode, () => Promise<unknown> | void> = {
  window() {
    window.desktop?.ipc.send('studio:open-overlay', { gameId: getStudioPlace().sceneGame });
    change('window', { isOn: true });
  },
  link: startLink,
  async game() {
    const status = await window.api?.inGameOverlayStart({ gameId: getStudioPlace().sceneGame });
    if (status) takeGame(status);
  },
};

const STOP: Record<CaptureMode, () => void> = {
  window: () => window.desktop?.ipc.send('studio:destroy-overlay'),
  link() {
    window.api?.linkOverlayStop();
    surfaces.change({ linkUrl: '', linkError: null, dropped: [] });
  },
  game() {
    window.api?.inGameOverlayStop();
    surfaces.change({ isInGameShowing: false });
  },
};

/** Brings the scene to the stream in the chosen way. */
export async function startCapture() {
  const { mode } = surfaces.get();
  change(mode, { isBusy: true });
  try {
    await START[mode]();
  } catch (error) {
    console.error('The scene could not be brought to the stream', error);
    if (mode === 'link') surfaces.change({ linkError: 'studio.link.errorStart' });
  } finally {
    change(mode, { isBusy: false });
  }
}

export function stopCapture() {
  const { mode } = surfaces.get();
  STOP[mode]();
  change(mode, { isOn: false });
}

/**
 * What is on stream stays there, and what shows in the chosen way is the scene to arrange. Where nothing does, it is
 * the streamer's own choice again.
 */
export async function setCaptureMode(mode: CaptureMode) {
  keepCaptureMode(mode);
  await readStatus();
  turnToShown(mode, getStudioPlace().chosen[mode]);
  surfaces.change({ mode });
}

const readSide = (typed: number, fallback: number) =>
  Math.max(LINK_SIDES.min, Math.min(LINK_SIDES.max, Math.round(typed) || fallback));

export function setLinkSize({ width, height }: CanvasSize) {
  const linkSize = {
    width: readSide(width, DEFAULT_SIZE.width),
    height: readSide(height, DEFAULT_SIZE.height),
  };
  writeStored(SIZE_KEY, JSON.stringify({ w: linkSize.width, h: linkSize.height }));
  surfaces.change({ linkSize });
}

export function setLinkBackground(linkBackground: string) {
  writeStored(BACKGROUND_KEY, linkBackground);
  surfaces.change({ linkBackground });
}

let copiedTimer: ReturnType<typeof setTimeout> | undefined;

export async function copyLink() {
  const { linkUrl } = surfaces.get();
  if (linkUrl === '') return;
  try {
    await navigator.clipboard.writeText(linkUrl);
  } catch {
    // The address can still be copied by hand.
    return;
  }
  clearTimeout(copiedTimer);
  surfaces.change({ isLinkCopied: true });
  copiedTimer = setTimeout(() => surfaces.change({ isLinkCopied: false }), COPIED_MS);
}
