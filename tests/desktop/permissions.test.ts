import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { findBrowser } from '../../scripts/browser.mjs';
import { type OpenedApp, openApp } from './openApp.ts';

let opened: OpenedApp;
let listed: Page;
let stranger: Page;

beforeAll(async () => {
  opened = await openApp({
    project: 'tests/desktop/fixture',
    args: ['--use-fake-device-for-media-stream'],
    // The headless shell has no microphone, not even a pretended one.
    env: { ZANDERLOOP_BROWSER: findBrowser({ display: true })! },
  });
  listed = await opened.app.firstWindow();
  await listed.waitForSelector('h1');
  const next = opened.app.waitForEvent('window');
  // Both pages come from the same files, so the browser alone could not tell them apart.
  await opened.app.evaluate(({ BrowserWindow, session }) => {
    const [first] = BrowserWindow.getAllWindows();
    const listedPage = first!.webContents.id;
    const permissions = session.defaultSession;
    const asked: string[] = [];
    Object.assign(globalThis, { asked });
    permissions.setPermissionRequestHandler((page, permission, answer, details) => {
      const types = 'mediaTypes' in details ? (details.mediaTypes ?? []) : [];
      asked.push([permission, ...types, details.isMainFrame ? 'main' : 'sub'].join(' '));
      const onlyAudio = types.length > 0 && types.every((type) => type === 'audio');
      answer(page.id === listedPage && details.isMainFrame && permission === 'media' && onlyAudio);
    });
    permissions.setPermissionCheckHandler(
      (page, permission) => page?.id === listedPage && permission === 'media',
    );
    permissions.setDevicePermissionHandler(({ deviceType }) => {
      asked.push(`device ${deviceType}`);
      return false;
    });
    const { openWindow } = globalThis as unknown as { openWindow(): Electron.BrowserWindow };
    return openWindow().loadURL(first!.webContents.getURL());
  });
  stranger = await next;
  await stranger.waitForSelector('h1');
});
afterAll(() => opened.close());

/** The kinds of tracks that a page gets, or the name of the refusal. */
const record = (page: Page, constraints: MediaStreamConstraints) =>
  page.evaluate(
    (wanted) =>
      navigator.mediaDevices.getUserMedia(wanted).then(
        (stream) => stream.getTracks().map((track) => track.kind),
        (error: Error) => error.name,
      ),
    constraints,
  );

test('the app gives the microphone to the page it chose, and to no other', async () => {
  expect(await record(listed, { audio: true })).toEqual(['audio']);
  expect(await record(stranger, { audio: true })).toBe('NotAllowedError');
  expect(await record(listed, { audio: true, video: true })).toBe('NotAllowedError');
  expect(await record(listed, { video: true })).toBe('NotAllowedError');
  // At the same moment, too.
  const both = [listed, stranger, listed, stranger].map((page) => record(page, { audio: true }));
  expect(await Promise.all(both)).toEqual([['audio'], 'NotAllowedError', ['audio'], 'NotAllowedError']);
});

test('a frame inside the chosen page is asked for by itself', async () => {
  const heard = await listed.evaluate(async () => {
    const frame = document.createElement('iframe');
    frame.allow = 'microphone';
    frame.src = location.href.replace('index', 'other');
    document.body.append(frame);
    await new Promise((resolve) => frame.addEventListener('load', resolve));
    const { mediaDevices } = frame.contentWindow!.navigator;
    return mediaDevices.getUserMedia({ audio: true }).catch((error: Error) => error.name);
  });
  expect(heard).toBe('NotAllowedError');
});

test('everything else is put to the app as well', async () => {
  const answers = await stranger.evaluate(async () => {
    const nameOf = (error: unknown) => (error as Error).name;
    const usb = (navigator as unknown as { usb?: { requestDevice(options: object): Promise<unknown> } }).usb;
    return {
      notifications: await Notification.requestPermission(),
      clipboard: await navigator.clipboard.readText().catch(nameOf),
      place: await new Promise((resolve) =>
        navigator.geolocation.getCurrentPosition(resolve, (error) => resolve(error.code)),
      ),
      microphone: (await navigator.permissions.query({ name: 'microphone' })).state,
      device: await usb?.requestDevice({ filters: [] }).catch(nameOf),
    };
  });
  expect(answers).toMatchObject({
    notifications: 'denied',
    clipboard: 'NotAllowedError',
    place: 1,
    microphone: 'denied',
  });
  expect(
    await listed.evaluate(async () => (await navigator.permissions.query({ name: 'microphone' })).state),
  ).toBe('granted');
  const asked = await opened.app.evaluate(() => (globalThis as unknown as { asked: string[] }).asked);
  expect(asked).toEqual(
    expect.arrayContaining([
      'media audio sub',
      'notifications main',
      'clipboard-read main',
      'geolocation main',
    ]),
  );
});
