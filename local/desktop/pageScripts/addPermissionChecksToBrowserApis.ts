import type { AnyFunction } from './shareFunctionsWithOtherScript.ts';

/** What a page asks or tells the app. The app decides instead of the browser. */
export type PermissionMessage =
  /** The page wants to use a permission now. `copied`: the text that it wants to copy. */
  | { kind: 'request'; permission: string; mediaTypes?: ('audio' | 'video')[]; copied?: string }
  /** The page only wants to know whether it has a permission. */
  | { kind: 'check'; permission: string }
  /** The page wants to use a USB, HID or serial device. */
  | { kind: 'device'; permission: string }
  /** The user has copied this text with the keyboard. */
  | { kind: 'copied'; text: string }
  /** The page has used the permission. The browser can deny it again. `ticket`: the id of the grant. */
  | { kind: 'done'; ticket: PermissionGrantId }
  /** The page wants to open a window. */
  | { kind: 'open'; url: string; name: string; features: string };

/**
 * The app's reply to a `PermissionMessage`:
 * - 0: the app refuses
 * - 1: the app agrees, and no permission of the browser is needed
 * - a higher number: the app agrees, and the browser grants the permission until the page sends this id back
 */
export type PermissionGrantId = number;

/**
 * Replaces the browser functions that need a permission, such as `getUserMedia`. The new functions ask the
 * app first:
 * - If the app agrees, the browser grants the permission for this one call. At all other times, the browser
 *   denies all permissions.
 * - If the app refuses, the new function fails without calling the browser, because at that moment the
 *   browser may have granted the same permission to another page.
 *
 * This function is sent to pages as source code, so it can't use anything from outside itself.
 */
