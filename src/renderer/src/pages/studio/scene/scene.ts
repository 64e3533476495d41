import type { CanvasSize, CaptureMode, SceneElement } from '../../../../../shared/records/studio.ts';
import {
  normaliseLayout,
  rescaleScene,
  setElementParams,
  WINDOW_CANVAS,
} from '../../../../../shared/scenes/elements.ts';
import { layoutKey } from '../../../../../shared/scenes/layoutKey.ts';
import { createStore, useStore } from '../../../data/createStore.ts';
import { isAccountAwaited, onAccountAwaited } from '../../../data/settings/accountLook.ts';
import { getStudioPlace, onStudioPlace } from '../studioPlace.ts';
import { getSurfaces, onSurfaces, TRANSPARENT } from '../surfaces.ts';
import { followCanvasFrames } from './canvasFrames.ts';
import { readScene } from './readScene.ts';
import { redoChanges } from './redoChanges.ts';
import { clearSelection, getSelection } from './selection.ts';

export interface Scene {
  gameId: string;
  mode: CaptureMode;
  canvas: CanvasSize;
  /** The last one lies on top. */
  elements: readonly SceneElement[];
  /** Until then nothing of it can be changed, saved or shown: it would take the place of what is stored. */
  isLoaded: boolean;
}

const RETRY_MS = 1000;

const scene = createStore<Scene>(
  { gameId: '', mode: 'window', canvas: WINDOW_CANVAS, elements: [], isLoaded: false },
  follow,
);

export function useScene(): Scene;
export function useScene<Part>(select: (scene: Scene) => Part): Part;
export function useScene<Part>(select?: (scene: Scene) => Part) {
  return useStore(scene, (now) => (select ? select(now) : now));
}
export const getScene = scene.get;
export const onScene = scene.subscribe;

export const findElement = (id: string | null) => scene.get().elements.find((element) => element.id === id);

/** What the chosen surface shows at once. */
function sendLiveScene() {
  const { gameId, mode, canvas, elements, isLoaded } = scene.get();
  if (!isLoaded) return;
  const background = mode === 'game' ? TRANSPARENT : getSurfaces().linkBackground;
  window.desktop?.ipc.send('studio:update-overlay-layout', {
    gameId,
    mode,
    canvas: { ...canvas, background },
    layout: normaliseLayout(elements),
  });
}

/** As it was read or saved last: the audience may see a step further. */
let kept: readonly SceneElement[] = [];

function keepScene() {
  const { gameId, mode, canvas, elements, isLoaded } = scene.get();
  if (!isLoaded || elements === kept) return;
  kept = elements;
  window.desktop?.ipc.send('studio:save-overlay-layout', {
    gameId,
    mode,
    canvas,
    layout: normaliseLayout(elements),
  });
}

/** Counts the loads: what an earlier one still hears is no longer wanted. */
let loads = 0;
/** The last one that has ended. */
let loaded = 0;

/** The end of a change. While another version may arrive, this one must not take its place. */
export function saveScene() {
  if (loaded === loads && !isAccountAwaited()) keepScene();
}

/** A step of a change that goes on, such as a drag: the audience sees it, and `saveScene` keeps its end. */
export function showScene(elements: readonly SceneElement[]) {
  const now = scene.get();
  if (!now.isLoaded || elements === now.elements) return;
  scene.change({ elements });
  sendLiveScene();
}

/** A finished change. */
export function commitScene(elements: readonly SceneElement[]) {
  if (elements === scene.get().elements) return;
  showScene(elements);
  saveScene();
}

/** Changes the settings of one element, and with them those of the other half of its board; null removes one. */
export function setParams(id: string, params: Readonly<Record<string, string | null>>) {
  const { elements } = scene.get();
  const changed = setElementParams(
    elements,
    elements.findIndex((element) => element.id === id),
    params,
  );
  if (changed.some(({ url }, index) => url !== elements[index]?.url)) commitScene(changed);
}

export function deleteElement(id: string) {
  const { element, settings } = getSelection();
  if (element === id || settings === id) clearSelection();
  commitScene(scene.get().elements.filter((one) => one.id !== id));
}

export const toggleElement = (id: string) =>
  commitScene(
    scene
      .get()
      .elements.map((element) =>
        element.id === id ? { ...element, enabled: element.enabled === false } : element,
      ),
  );

/** Takes an element to where the other one lies. */
export function moveElement(id: string, target: string) {
  const { elements } = scene.get();
  const moved = elements.find((element) => element.id === id);
  const place = elements.findIndex((element) => element.id === target);
  if (!moved || place === -1 || id === target) return;
  clearSelection();
  commitScene(elements.filter((element) => element !== moved).toSpliced(place, 0, moved));
}

