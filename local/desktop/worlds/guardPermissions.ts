import type { Callable } from './createWorldBridge.ts';

/** A request of a page to the app, which is made before the browser gets it. */
export type PageRequest =
  | { kind: 'request'; permission: string; mediaTypes?: ('audio' | 'video')[]; copied?: string }
  | { kind: 'check'; permission: string }
  | { kind: 'device'; permission: string }
  | { kind: 'copied'; text: string }
  /** The request for which the app has returned this id is over. */
  | { kind: 'done'; ticket: number }
  | { kind: 'open'; url: string; name: string; features: string };

/**
 * Replaces the browser functions that need a permission, such as `getUserMedia`. The new functions ask the
 * app first. The browser itself denies all permissions: if the app agrees, it grants the permission in the
 * browser until this request is over. If the app refuses, the new function fails without calling the browser,
 * because at that moment the browser may have granted the same permission to another page.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const guardPermissions = (sendToMain: Callable): void => {
  /**
   * Returns 0 if the app refuses, 1 if it agrees, or a higher number: the id of a grant that `endGrant` must
   * end.
   */
  const sendRequest = (request: PageRequest) => sendToMain(request) as Promise<number>;
  const endGrant = (grantId: number) => {
    if (grantId > 1) void sendRequest({ kind: 'done', ticket: grantId });
  };
  type Owner = Record<string, unknown> | undefined;
  const getPrototype = (name: string): Owner =>
    (globalThis as unknown as Record<string, { prototype: Owner } | undefined>)[name]?.prototype;

  const replaceMethod = (owner: Owner, name: string, createReplacement: (original: Callable) => Callable) => {
    const original = owner?.[name];
    if (!owner || typeof original !== 'function') return;
    const replacement = createReplacement(original as Callable);
    Object.defineProperty(replacement, 'name', { value: name });
    owner[name] = replacement;
  };

  /** Replaces a method by one that asks the app, calls the original, and then ends the grant. */
  const guardMethod = (owner: Owner, name: string, createRequest: (args: unknown[]) => PageRequest) =>
    replaceMethod(
      owner,
      name,
      (original) =>
        async function (this: unknown, ...args) {
          const grantId = await sendRequest(createRequest(args));
          if (!grantId) throw new DOMException('Permission denied', 'NotAllowedError');
          try {
            return await (Reflect.apply(original, this, args) as unknown);
          } finally {
            endGrant(grantId);
          }
        },
    );
  const createPermissionRequest = (permission: string) => (): PageRequest => ({
    kind: 'request',
    permission,
  });

  guardMethod(getPrototype('MediaDevices'), 'getUserMedia', ([constraints]) => {
    const requested = constraints as MediaStreamConstraints | undefined;
    const mediaTypes = (['audio', 'video'] as const).filter((type) => requested?.[type]);
    return { kind: 'request', permission: 'media', mediaTypes };
  });
  guardMethod(getPrototype('Clipboard'), 'readText', createPermissionRequest('clipboard-read'));
  guardMethod(getPrototype('Clipboard'), 'read', createPermissionRequest('clipboard-read'));
  guardMethod(getPrototype('Clipboard'), 'writeText', ([text]) => ({
    kind: 'request',
    permission: 'clipboard-sanitized-write',
    copied: String(text),
  }));
  guardMethod(getPrototype('Clipboard'), 'write', createPermissionRequest('clipboard-sanitized-write'));
  guardMethod(getPrototype('Navigator'), 'requestMIDIAccess', ([options]) => {
    const sysex = (options as { sysex?: boolean } | undefined)?.sysex;
    return { kind: 'request', permission: sysex ? 'midiSysex' : 'midi' };
  });
  guardMethod(window as unknown as Owner, 'getScreenDetails', createPermissionRequest('window-management'));

  // The user copies with the keyboard. This needs no permission, but the viewer page must get the text.
  for (const type of ['copy', 'cut']) {
    addEventListener(type, () => void sendRequest({ kind: 'copied', text: String(getSelection()) }), true);
  }

  // The browser has no permission for these two. Only the app decides.
  for (const [name, permission] of [
    ['requestFullscreen', 'fullscreen'],
    ['requestPointerLock', 'pointerLock'],
  ] as const) {
    replaceMethod(
      getPrototype('Element'),
      name,
      (original) =>
        async function (this: unknown, ...args) {
          if (!(await sendRequest({ kind: 'request', permission })))
            throw new TypeError('Permissions check failed');
          return Reflect.apply(original, this, args);
        },
    );
  }

  // Positions are returned through callbacks. `watchPosition` must return an id at once, before the app has
  // decided. So pages get ids of their own here, and this map has the browser's id for each.
  const browserWatchIds = new Map<number, number | null>();
  const locateIfAllowed = (
    original: Callable,
    self: unknown,
    args: unknown[],
    onStart: (id: number) => void,
  ) => {
    const [onSuccess, onError, options] = args as [Callable, Callable | undefined, unknown];
    void sendRequest({ kind: 'request', permission: 'geolocation' }).then((grantId) => {
      if (!grantId) {
        onError?.({ code: 1, PERMISSION_DENIED: 1, message: 'User denied Geolocation' });
        return;
      }
      const endGrantThen = (callback: Callable | undefined) => (value: unknown) => {
        endGrant(grantId);
        callback?.(value);
      };
      onStart(
        Reflect.apply(original, self, [endGrantThen(onSuccess), endGrantThen(onError), options]) as number,
      );
    });
  };
  replaceMethod(
    getPrototype('Geolocation'),
    'getCurrentPosition',
    (original) =>
      function (this: unknown, ...args) {
        locateIfAllowed(original, this, args, () => {});
      },
  );
  replaceMethod(
    getPrototype('Geolocation'),
    'watchPosition',
    (original) =>
      function (this: Geolocation, ...args) {
        const watchId = browserWatchIds.size + 1;
        browserWatchIds.set(watchId, null);
        locateIfAllowed(original, this, args, (id) => browserWatchIds.set(watchId, id));
        return watchId;
      },
  );
  replaceMethod(
    getPrototype('Geolocation'),
    'clearWatch',
    (original) =>
      function (this: unknown, watchId) {
        Reflect.apply(original, this, [browserWatchIds.get(watchId as number) ?? 0]);
      },
  );

  const notifications = (globalThis as unknown as Record<string, Owner>)['Notification'];
  if (notifications) {
    let permission: NotificationPermission = 'default';
    Object.defineProperty(notifications, 'permission', { get: () => permission });
    replaceMethod(notifications, 'requestPermission', () => async (callback) => {
      const grantId = await sendRequest({ kind: 'request', permission: 'notifications' });
      endGrant(grantId);
      permission = grantId ? 'granted' : 'denied';
      (callback as Callable | undefined)?.(permission);
      return permission;
    });
  }

  replaceMethod(
    getPrototype('Permissions'),
    'query',
    (original) =>
      async function (this: unknown, ...args) {
        const name = (args[0] as { name?: string } | undefined)?.name ?? '';
        const permissionNames: Record<string, string> = {
          microphone: 'media',
          camera: 'media',
          'clipboard-write': 'clipboard-sanitized-write',
        };
        const status = (await Reflect.apply(original, this, args)) as PermissionStatus;
        const isGranted = await sendRequest({ kind: 'check', permission: permissionNames[name] ?? name });
        return Object.defineProperty(status, 'state', { value: isGranted ? 'granted' : 'denied' });
      },
  );

  for (const [interfaceName, method, permission] of [
    ['USB', 'requestDevice', 'usb'],
    ['HID', 'requestDevice', 'hid'],
    ['Serial', 'requestPort', 'serial'],
  ] as const) {
    replaceMethod(getPrototype(interfaceName), method, () => async () => {
      await sendRequest({ kind: 'device', permission });
      // There is no device to choose, so the request fails even if the app allows it.
      throw new DOMException('No device selected.', 'NotFoundError');
    });
  }

  const openInBrowser = window.open.bind(window);
  window.open = (url = '', name = '', features = '') => {
    const opensInThisPage =
      ['_self', '_top', '_parent'].includes(name) || (name !== '' && name in window.frames);
    if (opensInThisPage) return openInBrowser(url, name, features);
    void sendRequest({ kind: 'open', url: new URL(url, document.baseURI).href, name, features });
    return null;
  };
};
