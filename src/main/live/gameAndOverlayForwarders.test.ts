import { beforeEach, expect, test } from 'vitest';
import type { GameAndWidgetMessages } from '../../shared/channels.ts';
import type { MessageSender } from '../ipc/handlers.ts';
import type { Launcher } from '../launcher.ts';
import { createGameAndOverlayForwarders } from './gameAndOverlayForwarders.ts';

const sender: MessageSender = { page: null, isGone: () => true, reply() {} };
const hostedLinkSender: MessageSender = { ...sender, isFromHostedLink: true };
let time = 0;
let runningGame = '';
let isShown = true;
let messages: unknown[][] = [];

const relays = createGameAndOverlayForwarders(
  {
    windows: {
      isAnySurfaceOpen: () => isShown,
      sendToOverlays: (...message: unknown[]) => messages.push(['overlays', ...message]),
      sendToStudio: (_forward: string, ...message: unknown[]) => messages.push(['studio', ...message]),
    },
    game: {
      get id() {
        return runningGame;
      },
      send: (...message: unknown[]) => messages.push(['game', ...message]),
    },
  } as unknown as Launcher,
  () => time,
);
/** Sends a message, and returns how many times it was passed on. */
const send = (channel: keyof GameAndWidgetMessages, payload?: unknown, from = sender) => {
  messages = [];
  relays[channel](from, payload);
  return messages.length / 3;
};

beforeEach(() => {
  time += 60_000;
  [runningGame, isShown] = ['ollies-stack-versus', true];
});

test('a message is passed unchanged to the game, the overlays and Studio', () => {
  send('meter:update', { value: 3 });
  expect(messages).toEqual(
    ['game', 'overlays', 'studio'].map((receiver) => [receiver, 'meter:update', { value: 3 }]),
  );
});

test('messages about towers and duels are passed on only while an overlay is shown', () => {
  isShown = false;
  const channels = ['tower:goal', 'tower:win', 'duel:nuked', 'duel:save', 'meter:update'] as const;
  expect(channels.map((channel) => send(channel, { side: 0 }))).toEqual([0, 0, 0, 0, 1]);
});

test('the same message from several copies of a widget is passed on once', () => {
  expect([send('tower:win'), send('tower:win'), send('tower:reset')]).toEqual([1, 0, 1]);
  expect([send('tower:goal'), send('tower:goal')]).toEqual([1, 1]);
  time += 1_500;
  expect(send('tower:win')).toBe(1);
});

test('a rescue is passed on only in a duel, and once for each side', () => {
  const sides = [0, 0, 1, 2, '0'].map((side) => send('duel:save', { side, height: 9 }));
  expect(sides).toEqual([1, 0, 1, 0, 0]);
  time += 1_500;
  send('duel:save', { side: 1, height: 9 });
  expect(messages[0]).toEqual(['game', 'duel:save', { side: 1 }]);
  time += 1_500;
  runningGame = 'cube-meld';
  expect(send('duel:save', { side: 1 })).toBe(0);
});

test('the round timer can’t report a win while the tower has fallen', () => {
  send('tower:goal');
  send('tower:goalLost');
  expect([send('tower:win'), send('tower:reset')]).toEqual([0, 0]);
  send('tower:goal');
  expect([send('tower:win'), send('tower:reset')]).toEqual([1, 1]);
  time += 1_500;
  send('tower:goalLost');
  runningGame = 'halo-stairs';
  expect(send('tower:win')).toBe(1);
});

test('a widget on the hosted link can end a round only after a win, and only if the tower stands', () => {
  const endRound = () => {
    time += 1_500;
    return [send('tower:win', {}, hostedLinkSender), send('tower:reset', {}, hostedLinkSender)];
  };
  runningGame = 'pixie-climb';
  expect(endRound()).toEqual([0, 0]);
  send('tower:goal');
  expect(send('tower:reset', {}, hostedLinkSender)).toBe(0);
  expect(endRound()).toEqual([1, 1]);
  expect(endRound()).toEqual([0, 0]);
  expect(send('tower:win')).toBe(1);
});
