import { EventEmitter } from 'node:events';
import { needReady } from '../desktop.ts';
import { recorded } from './recorded.ts';

interface NotificationOptions {
  title?: string;
  body?: string;
  silent?: boolean;
  icon?: unknown;
}

/** A notice of the system, which shows nowhere here but is on record. */
export class Notification extends EventEmitter {
  title: string;
  body: string;
  silent: boolean;

  constructor({ title = '', body = '', silent = false }: NotificationOptions = {}) {
    super();
    needReady('Notification');
    this.title = title;
    this.body = body;
    this.silent = silent;
  }

  static isSupported(): boolean {
    return true;
  }

  show(): void {
    recorded.notify(this);
    this.emit('show', {});
  }

  close(): void {
    this.emit('close', {});
  }
}
