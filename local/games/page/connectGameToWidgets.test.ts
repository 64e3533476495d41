/*
 * Checks which messages a game sends to its widgets, and how it reacts to theirs, for a tower, a
 * duel and a bridge game. `openConnection` sets up a connection with a fake API and returns
 * functions to play actions and to deliver messages. Sent messages and automatic effects share one
 * list, so the tests also check their order.
 */
import { expect, test } from 'vitest';
import type { GameApi } from '../../../src/shared/pageBridge.ts';
import { connectGameToWidgets } from './connectGameToWidgets.ts';
import type { GameAction, GameConfig } from './gameConfig.ts';

function openConnection(gameId: string) {
  const sentMessages: unknown[] = [];
  const listeners = new Map<string, (payload: unknown) => void>();
  // No method has to be written out: a name that starts with `on` registers a listener, and a call
  // of any other is recorded.
  const api = new Proxy({} as GameApi, {
    get:
      (_api, name: string) =>
      (...[argument]: unknown[]) => {
        if (name.startsWith('on')) listeners.set(name, argument as (payload: unknown) => void);
        else sentMessages.push([name, argument]);
      },
  });
  const widgetsConnection = connectGameToWidgets({
    api,
    config: { id: gameId } as GameConfig,
    getGiftIdOfAction: () => 6968,
    playAutomaticEffect: (effect, amount) => sentMessages.push(['play', effect, amount]),
    withMessageLog: (_channel, handle) => handle,
  });
  // Each action counts as played once. The amount is left out if none is given, so that the
  // effect's default applies.
  const playAction = (id: string, effect: GameAction['effect'], amount?: number) =>
    widgetsConnection.reportPlayedAction?.(
      { id, label: '', effect, ...(amount !== undefined && { amount }) },
      1,
    );
  return {
    sentMessages,
    widgetsConnection,
    playAction,
    receive: (name: string, payload?: unknown) => listeners.get(name)?.(payload),
  };
}

test('a tower game reports once that its goal is reached or lost, and obeys the round timer', () => {
  const { sentMessages, widgetsConnection, receive } = openConnection('ollies-stack');
  // Messages are due only when the height crosses 30: upwards from 12 to 30, and downwards from 45
  // to 29.
  for (const height of [12, 30, 45, 29, 3]) widgetsConnection.reportTowerHeight?.(height);
  expect(sentMessages).toEqual([
    ['towerGoal', undefined],
    ['towerGoalLost', undefined],
  ]);
  receive('onTowerWin');
  receive('onTowerReset');
  expect(sentMessages.slice(2)).toEqual([
    ['play', 'winplus', undefined],
    ['play', 'reset', undefined],
  ]);
});

test('viewers can restore a destroyed tower once', () => {
  const { sentMessages, playAction, receive } = openConnection('kite-loop-versus');
  // The starting height of 12 and these 10 blocks give 22, the height that is lost and later
  // restored.
  playAction('heal_a', 'heal', 10);
  playAction('nuke_a', 'reset');
  receive('onDuelSave', { side: 0 });
  // Nothing is left to restore, so no `heal` is played, but the widget still gets its answer with
  // 0.
  receive('onDuelSave', { side: 0 });
  expect(sentMessages).toEqual([
    ['duelNuked', { side: 0, height: 22, teams: ['RED', 'BLUE'], gift: 6968 }],
    ['play', 'heal', 22],
    ['duelSaved', { side: 0, restored: 22 }],
    ['duelSaved', { side: 0, restored: 0 }],
  ]);
});

test('the team that finishes its bridge first wins the round', () => {
  const { sentMessages, playAction } = openConnection('span-scramble');
  // 29 is one short of the goal, so the other team's 30 planks win first.
  playAction('planks_a', 'build', 29);
  playAction('planks_b', 'build', 30);
  playAction('planks_a', 'build', 29);
  // `toMatchObject` overlooks the `teams` in the message but not a second message. This proves
  // that the win also cleared the first team's 29 planks.
  expect(sentMessages).toMatchObject([['bridgeWin', { side: 1 }]]);
});
