import { EventEmitter } from 'node:events';
import { needReady } from '../desktop.ts';
import { protocol } from '../scheme/protocol.ts';
import type { WebContents } from './WebContents.ts';
import type { WebFrame } from './WebFrame.ts';

export interface PermissionDetails {
  requestingUrl: string;
  isMainFrame: boolean;
  securityOrigin?: string;
  mediaTypes?: ('audio' | 'video')[];
  mediaType?: 'audio' | 'video' | 'unknown';
}

type RequestHandler = (
  page: WebContents,
  permission: string,
  callback: (granted: boolean) => void,
  details: PermissionDetails,
) => void;
type CheckHandler = (
  page: WebContents | null,
  permission: string,
  origin: string,
  details: PermissionDetails,
) => boolean;
type DeviceHandler = (details: { deviceType: string; origin: string; device: object }) => boolean;

/** The one session of this process: its pages share storage, and ask here for permissions. */
class Session extends EventEmitter {
  readonly protocol = protocol;
  #request: RequestHandler | null = null;
  #check: CheckHandler | null = null;
  #device: DeviceHandler | null = null;

  setPermissionRequestHandler(handler: RequestHandler | null): void {
    this.#request = handler;
  }

  setPermissionCheckHandler(handler: CheckHandler | null): void {
    this.#check = handler;
  }

  setDevicePermissionHandler(handler: DeviceHandler | null): void {
    this.#device = handler;
  }

  isPersistent(): boolean {
    return true;
  }

  /** The browser can't be asked to: it writes everything down as it closes. */
  flushStorageData(): void {}

  request(
    page: WebContents,
    frame: WebFrame,
    permission: string,
    mediaTypes?: ('audio' | 'video')[],
  ): Promise<boolean> {
    const handler = this.#request;
    // An app without handlers grants everything.
    if (!handler) return Promise.resolve(true);
    const details = {
      ...this.#detailsOf(frame),
      ...(mediaTypes && { mediaTypes, securityOrigin: frame.origin }),
    };
    return new Promise((resolve) => handler(page, permission, resolve, details));
  }

  check(page: WebContents, frame: WebFrame, permission: string): boolean {
    const details = {
      ...this.#detailsOf(frame),
      ...(permission === 'media' && { mediaType: 'unknown' as const }),
    };
    return this.#check?.(page, permission, frame.origin, details) ?? true;
  }

  device(frame: WebFrame, deviceType: string): boolean {
    const device = { name: 'No device', deviceId: '0' };
    return this.#device?.({ deviceType, origin: frame.origin, device }) ?? false;
  }

  #detailsOf(frame: WebFrame): PermissionDetails {
    return { requestingUrl: frame.url, isMainFrame: frame.parent === null };
  }
}

export const defaultSession = new Session();

export const session = {
  get defaultSession(): Session {
    needReady('session.defaultSession');
    return defaultSession;
  },
};
