import type { EventChannel, MessagesFromMain } from '../../shared/channels.ts';
import type { WindowRegistry } from './windowRegistry.ts';

/** Sends an event to all widgets: to those on the stream, and to those on Studio's canvas. */
export function forwardToOverlays<C extends EventChannel>(
  windows: Pick<WindowRegistry, 'sendToOverlays' | 'sendToStudio'>,
  channel: C,
  ...args: MessagesFromMain[C]
): void {
  windows.sendToOverlays(channel, ...args);
  windows.sendToStudio('studio:forward', channel, args[0]);
}
