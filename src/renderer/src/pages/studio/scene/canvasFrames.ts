import { createFrameHost } from '../../../../../shared/scenes/frameHost.ts';
import { type HostMessage, isBridgeMessage } from '../../../../../shared/scenes/frameMessages.ts';
import { getWidgetFrameUrl } from '../../../../../shared/scenes/widgetUrl.ts';
import { createStore, useStore } from '../../../data/createStore.ts';

/** The CSS class of the frames in which Studio's canvas shows the widgets. */
export const CANVAS_FRAME_CLASS = 'canvas-frame';

/** The URLs of all pages that have sent a message. A page that never sends one may not exist. */
const runningPageUrls = createStore<ReadonlySet<string>>(new Set());
export const useIsPageRunning = (url: string) =>
  useStore(runningPageUrls, (urls) => urls.has(getWidgetFrameUrl(url)));

const getCanvasFrames = () => [
  ...document.querySelectorAll<HTMLIFrameElement>(`iframe.${CANVAS_FRAME_CLASS}`),
];

/**
 * Responds to messages from the widgets on the canvas. Messages to the launcher are dropped: the same widgets
 * also run on the stream, and the game would run each of their actions twice.
 */
const frameHost = createFrameHost({
  emit() {},
  async invoke(method) {
    if (method !== 'bindings:get-images') return { ok: false, error: `unknown invoke: ${method}` };
    return { ok: true, result: await window.desktop?.ipc.invoke(method, '') };
  },
});
// Mute the widgets on the canvas, because their sounds are already played on the stream. `createEventMessage`
// remembers this volume, and `frameHost` sends it to each new widget.
frameHost.createEventMessage('audio:sfxVolume', [0]);

const postToFrame = (frame: HTMLIFrameElement, message: HostMessage) =>
  frame.contentWindow?.postMessage(message, '*');

export function sendToCanvasWidgets(channel: string, args: unknown[]) {
  const message = frameHost.createEventMessage(channel, args);
  for (const frame of getCanvasFrames()) postToFrame(frame, message);
}

/** Whether another window covers Studio. The widgets on the canvas then pause their animations. */
let isStudioCovered = false;

/**
 * Tells a widget how large it appears on the screen, so that it doesn't draw more pixels than necessary, and
 * whether to pause its animations. A widget that has paused by itself resumes when it gets this message.
 */
function sendRenderingHint(frame: HTMLIFrameElement) {
  const scale = frame.getBoundingClientRect().width / frame.offsetWidth;
  if (scale > 0) postToFrame(frame, { __zl: 'canvas', scale, isResting: isStudioCovered });
}
export const sendRenderingHints = () => getCanvasFrames().forEach(sendRenderingHint);

/** Passes messages between the launcher and the widgets on the canvas. Returns a function that stops this. */
export function connectCanvasFrames(): () => void {
  const handleMessage = ({ source, data }: MessageEvent<unknown>) => {
    const frame = getCanvasFrames().find(({ contentWindow }) => contentWindow === source);
    if (!frame) return;
    if (!runningPageUrls.get().has(frame.src))
      runningPageUrls.set(new Set([...runningPageUrls.get(), frame.src]));
    frameHost.handleMessage(data, (message) => postToFrame(frame, message));
    if (isBridgeMessage(data) && data.__zl === 'ready') sendRenderingHint(frame);
  };
  window.addEventListener('message', handleMessage);
  const unsubscribers = [
    window.desktop?.ipc.on('studio:forward', (channel, ...args) => {
      if (channel !== 'audio:sfxVolume') sendToCanvasWidgets(channel, args);
    }),
    window.desktop?.ipc.on('studio:behind', (isBehind) => {
      isStudioCovered = isBehind;
      sendRenderingHints();
    }),
  ];
  return () => {
    window.removeEventListener('message', handleMessage);
    for (const unsubscribe of unsubscribers) unsubscribe?.();
  };
}
