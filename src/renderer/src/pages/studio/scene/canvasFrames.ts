import { createFrameHost } from '../../../../../shared/scenes/frameHost.ts';
import { type HostMessage, isBridgeMessage } from '../../../../../shared/scenes/frameMessages.ts';
import { frameAddress } from '../../../../../shared/scenes/widgetAddress.ts';
import { createStore, useStore } from '../../../data/createStore.ts';

/** Marks the frames of Studio's canvas. */
export const CANVAS_FRAME = 'canvas-frame';

/** The addresses of the widgets that have begun to run: what hasn't may have no page at all. */
const running = createStore<ReadonlySet<string>>(new Set());
export const useIsRunning = (address: string) =>
  useStore(running, (addresses) => addresses.has(frameAddress(address)));

const frames = () => [...document.querySelectorAll<HTMLIFrameElement>(`iframe.${CANVAS_FRAME}`)];

/** Nothing that a widget does on the canvas leaves it: viewers would see it happen twice. */
const host = createFrameHost({
  emit() {},
  async invoke(method) {
    if (method !== 'bindings:get-images') return { ok: false, error: `unknown invoke: ${method}` };
    return { ok: true, result: await window.desktop?.ipc.invoke(method, '') };
  },
});
// The canvas is silent: the scene is heard on the stream.
host.forward('audio:sfxVolume', [0]);

const tell = (frame: HTMLIFrameElement, message: HostMessage) =>
  frame.contentWindow?.postMessage(message, '*');

export function tellCanvas(channel: string, args: unknown[]) {
  const message = host.forward(channel, args);
  for (const frame of frames()) tell(frame, message);
}

let isResting = false;

/** Widgets draw no more than can be seen: neither finer than they are shown, nor while Studio lies behind the game. */
function tellView(frame: HTMLIFrameElement) {
  const scale = frame.getBoundingClientRect().width / frame.offsetWidth;
  if (scale > 0) tell(frame, { __zl: 'canvas', scale, isResting });
}
export const tellViews = () => frames().forEach(tellView);

/** Connects the widgets of the canvas with the launcher. */
export function followCanvasFrames(): () => void {
  const hear = ({ source, data }: MessageEvent<unknown>) => {
    const frame = frames().find(({ contentWindow }) => contentWindow === source);
    if (!frame) return;
    if (!running.get().has(frame.src)) running.set(new Set([...running.get(), frame.src]));
    host.hear(data, (message) => tell(frame, message));
    if (isBridgeMessage(data) && data.__zl === 'ready') tellView(frame);
  };
  window.addEventListener('message', hear);
  const stops = [
    window.desktop?.ipc.on('studio:forward', (channel, ...args) => {
      if (channel !== 'audio:sfxVolume') tellCanvas(channel, args);
    }),
    window.desktop?.ipc.on('studio:behind', (isBehind) => {
      isResting = isBehind;
      tellViews();
    }),
  ];
  return () => {
    window.removeEventListener('message', hear);
    for (const stop of stops) stop?.();
  };
}
