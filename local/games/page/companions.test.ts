/*
 * Tests the companions of a tower, a duel and a bridge game without a page or launcher. `open`
 * creates a companion whose API calls and played effects all end up in `said`, in the order in
 * which they happen. The tests feed it heights, actions and messages, then compare that list.
 */
import { expect, test } from 'vitest';
import type { GameApi } from '../../../src/shared/pageBridge.ts';
import { createCompanion } from './companions.ts';
import type { GameAction, GameFacts } from './gameFacts.ts';

function open(gameId: string) {
  const said: unknown[] = [];
  const listeners = new Map<string, (payload: unknown) => void>();
  // The proxy answers to any method name. Names with `on` store their listener for `hear`, and all
  // others are recorded with their first argument.
  const api = new Proxy({} as GameApi, {
    get:
      (_api, name: string) =>
      (...[word]: unknown[]) => {
        if (name.startsWith('on')) listeners.set(name, word as (payload: unknown) => void);
        else said.push([name, word]);
      },
  });
  const companion = createCompanion({
    api,
    facts: { id: gameId } as GameFacts,
    giftOf: () => 6968,
    play: (effect, amount) => said.push(['play', effect, amount]),
    noted: (_channel, handle) => handle,
  });
  const play = (id: string, effect: GameAction['effect'], amount?: number) =>
    companion.played?.({ id, label: '', effect, ...(amount !== undefined && { amount }) }, 1);
  return { said, companion, play, hear: (name: string, payload?: unknown) => listeners.get(name)?.(payload) };
}

test('a tower tells once that it has reached its goal, once that it lost it, and does what the round timer says', () => {
  const { said, companion, hear } = open('ollies-stack');
  // 30 reaches the goal and 29 loses it. 12, 45 and 3 don't change the state, so they report
  // nothing.
  for (const height of [12, 30, 45, 29, 3]) companion.height?.(height);
  expect(said).toEqual([
    ['towerGoal', undefined],
    ['towerGoalLost', undefined],
  ]);
  hear('onTowerWin');
  hear('onTowerReset');
  expect(said.slice(2)).toEqual([
    ['play', 'winplus', undefined],
    ['play', 'reset', undefined],
  ]);
});

test('a nuked tower can be rescued once', () => {
  const { said, play, hear } = open('kite-loop-versus');
  // The tower starts at 12, so 10 more make the 22 that the nuke takes. The first rescue uses this
  // up, which leaves 0 for the second.
  play('heal_a', 'heal', 10);
  play('nuke_a', 'reset');
  hear('onDuelSave', { side: 0 });
  hear('onDuelSave', { side: 0 });
  expect(said).toEqual([
    ['duelNuked', { side: 0, height: 22, teams: ['RED', 'BLUE'], gift: 6968 }],
    ['play', 'heal', 22],
    ['duelSaved', { side: 0, restored: 22 }],
    ['duelSaved', { side: 0, restored: 0 }],
  ]);
});

test('the team whose bridge is finished wins the round', () => {
  const { said, play } = open('span-scramble');
  play('planks_a', 'build', 29);
  play('planks_b', 'build', 30);
  // The win has set both teams back to 0. Otherwise this team would now have 58 planks and win
  // too.
  play('planks_a', 'build', 29);
  expect(said).toMatchObject([['bridgeWin', { side: 1 }]]);
});
