import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { findBrowser } from '../../scripts/browser.mjs';
import { type OpenedApp, openApp } from './openApp.ts';

let openedApp: OpenedApp;
let allowedPage: Page;
let otherPage: Page;

beforeAll(async () => {
  openedApp = await openApp({
    projectFolder: 'tests/desktop/fixture',
    args: ['--use-fake-device-for-media-stream'],
    // The headless browser has no microphone, not even a simulated one.
    env: { ZANDERLOOP_BROWSER: findBrowser({ display: true })! },
  });
  allowedPage = await openedApp.app.firstWindow();
  await allowedPage.waitForSelector('h1');
  const windowOpened = openedApp.app.waitForEvent('window');
  // Both pages have the same origin, so the browser itself can't distinguish their permissions.
  await openedApp.app.evaluate(({ BrowserWindow, session }) => {
    const [firstWindow] = BrowserWindow.getAllWindows();
    const allowedPageId = firstWindow!.webContents.id;
    const permissions = session.defaultSession;
    const permissionRequests: string[] = [];
    Object.assign(globalThis, { permissionRequests });
    permissions.setPermissionRequestHandler((page, permission, callback, details) => {
      const types = 'mediaTypes' in details ? (details.mediaTypes ?? []) : [];
      permissionRequests.push([permission, ...types, details.isMainFrame ? 'main' : 'sub'].join(' '));
      const onlyAudio = types.length > 0 && types.every((type) => type === 'audio');
      callback(page.id === allowedPageId && details.isMainFrame && permission === 'media' && onlyAudio);
    });
    permissions.setPermissionCheckHandler(
      (page, permission) => page?.id === allowedPageId && permission === 'media',
    );
    permissions.setDevicePermissionHandler(({ deviceType }) => {
      permissionRequests.push(`device ${deviceType}`);
      return false;
    });
    const { openWindow } = globalThis as unknown as { openWindow(): Electron.BrowserWindow };
    return openWindow().loadURL(firstWindow!.webContents.getURL());
  });
  otherPage = await windowOpened;
  await otherPage.waitForSelector('h1');
});
afterAll(() => openedApp.close());

/** Returns the kinds of the recorded tracks, or the error's name. */
const recordMedia = (page: Page, constraints: MediaStreamConstraints) =>
  page.evaluate(
    (streamConstraints) =>
      navigator.mediaDevices.getUserMedia(streamConstraints).then(
        (stream) => stream.getTracks().map((track) => track.kind),
        (error: Error) => error.name,
      ),
    constraints,
  );

test('only the page that the app has chosen may use the microphone', async () => {
  expect(await recordMedia(allowedPage, { audio: true })).toEqual(['audio']);
  expect(await recordMedia(otherPage, { audio: true })).toBe('NotAllowedError');
  expect(await recordMedia(allowedPage, { audio: true, video: true })).toBe('NotAllowedError');
  expect(await recordMedia(allowedPage, { video: true })).toBe('NotAllowedError');
  // The permissions must also stay separate if both pages request the microphone at the same time.
  const simultaneousRequests = [allowedPage, otherPage, allowedPage, otherPage].map((page) =>
    recordMedia(page, { audio: true }),
  );
  expect(await Promise.all(simultaneousRequests)).toEqual([
    ['audio'],
    'NotAllowedError',
    ['audio'],
    'NotAllowedError',
  ]);
});

test('a frame inside a page that may use the microphone needs its own permission', async () => {
  const frameResult = await allowedPage.evaluate(async () => {
    const frame = document.createElement('iframe');
    frame.allow = 'microphone';
    frame.src = location.href.replace('index', 'other');
    document.body.append(frame);
    await new Promise((resolve) => frame.addEventListener('load', resolve));
    const { mediaDevices } = frame.contentWindow!.navigator;
    return mediaDevices.getUserMedia({ audio: true }).catch((error: Error) => error.name);
  });
  expect(frameResult).toBe('NotAllowedError');
});

test('the app also decides about all other permissions', async () => {
  const permissionStates = await otherPage.evaluate(async () => {
    const getErrorName = (error: unknown) => (error as Error).name;
    const usb = (navigator as unknown as { usb?: { requestDevice(options: object): Promise<unknown> } }).usb;
    return {
      notifications: await Notification.requestPermission(),
      clipboard: await navigator.clipboard.readText().catch(getErrorName),
      place: await new Promise((resolve) =>
        navigator.geolocation.getCurrentPosition(resolve, (error) => resolve(error.code)),
      ),
      microphone: (await navigator.permissions.query({ name: 'microphone' })).state,
      device: await usb?.requestDevice({ filters: [] }).catch(getErrorName),
    };
  });
  expect(permissionStates).toMatchObject({
    notifications: 'denied',
    clipboard: 'NotAllowedError',
    place: 1,
    microphone: 'denied',
  });
  expect(
    await allowedPage.evaluate(async () => (await navigator.permissions.query({ name: 'microphone' })).state),
  ).toBe('granted');
  const permissionRequests = await openedApp.app.evaluate(
    () => (globalThis as unknown as { permissionRequests: string[] }).permissionRequests,
  );
  expect(permissionRequests).toEqual(
    expect.arrayContaining([
      'media audio sub',
      'notifications main',
      'clipboard-read main',
      'geolocation main',
    ]),
  );
});