export const addPermissionChecksToBrowserApis = (sendToMainProcess: AnyFunction): void => {
  const sendToApp = (message: PermissionMessage) => sendToMainProcess(message) as Promise<PermissionGrantId>;
  const ALLOWED_WITHOUT_GRANT: PermissionGrantId = 1;
  /**
   * Tells the app that the page has used the permission, so that the browser denies it again. The ids 0
   * (refused) and 1 (allowed without the browser) need no such message.
   */
  const endPermissionGrant = (grantId: PermissionGrantId) => {
    if (grantId > ALLOWED_WITHOUT_GRANT) void sendToApp({ kind: 'done', ticket: grantId });
  };
  type MethodOwner = Record<string, unknown> | undefined;
  const getPrototype = (name: string): MethodOwner =>
    (globalThis as unknown as Record<string, { prototype: MethodOwner } | undefined>)[name]?.prototype;

  const replaceMethod = (
    owner: MethodOwner,
    name: string,
    createReplacement: (original: AnyFunction) => AnyFunction,
  ) => {
    const original = owner?.[name];
    if (!owner || typeof original !== 'function') return;
    const replacement = createReplacement(original as AnyFunction);
    Object.defineProperty(replacement, 'name', { value: name });
    owner[name] = replacement;
  };

  /** Replaces a method by one that asks the app, calls the original, and then ends the grant. */
  const addPermissionCheck = (
    owner: MethodOwner,
    name: string,
    createRequest: (args: unknown[]) => PermissionMessage,
  ) =>
    replaceMethod(
      owner,
      name,
      (original) =>
        async function (this: unknown, ...args) {
          const grantId = await sendToApp(createRequest(args));
          if (!grantId) throw new DOMException('Permission denied', 'NotAllowedError');
          try {
            return await (Reflect.apply(original, this, args) as unknown);
          } finally {
            endPermissionGrant(grantId);
          }
        },
    );
  const createPermissionRequest = (permission: string) => (): PermissionMessage => ({
    kind: 'request',
    permission,
  });

  addPermissionCheck(getPrototype('MediaDevices'), 'getUserMedia', ([constraints]) => {
    const requested = constraints as MediaStreamConstraints | undefined;
    const mediaTypes = (['audio', 'video'] as const).filter((type) => requested?.[type]);
    return { kind: 'request', permission: 'media', mediaTypes };
  });
  addPermissionCheck(getPrototype('Clipboard'), 'readText', createPermissionRequest('clipboard-read'));
  addPermissionCheck(getPrototype('Clipboard'), 'read', createPermissionRequest('clipboard-read'));
  addPermissionCheck(getPrototype('Clipboard'), 'writeText', ([text]) => ({
    kind: 'request',
    permission: 'clipboard-sanitized-write',
    copied: String(text),
  }));
  addPermissionCheck(
    getPrototype('Clipboard'),
    'write',
    createPermissionRequest('clipboard-sanitized-write'),
  );
  addPermissionCheck(getPrototype('Navigator'), 'requestMIDIAccess', ([options]) => {
    const sysex = (options as { sysex?: boolean } | undefined)?.sysex;
    return { kind: 'request', permission: sysex ? 'midiSysex' : 'midi' };
  });
  addPermissionCheck(
    window as unknown as MethodOwner,
    'getScreenDetails',
    createPermissionRequest('window-management'),
  );

  // Copying with the keyboard needs no permission. Report the text all the same: the remote desktop page
  // copies it to the user's own clipboard.
  for (const type of ['copy', 'cut']) {
    addEventListener(type, () => void sendToApp({ kind: 'copied', text: String(getSelection()) }), true);
  }

  // The browser needs no permission for full screen and pointer lock, so only the app decides.
  for (const [name, permission] of [
    ['requestFullscreen', 'fullscreen'],
    ['requestPointerLock', 'pointerLock'],
  ] as const) {
    replaceMethod(
      getPrototype('Element'),
      name,
      (original) =>
        async function (this: unknown, ...args) {
          if (!(await sendToApp({ kind: 'request', permission })))
            throw new TypeError('Permissions check failed');
          return Reflect.apply(original, this, args);
        },
    );
  }

  // `watchPosition` must return an id at once, before the app has decided whether the page may know the
  // computer's position. So pages get ids of their own here, and this map has the browser's id for each.
  const browserWatchIds = new Map<number, number | null>();
  const getPositionIfAllowed = (
    original: AnyFunction,
    self: unknown,
    args: unknown[],
    onStart: (id: number) => void,
  ) => {
    const [onSuccess, onError, options] = args as [AnyFunction, AnyFunction | undefined, unknown];
    void sendToApp({ kind: 'request', permission: 'geolocation' }).then((grantId) => {
      if (!grantId) {
        onError?.({ code: 1, PERMISSION_DENIED: 1, message: 'User denied Geolocation' });
        return;
      }
      const endGrantThen = (callback: AnyFunction | undefined) => (value: unknown) => {
        endPermissionGrant(grantId);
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
        getPositionIfAllowed(original, this, args, () => {});
      },
  );
  replaceMethod(
    getPrototype('Geolocation'),
    'watchPosition',
    (original) =>
      function (this: Geolocation, ...args) {
        const watchId = browserWatchIds.size + 1;
        browserWatchIds.set(watchId, null);
        getPositionIfAllowed(original, this, args, (id) => browserWatchIds.set(watchId, id));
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

  const notifications = (globalThis as unknown as Record<string, MethodOwner>)['Notification'];
  if (notifications) {
    let permission: NotificationPermission = 'default';
    Object.defineProperty(notifications, 'permission', { get: () => permission });
    replaceMethod(notifications, 'requestPermission', () => async (callback) => {
      const grantId = await sendToApp({ kind: 'request', permission: 'notifications' });
      endPermissionGrant(grantId);
      permission = grantId ? 'granted' : 'denied';
      (callback as AnyFunction | undefined)?.(permission);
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
        const isGranted = await sendToApp({ kind: 'check', permission: permissionNames[name] ?? name });
        return Object.defineProperty(status, 'state', { value: isGranted ? 'granted' : 'denied' });
      },
  );

  for (const [interfaceName, method, permission] of [
    ['USB', 'requestDevice', 'usb'],
    ['HID', 'requestDevice', 'hid'],
    ['Serial', 'requestPort', 'serial'],
  ] as const) {
    replaceMethod(getPrototype(interfaceName), method, () => async () => {
      await sendToApp({ kind: 'device', permission });
      // There is no device to choose, so the request fails even if the app allows it.
      throw new DOMException('No device selected.', 'NotFoundError');
    });
  }

  const openWithoutApp = window.open.bind(window);
  window.open = (url = '', name = '', features = '') => {
    const opensInThisPage =
      ['_self', '_top', '_parent'].includes(name) || (name !== '' && name in window.frames);
    if (opensInThisPage) return openWithoutApp(url, name, features);
    void sendToApp({ kind: 'open', url: new URL(url, document.baseURI).href, name, features });
    return null;
  };
};
