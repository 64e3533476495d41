import { createWidgetFrameBridge } from '../../../../../shared/scenes/widgetFrameBridge.ts';
import type { HostMessage } from '../../../../../shared/scenes/frameMessages.ts';

let previewFrame: HTMLIFrameElement | null = null;
let lastCohostState: unknown = null;

const postToPreview = (message: HostMessage) => previewFrame?.contentWindow?.postMessage(message, '*');

/**
 * Handles the messages from the preview's iframe. Only `host:done` is passed on to the launcher. It means
 * that the preview has spoken a text to its end.
 */
const frameBridge = createWidgetFrameBridge({
  sendMessage(channel, args) {
    if (channel === 'host:done') window.desktop?.ipc.send(channel, ...(args as [{ id: string }]));
  },
  async callMethod(method) {
    return { ok: false, error: `unknown invoke: ${method}` };
  },
});

export function sendToCohostPreview(event: string, payload: unknown) {
  if (event === 'host:state') lastCohostState = payload;
  postToPreview(frameBridge.createReplayableMessage(event, [payload]));
}

/**
 * Connects the preview's iframe. The preview is reloaded whenever the co-host's appearance changes, and then
 * lacks the co-host's state. So the latest state is sent after each message from the preview.
 */
export function connectCohostPreview(iframe: HTMLIFrameElement): () => void {
  previewFrame = iframe;
  const handleMessage = ({ source, data }: MessageEvent<unknown>) => {
    if (source !== iframe.contentWindow) return;
    frameBridge.handleMessage(data, postToPreview);
    if (lastCohostState !== null)
      postToPreview(frameBridge.createReplayableMessage('host:state', [lastCohostState]));
  };
  window.addEventListener('message', handleMessage);
  return () => {
    window.removeEventListener('message', handleMessage);
    if (previewFrame === iframe) previewFrame = null;
  };
}
