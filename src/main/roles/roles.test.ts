import { EventEmitter } from 'node:events';
import type { Session, WebContents } from 'electron';
import { expect, test } from 'vitest';
import { isOldExecutable } from './oldExecutables.ts';
import { allowGameMicrophone, allowLoopback, installPermissionPolicy } from '../windows/permissions.ts';
import { profileName, readRole } from './role.ts';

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
])('%j with %j starts %j', (environment, argv, role) => {
  expect(readRole(environment, argv)).toEqual(role);
});

test.each([
  ['--game-mode', 'pixie-climb', 'game-child-pixie-climb'],
  ['--game-mode', '../pixie', 'game-child-unknown'],
  ['--overlay-mode', 'pixie-climb', 'overlay-child'],
  ['--overlay-mode', 'cube-meld', 'overlay-child'],
])('what pages of %s %s store lies in %s', (mode, gameId, folder) => {
  expect(profileName(readRole({}, [mode, `--game-id=${gameId}`]) as never)).toBe(folder);
});

test('only a game that listens hears the microphone, only in its own page, and nobody sees the camera', () => {
  const policy: Record<string, (...args: never[]) => unknown> = {};
  installPermissionPolicy({
    setPermissionRequestHandler: (handler: never) => (policy.request = handler),
    setPermissionCheckHandler: (handler: never) => (policy.check = handler),
    setDevicePermissionHandler: (handler: never) => (policy.device = handler),
  } as unknown as Session);
  const page = (id: number) => Object.assign(new EventEmitter(), { id }) as unknown as WebContents;
  const asks = (who: WebContents | null, permission: string, details: object) => {
    let answer: unknown;
    policy.request?.(
      who as never,
      permission as never,
      ((given: boolean) => (answer = given)) as never,
      details as never,
    );
    expect(policy.check?.(who as never, permission as never, '' as never, details as never)).toBe(answer);
    return answer;
  };
  const listening = page(1);
  allowGameMicrophone(listening);

  expect(asks(listening, 'media', { isMainFrame: true, mediaTypes: ['audio'] })).toBe(true);
  expect(asks(listening, 'media', { isMainFrame: true, mediaType: 'audio' })).toBe(true);
  expect(asks(listening, 'microphone', {})).toBe(true);
  expect(asks(listening, 'media', { isMainFrame: true, mediaTypes: ['audio', 'video'] })).toBe(false);
  expect(asks(listening, 'media', { isMainFrame: true, mediaTypes: [] })).toBe(false);
  expect(asks(listening, 'media', { isMainFrame: false, mediaTypes: ['audio'] })).toBe(false);
  expect(asks(listening, 'geolocation', {})).toBe(false);
  expect(asks(page(2), 'media', { isMainFrame: true, mediaTypes: ['audio'] })).toBe(false);
  expect(asks(page(2), 'fullscreen', {})).toBe(true);
  expect(asks(null, 'media', { mediaType: 'audio' })).toBe(false);
  expect(policy.device?.()).toBe(false);
  // The scene over a game comes from this computer.
  allowLoopback(listening);
  expect(asks(listening, 'loopback-network', {})).toBe(true);
  expect(asks(page(2), 'loopback-network', {})).toBe(false);
  listening.emit('destroyed');
  expect(asks(listening, 'media', { isMainFrame: true, mediaTypes: ['audio'] })).toBe(false);
  expect(asks(listening, 'loopback-network', {})).toBe(false);
});

test.each([
  ['Pixie Climb.exe.old-1766600000000', true],
  ['Pixie Climb.exe.new-1766600000000', true],
  ['Pixie Climb.exe.old', false],
  ['Pixie Climb.exe', false],
  ['notes.txt.old-1', false],
  ['Pixie Climb.exe.old-1x', false],
])('%s is left over from a game’s update: %s', (name, isOld) => {
  expect(isOldExecutable(name, '.exe')).toBe(isOld);
});
