import { createFrameHost } from '../../../../../shared/scenes/frameHost.ts';
import type { HostMessage } from '../../../../../shared/scenes/frameMessages.ts';

let frame: HTMLIFrameElement | null = null;
let lastState: unknown = null;

const post = (message: HostMessage) => frame?.contentWindow?.postMessage(message, '*');

/** The preview plays what the service sends for it, and says when it has done so. */
const host = createFrameHost({
  emit(channel, args) {
    if (channel === 'host:done') window.desktop?.ipc.send(channel, ...(args as [{ id: string }]));
  },
  async invoke(method) {
    return { ok: false, error: `unknown invoke: ${method}` };
  },
});

export function tellPreview(event: string, payload: unknown) {
  if (event === 'host:state') lastState = payload;
  post(host.forward(event, [payload]));
}

/** A preview that is opened anew, as every change of looks does, is told how things stand. */
export function connectPreview(opened: HTMLIFrameElement): () => void {
  frame = opened;
  const hear = ({ source, data }: MessageEvent<unknown>) => {
    if (source !== opened.contentWindow) return;
    host.hear(data, post);
    if (lastState !== null) post(host.forward('host:state', [lastState]));
  };
  window.addEventListener('message', hear);
  return () => {
    window.removeEventListener('message', hear);
    if (frame === opened) frame = null;
  };
}
