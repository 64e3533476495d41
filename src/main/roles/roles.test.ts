import { EventEmitter } from 'node:events';
import type { Session, WebContents } from 'electron';
import { expect, test } from 'vitest';
import { isOldExecutable } from './oldExecutables.ts';
import {
  allowGameMicrophone,
  allowLocalServerRequests,
  installPermissionPolicy,
} from '../windows/permissions.ts';
import { getProfileName, readProcessRole } from './role.ts';

test.each([
  [{}, [], { mode: 'launcher' }],
  [{ ZANDERLOOP_GAME_MODE: 'true' }, ['--game-id=a'], { mode: 'launcher' }],
  [{}, ['--game-mode', '--game-id='], { mode: 'game-child', gameId: '', url: '', title: 'Zanderloop Game' }],
  [
    { ZANDERLOOP_GAME_MODE: '1', ZANDERLOOP_GAME_MODE_ID: 'a', ZANDERLOOP_GAME_TITLE: 'A' },
    ['--game-id=b'],
    { mode: 'game-child', gameId: 'a', url: '', title: 'A' },
  ],
  [
    { ZANDERLOOP_GAME_MODE: '1', ZANDERLOOP_OVERLAY_GAME_ID: '' },
    ['--overlay-mode', '--game-id=b', '--game-id=c'],
    { mode: 'overlay-child', gameId: 'b' },
  ],
])('the environment %j and the arguments %j result in the role %j', (environment, argv, role) => {
  expect(readProcessRole(environment, argv)).toEqual(role);
});

test.each([
  ['--game-mode', 'pixie-climb', 'game-child-pixie-climb'],
  ['--game-mode', '../pixie', 'game-child-unknown'],
  ['--overlay-mode', 'pixie-climb', 'overlay-child'],
  ['--overlay-mode', 'cube-meld', 'overlay-child'],
])('the browser profile for %s and the game %s is %s', (mode, gameId, folder) => {
  expect(getProfileName(readProcessRole({}, [mode, `--game-id=${gameId}`]) as never)).toBe(folder);
});

test('only pages of games with microphone support get the microphone, and no page gets the camera', () => {
  const policy: Record<string, (...args: never[]) => unknown> = {};
  installPermissionPolicy({
    setPermissionRequestHandler: (handler: never) => (policy.request = handler),
    setPermissionCheckHandler: (handler: never) => (policy.check = handler),
    setDevicePermissionHandler: (handler: never) => (policy.device = handler),
  } as unknown as Session);
  const page = (id: number) => Object.assign(new EventEmitter(), { id }) as unknown as WebContents;
  const requestPermission = (requestingPage: WebContents | null, permission: string, details: object) => {
    let isAllowed: unknown;
    policy.request?.(
      requestingPage as never,
      permission as never,
      ((isGranted: boolean) => (isAllowed = isGranted)) as never,
      details as never,
    );
    expect(policy.check?.(requestingPage as never, permission as never, '' as never, details as never)).toBe(
      isAllowed,
    );
    return isAllowed;
  };
  const gamePage = page(1);
  allowGameMicrophone(gamePage);

  expect(requestPermission(gamePage, 'media', { isMainFrame: true, mediaTypes: ['audio'] })).toBe(true);
  expect(requestPermission(gamePage, 'media', { isMainFrame: true, mediaType: 'audio' })).toBe(true);
  expect(requestPermission(gamePage, 'microphone', {})).toBe(true);
  expect(requestPermission(gamePage, 'media', { isMainFrame: true, mediaTypes: ['audio', 'video'] })).toBe(
    false,
  );
  expect(requestPermission(gamePage, 'media', { isMainFrame: true, mediaTypes: [] })).toBe(false);
  expect(requestPermission(gamePage, 'media', { isMainFrame: false, mediaTypes: ['audio'] })).toBe(false);
  expect(requestPermission(gamePage, 'geolocation', {})).toBe(false);
  expect(requestPermission(page(2), 'media', { isMainFrame: true, mediaTypes: ['audio'] })).toBe(false);
  expect(requestPermission(page(2), 'fullscreen', {})).toBe(true);
  expect(requestPermission(null, 'media', { mediaType: 'audio' })).toBe(false);
  expect(policy.device?.()).toBe(false);
  // A game's page must be allowed to send requests to this computer, because the in-game overlay comes from a
  // local server.
  allowLocalServerRequests(gamePage);
  expect(requestPermission(gamePage, 'loopback-network', {})).toBe(true);
  expect(requestPermission(page(2), 'loopback-network', {})).toBe(false);
  gamePage.emit('destroyed');
  expect(requestPermission(gamePage, 'media', { isMainFrame: true, mediaTypes: ['audio'] })).toBe(false);
  expect(requestPermission(gamePage, 'loopback-network', {})).toBe(false);
});

test.each([
  ['Pixie Climb.exe.old-1766600000000', true],
  ['Pixie Climb.exe.new-1766600000000', true],
  ['Pixie Climb.exe.old', false],
  ['Pixie Climb.exe', false],
  ['notes.txt.old-1', false],
  ['Pixie Climb.exe.old-1x', false],
])('%s is the rest of a replaced program: %s', (name, isOld) => {
  expect(isOldExecutable(name, '.exe')).toBe(isOld);
});
