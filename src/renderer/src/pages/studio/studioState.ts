import type {
  CaptureMode,
  InGameOverlayStatus,
  LinkStatus,
  SceneCanvas,
} from '../../../../shared/records/studio.ts';
import { mergeSavedScene, placeOverlays } from '../../../../shared/scenes/elements.ts';
import { readWindowRoute } from '../../app/windowRoute.ts';
import { getStreamer } from '../../data/accountSession.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import type { TextKey } from '../../i18n/index.ts';
import { sampleScene } from './sampleScene.ts';

export interface Surface {
  isOn: boolean;
  /** It is just being started. */
  isBusy: boolean;
  error: TextKey | null;
}

export interface Studio extends Record<CaptureMode, Surface> {
  /** Where the streaming software finds the scene. */
  linkUrl: string;
  /** The running game; null when there is none. */
  gameShown: string | null;
}

const CANVAS: Record<CaptureMode, SceneCanvas> = {
  window: { width: 1080, height: 1920, background: 'transparent' },
  link: { width: 800, height: 600, background: 'transparent' },
  game: { width: 960, height: 1008, background: 'transparent' },
};

const off: Surface = { isOn: false, isBusy: false, error: null };
const studio = createStore<Studio>(
  { window: off, link: off, game: off, linkUrl: '', gameShown: null },
  follow,
);
export const useStudio = () => useStore(studio);

const change = (mode: CaptureMode, part: Partial<Surface>) =>
  studio.change({ [mode]: { ...studio.get()[mode], ...part } });

const shownGame = () => readWindowRoute(location.hash).gameId || 'custom';

async function readStatus() {
  const [capture, link, game] = await Promise.all([
    window.desktop?.ipc.invoke('studio:overlay-status'),
    window.api?.linkOverlayStatus(),
    window.api?.inGameOverlayStatus({ gameId: shownGame() }),
  ]);
  change('window', { isOn: capture?.open ?? false });
  if (link) takeLink(link);
  if (game) takeGame(game);
}

function takeLink({ running, url }: Pick<LinkStatus, 'running' | 'url'>) {
  change('link', { isOn: running });
  studio.change({ linkUrl: running ? url : '' });
}

function takeGame({ on, showing, gameId, canvas }: InGameOverlayStatus) {
  CANVAS.game = { ...CANVAS.game, ...canvas };
  const isNew = showing && gameId !== studio.get().gameShown;
  change('game', { isOn: on });
  studio.change({ gameShown: showing ? gameId : null });
  if (isNew) void putScene('game');
}

/** The streamer's own scene, or a sample where there is none yet. */
async function putScene(mode: CaptureMode) {
  const { desktop } = window;
  if (!desktop) return;
  const [{ overlays, saved }, library] = await Promise.all([
    desktop.ipc.invoke('studio:get-overlays', { gameId: shownGame(), mode }),
    desktop.ipc.invoke('studio:get-asset-library'),
  ]);
  const layout = saved?.length
    ? [...mergeSavedScene(placeOverlays(overlays), saved, '')]
    : sampleScene(library, CANVAS[mode]);
  desktop.ipc.send('studio:update-overlay-layout', { mode, canvas: CANVAS[mode], layout });
}

async function startLink(): Promise<boolean> {
  const { token } = getStreamer();
  const reply = await window.api?.linkOverlayStart({ canvas: CANVAS.link, hosted: token !== '', token });
  takeLink({ running: reply?.ok ?? false, url: reply?.url ?? '' });
  return reply?.ok ?? false;
}

const START: Record<CaptureMode, () => Promise<boolean>> = {
  async window() {
    window.desktop?.ipc.send('studio:open-overlay', { gameId: shownGame() });
    return true;
  },
  link: startLink,
  game: async () => (await window.api?.inGameOverlayStart({ gameId: shownGame() }))?.ok ?? false,
};

const STOP: Record<CaptureMode, () => void> = {
  window: () => window.desktop?.ipc.send('studio:destroy-overlay'),
  link: () => window.api?.linkOverlayStop(),
  game: () => window.api?.inGameOverlayStop(),
};

export async function startSurface(mode: CaptureMode) {
  change(mode, { isBusy: true, error: null });
  const isOn = await START[mode]().catch(() => false);
  change(mode, { isBusy: false, isOn, error: isOn ? null : 'studio.link.errorStart' });
  if (isOn) await putScene(mode);
}

export function stopSurface(mode: CaptureMode) {
  STOP[mode]();
  change(mode, { isOn: false, error: null });
}

export const copyLink = () => navigator.clipboard.writeText(studio.get().linkUrl);

function follow() {
  const turn = () => void readStatus();
  window.addEventListener('hashchange', turn);
  const stops = [
    window.api?.onInGameOverlayStatus(takeGame),
    window.api?.onLinkRelayStatus(({ state, url = '' }) => {
      if (state === 'error' && studio.get().link.isOn) change('link', { error: 'studio.link.errorLost' });
      if (state === 'live') change('link', { error: null });
      if (state !== 'connecting') takeLink({ running: state === 'live', url });
    }),
  ];
  turn();
  return () => {
    window.removeEventListener('hashchange', turn);
    for (const stop of stops) stop?.();
  };
}
