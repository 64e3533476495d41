import { EventEmitter } from 'node:events';
import { throwIfAppIsStarting } from '../processState.ts';
import { recorded } from './recorded.ts';

interface NotificationOptions {
  title?: string;
  body?: string;
  silent?: boolean;
  icon?: unknown;
}

/**
 * Electron's `Notification`. Nothing appears on the desktop: `recorded` keeps the notification for tests and
 * for the remote desktop page.
 */
export class SimulatedNotification extends EventEmitter {
  title: string;
  body: string;
  silent: boolean;

  constructor({ title = '', body = '', silent = false }: NotificationOptions = {}) {
    super();
    throwIfAppIsStarting('Notification');
    this.title = title;
    this.body = body;
    this.silent = silent;
  }

  static isSupported(): boolean {
    return true;
  }

  show(): void {
    recorded.recordNotification(this);
    this.emit('show', {});
  }

  close(): void {
    this.emit('close', {});
  }
}
