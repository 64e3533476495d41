import { EventEmitter } from 'node:events';
import { throwIfAppIsStarting } from '../processState.ts';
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

type PermissionRequestHandler = (
  page: WebContents,
  permission: string,
  callback: (granted: boolean) => void,
  details: PermissionDetails,
) => void;
type PermissionCheckHandler = (
  page: WebContents | null,
  permission: string,
  origin: string,
  details: PermissionDetails,
) => boolean;
type DevicePermissionHandler = (details: { deviceType: string; origin: string; device: object }) => boolean;

/**
 * Electron's `Session`. There is only one in each process: all pages share their storage and the app's
 * permission handlers.
 */
class Session extends EventEmitter {
  readonly protocol = protocol;
  #requestHandler: PermissionRequestHandler | null = null;
  #checkHandler: PermissionCheckHandler | null = null;
  #deviceHandler: DevicePermissionHandler | null = null;

  setPermissionRequestHandler(handler: PermissionRequestHandler | null): void {
    this.#requestHandler = handler;
  }

  setPermissionCheckHandler(handler: PermissionCheckHandler | null): void {
    this.#checkHandler = handler;
  }

  setDevicePermissionHandler(handler: DevicePermissionHandler | null): void {
    this.#deviceHandler = handler;
  }

  isPersistent(): boolean {
    return true;
  }

  /** Does nothing: the browser saves all data when it closes, and has no command for it. */
  flushStorageData(): void {}

  requestPermission(
    page: WebContents,
    frame: WebFrame,
    permission: string,
    mediaTypes?: ('audio' | 'video')[],
  ): Promise<boolean> {
    const handler = this.#requestHandler;
    // Without a handler, Electron grants all permissions.
    if (!handler) return Promise.resolve(true);
    const details = {
      ...this.#createDetails(frame),
      ...(mediaTypes && { mediaTypes, securityOrigin: frame.origin }),
    };
    return new Promise((resolve) => handler(page, permission, resolve, details));
  }

  checkPermission(page: WebContents, frame: WebFrame, permission: string): boolean {
    const details = {
      ...this.#createDetails(frame),
      ...(permission === 'media' && { mediaType: 'unknown' as const }),
    };
    return this.#checkHandler?.(page, permission, frame.origin, details) ?? true;
  }

  checkDevice(frame: WebFrame, deviceType: string): boolean {
    const device = { name: 'No device', deviceId: '0' };
    return this.#deviceHandler?.({ deviceType, origin: frame.origin, device }) ?? false;
  }

  #createDetails(frame: WebFrame): PermissionDetails {
    return { requestingUrl: frame.url, isMainFrame: frame.parent === null };
  }
}

export const defaultSession = new Session();

export const session = {
  get defaultSession(): Session {
    throwIfAppIsStarting('session.defaultSession');
    return defaultSession;
  },
};