/** In pixels of the canvas. */
export const nudgeElement = (id: string, dx: number, dy: number) =>
  commitScene(
    scene
      .get()
      .elements.map((element) =>
        element.id === id ? { ...element, x: element.x + dx, y: element.y + dy } : element,
      ),
  );

/** Back to what the game brings along. */
export function resetScene() {
  const { gameId, mode } = scene.get();
  window.desktop?.ipc.send('studio:reset-overlay-layout', { gameId, mode });
  clearSelection();
  scene.change({ isLoaded: false });
  void loadScene(gameId, mode);
}

/** Whatever takes the scene away in the middle of a drag or of a word, what was done so far is kept. */
function leaveScene() {
  // The field that is being typed into hands over its text once it is left.
  if (getSelection().settings !== null) (document.activeElement as HTMLElement | null)?.blur();
  keepScene();
}

async function loadScene(gameId: string, mode: CaptureMode) {
  if (gameId !== scene.get().gameId || mode !== scene.get().mode) {
    leaveScene();
    clearSelection();
    scene.change({ gameId, mode, isLoaded: false, elements: [] });
  }
  const own = ++loads;
  while (own === loads) {
    try {
      const reply = await window.desktop?.ipc.invoke('studio:get-overlays', { gameId, mode });
      const read = reply && (await readScene(gameId, mode, reply));
      if (own !== loads) return;
      if (read) {
        loaded = own;
        return take(read);
      }
    } catch (error) {
      console.error(`The scene of ${gameId} could not be loaded`, error);
    }
    await new Promise((done) => setTimeout(done, RETRY_MS));
  }
}

/** What the streamer is changing at the moment is put onto another version of the scene. What is on stream follows. */
function take({ canvas, elements: read }: Pick<Scene, 'canvas' | 'elements'>) {
  const { gameId, mode, elements, isLoaded } = scene.get();
  const next = isLoaded ? redoChanges(read, kept, elements) : read;
  kept = read;
  scene.change({ canvas, elements: next, isLoaded: true });
  const { element, settings } = getSelection();
  if ([element, settings].some((id) => id !== null && !findElement(id))) clearSelection();
  if (mode === 'window' && getSurfaces().window.isOn) {
    window.desktop?.ipc.send('studio:open-overlay', { gameId });
  }
  // The link may have got another size in the meantime.
  followLinkSize();
  sendLiveScene();
  saveScene();
}

function followLinkSize() {
  const { mode, canvas, elements, isLoaded } = scene.get();
  const { linkSize } = getSurfaces();
  if (mode !== 'link' || !isLoaded) return;
  if (canvas.width === linkSize.width && canvas.height === linkSize.height) return;
  scene.change({ canvas: linkSize, elements: rescaleScene(elements, canvas, linkSize) });
  sendLiveScene();
  saveScene();
}

function follow() {
  const turn = () => {
    const { sceneGame } = getStudioPlace();
    const { mode, isRead } = getSurfaces();
    // Any other scene would take the place of the one that viewers see.
    if (!isRead) return;
    const { gameId, mode: shown } = scene.get();
    if (sceneGame !== gameId || mode !== shown) void loadScene(sceneGame, mode);
  };
  let told = '';
  const followSurfaces = () => {
    turn();
    followLinkSize();
    const { mode, linkBackground, [mode]: surface } = getSurfaces();
    // A surface that has just opened begins empty.
    const next = `${mode} ${surface.isOn} ${linkBackground}`;
    if (next !== told && surface.isOn) sendLiveScene();
    told = next;
  };
  const stopHearing = window.desktop?.ipc.on('studio:copy-applied', (key, ids) => {
    const { gameId, mode } = scene.get();
    // A game without a scene of its own shows the one that belongs to no game.
    const shown = [gameId, 'custom'].map((id) => layoutKey({ gameId: id, mode }));
    if (key === 'overlay-layouts' && ids.some((id) => shown.includes(id))) void loadScene(gameId, mode);
  });
  const stops = [
    onStudioPlace(turn),
    onSurfaces(followSurfaces),
    onAccountAwaited(saveScene),
    followCanvasFrames(),
    () => stopHearing?.(),
  ];
  turn();
  window.addEventListener('beforeunload', leaveScene);
  return () => {
    window.removeEventListener('beforeunload', leaveScene);
    loaded = ++loads;
    for (const stop of stops) stop();
  };
}
