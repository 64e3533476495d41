import type { EventChannel, MessagesFromMain } from '../../shared/channels.ts';
import type { WindowRegistry } from './windowRegistry.ts';

/** Sends an event to all widgets: to those on the stream, and to their previews on Studio's canvas. */
export function forwardToOverlays<C extends EventChannel>(
  {
    sendToOverlays,
    sendToStudio: sendToStudioPreview,
  }: Pick<WindowRegistry, 'sendToOverlays' | 'sendToStudio'>,
  channel: C,
  ...args: MessagesFromMain[C]
): void {
  sendToOverlays(channel, ...args);
  sendToStudioPreview('studio:forward', channel, args[0]);
}
