import { createWidgetFrameBridge } from '../../../../../shared/scenes/widgetFrameBridge.ts';
import { type HostMessage, isBridgeMessage } from '../../../../../shared/scenes/frameMessages.ts';
import { toZlgameUrl } from '../../../../../shared/scenes/widgetUrl.ts';
import { createStore, useStore } from '../../../data/createStore.ts';

/** The CSS class of the frames in which Studio's canvas shows the widgets. */
export const WIDGET_IFRAME_CLASS = 'canvas-frame';

/** The URLs of all pages that have sent a message. A page that never sends one may not exist. */
const runningWidgetUrls = createStore<ReadonlySet<string>>(new Set());
export const useIsWidgetRunning = (widgetUrl: string) =>
  useStore(runningWidgetUrls, (runningUrls) => runningUrls.has(toZlgameUrl(widgetUrl)));

const getWidgetIframes = () => [
  ...document.querySelectorAll<HTMLIFrameElement>(`iframe.${WIDGET_IFRAME_CLASS}`),
];

/**
 * Responds to messages from the widgets on the canvas. Messages to the launcher are dropped: the same widgets
 * also run on the stream, and the game would run each of their actions twice.
 */
const widgetFrameBridge = createWidgetFrameBridge({
  sendMessage() {},
  async callMethod(method) {
    if (method !== 'bindings:get-images') return { ok: false, error: `unknown invoke: ${method}` };
    return { ok: true, result: await window.desktop?.ipc.invoke(method, '') };
  },
});
// Mute the widgets on the canvas, because their sounds are already played on the stream.
// `createReplayableMessage` remembers this volume, and `widgetFrameBridge` sends it to each new widget.
widgetFrameBridge.createReplayableMessage('audio:sfxVolume', [0]);

const postToIframe = (iframe: HTMLIFrameElement, message: HostMessage) =>
  iframe.contentWindow?.postMessage(message, '*');

export function sendToWidgetIframes(channel: string, args: unknown[]) {
  const message = widgetFrameBridge.createReplayableMessage(channel, args);
  for (const iframe of getWidgetIframes()) postToIframe(iframe, message);
}

/** Whether another window covers Studio. The widgets on the canvas then pause their animations. */
let isStudioCovered = false;

/**
 * Tells a widget how large it appears on the screen, so that it doesn't draw more pixels than necessary, and
 * whether to pause its animations. A widget that has paused by itself resumes when it gets this message.
 */
function sendScaleAndVisibilityTo(iframe: HTMLIFrameElement) {
  const scale = iframe.getBoundingClientRect().width / iframe.offsetWidth;
  if (scale > 0) postToIframe(iframe, { __zl: 'canvas', scale, isResting: isStudioCovered });
}
export const sendScaleAndVisibility = () => getWidgetIframes().forEach(sendScaleAndVisibilityTo);

/** Passes messages between the launcher and the widgets on the canvas. Returns a function that stops this. */
export function connectWidgetIframes(): () => void {
  const handleMessage = ({ source, data }: MessageEvent<unknown>) => {
    const iframe = getWidgetIframes().find(({ contentWindow }) => contentWindow === source);
    if (!iframe) return;
    if (!runningWidgetUrls.get().has(iframe.src))
      runningWidgetUrls.set(new Set([...runningWidgetUrls.get(), iframe.src]));
    widgetFrameBridge.handleMessage(data, (message) => postToIframe(iframe, message));
    if (isBridgeMessage(data) && data.__zl === 'ready') sendScaleAndVisibilityTo(iframe);
  };
  window.addEventListener('message', handleMessage);
  const unsubscribers = [
    window.desktop?.ipc.on('studio:forward', (channel, ...args) => {
      if (channel !== 'audio:sfxVolume') sendToWidgetIframes(channel, args);
    }),
    window.desktop?.ipc.on('studio:behind', (isBehind) => {
      isStudioCovered = isBehind;
      sendScaleAndVisibility();
    }),
  ];
  return () => {
    window.removeEventListener('message', handleMessage);
    for (const unsubscribe of unsubscribers) unsubscribe?.();
  };
}
