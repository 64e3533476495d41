import type { SceneCanvas, SceneItem, ScenePayload } from '../../shared/records/studio.ts';
import { createFrameHost, type FrameHostRoad } from '../../shared/scenes/frameHost.ts';
import { type HostMessage, isBridgeMessage } from '../../shared/scenes/frameMessages.ts';
import { createFrameTotals } from '../../shared/scenes/frameTotals.ts';
import { find } from '../kit/page/find.ts';
import { frameLoads } from './frameLoads.ts';
import { type Box, placeInWindow, scaleInto } from './scenePlace.ts';

interface Shown {
  wrap: HTMLElement;
  frame: HTMLIFrameElement;
  src: string;
}

export interface SceneHost {
  /** Takes an event for the widgets. */
  forward(channel: string, args: unknown[]): void;
  /** What is no scene leaves the last one. */
  showScene(scene: Partial<ScenePayload> | null | undefined): void;
}

/** Shows a scene in this page, in which `_link_host.document.html` stands. `road` leads to the launcher. */
export function openSceneHost(road: FrameHostRoad): SceneHost {
  const stage = find('#stage');
  const hint = find('#hint');
  const sounds = find<HTMLIFrameElement>('#sfx');
  /** Inside a game the canvas isn't letterboxed: each element keeps to its edge of the window. */
  const anchored = /[?&]fit=anchor(&|$)/.test(location.search);
  const base = location.pathname.replace(/\/overlay$/, '');

  let canvas: SceneCanvas = { width: 800, height: 600, background: 'transparent' };
  let items: readonly SceneItem[] = [];
  const shown = new Map<string, Shown>();
  const frames = createFrameHost(road);
  const loads = frameLoads();
  const totals = createFrameTotals((ms, step) => void setTimeout(step, ms));

  const room = () => ({ width: window.innerWidth, height: window.innerHeight });

  const place = (item: SceneItem): void => {
    const element = shown.get(item.id);
    if (!element) return;
    const box: Box = anchored
      ? placeInWindow(item, canvas, room())
      : { left: item.x, top: item.y, width: item.width, height: item.height };
    for (const side of ['left', 'top', 'width', 'height'] as const)
      element.wrap.style[side] = `${box[side]}px`;
    // Every widget draws at its own design size and is scaled into its box.
    const width = item.nativeWidth || item.width;
    const height = item.nativeHeight || item.height;
    element.frame.style.width = `${width}px`;
    element.frame.style.height = `${height}px`;
    element.frame.style.transform = `scale(${box.width / width}, ${box.height / height})`;
  };

  const fit = (): void => {
    if (anchored) {
      Object.assign(stage.style, { left: '0', top: '0', width: '100%', height: '100%', transform: 'none' });
      for (const item of items) place(item);
      return;
    }
    stage.style.width = `${canvas.width}px`;
    stage.style.height = `${canvas.height}px`;
    stage.style.transform = `translate(-50%, -50%) scale(${scaleInto(canvas, room())})`;
  };

  const show = (item: SceneItem): Shown => {
    const wrap = document.createElement('div');
    wrap.className = 'el';
    const frame = document.createElement('iframe');
    frame.setAttribute('scrolling', 'no');
    frame.setAttribute('allowtransparency', 'true');
    frame.allow = 'autoplay';
    frame.src = item.src;
    wrap.append(frame);
    stage.append(wrap);
    loads.watch(frame);
    return { wrap, frame, src: item.src };
  };

  const remove = (id: string): void => {
    shown.get(id)?.wrap.remove();
    shown.delete(id);
    totals.forget(id);
  };

  /** Puts the element's page there as the scene has it by now. */
  const open = (id: string): void => {
    const layer = items.findIndex((item) => item.id === id);
    const item = items[layer];
    if (!item) return;
    shown.get(id)?.wrap.remove();
    const element = show(item);
    element.wrap.style.zIndex = String(layer + 1);
    shown.set(id, element);
    place(item);
  };

  /** Keeps every frame whose address is unchanged: reloading it would fire alerts again. */
  const applyScene = (scene: Partial<ScenePayload> | null | undefined): void => {
    if (!scene) return;
    if (scene.canvas) {
      canvas = scene.canvas;
      document.body.style.background = canvas.background || 'transparent';
      fit();
    }
    items = Array.isArray(scene.items) ? scene.items : [];
    hint.classList.toggle('gone', items.length > 0 || anchored);
    const wanted = new Set(items.map((item) => item.id));
    for (const id of shown.keys()) if (!wanted.has(id)) remove(id);
    for (const [index, item] of items.entries()) {
      const element = shown.get(item.id);
      if (!element) {
        open(item.id);
        continue;
      }
      element.wrap.style.zIndex = String(index + 1);
      place(item);
      if (element.src !== item.src) totals.change(item.id, tellFrame(element), () => open(item.id));
    }
  };

  const tell = (target: Window | null, message: HostMessage): void => {
    try {
      target?.postMessage(message, '*');
    } catch {
      // A frame on its way out.
    }
  };
  const tellFrame =
    ({ frame }: Shown) =>
    (message: HostMessage): void =>
      tell(frame.contentWindow, message);

  const hearLoad = (frame: HTMLIFrameElement, data: unknown): void => {
    if (!isBridgeMessage(data)) return;
    if (data.__zl === 'ready') loads.arrived(frame);
    if (data.__zl === 'incomplete') loads.failed(frame);
  };

  window.addEventListener('message', ({ source, data }: MessageEvent<unknown>) => {
    if (!source) return;
    if (source === sounds.contentWindow) {
      hearLoad(sounds, data);
      frames.hear(data, (message) => tell(sounds.contentWindow, message));
      return;
    }
    for (const [id, element] of shown) {
      if (element.frame.contentWindow !== source) continue;
      hearLoad(element.frame, data);
      frames.hear(data, tellFrame(element));
      totals.hear(id, data, tellFrame(element));
      return;
    }
  });

  // The frame needs the token on its own address: a browser may refuse the cookie.
  sounds.src = `${base}/w/sound_engine.html${location.search}`;
  loads.watch(sounds);
  window.addEventListener('resize', fit);
  fit();
  return {
    forward(channel, args) {
      const message = frames.forward(channel, args);
      for (const [id, element] of shown) totals.forward(id, message, tellFrame(element));
      tell(sounds.contentWindow, message);
    },
    showScene: applyScene,
  };
}
