/*
 * Checks how viewer events lead to fired rules, and which rules are reported as actions. Both
 * tests use the same game, whose "coin" rule depends on a touch and not on viewers.
 */
import { expect, test } from 'vitest';
import { BINDING_OFF } from '../../../src/shared/bindingValues.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import { createEmptyGame, type GameFile } from '../model/gameFile.ts';
import { createViewerEventHandler, getActionsFiredByViewers } from './viewerEvents.ts';

const game: GameFile = {
  ...createEmptyGame(),
  rules: [
    { id: 'rose', when: { type: 'gift', giftId: 5655 }, do: { type: 'reset' } },
    { id: 'likes', when: { type: 'likes', count: 100 }, do: { type: 'score', amount: -3 } },
    { id: 'fan', when: { type: 'likesUser', count: 10 }, do: { type: 'win' } },
    { id: 'coin', when: { type: 'touch', target: '#loot' }, do: { type: 'score', amount: 1 } },
  ],
};
const createGift = (giftId: number) => ({ giftId, sender: 'kim' }) as GiftEvent;

test('gifts and likes fire the rules of a game, also after the streamer has changed the bindings', () => {
  // Collects each firing as the rule's id and the viewer, in order.
  const fired: string[] = [];
  const viewerEventHandler = createViewerEventHandler((ruleId, viewer) => fired.push(`${ruleId} ${viewer}`));
  viewerEventHandler.setGame(game, 'mine');
  viewerEventHandler.handleGift(createGift(5655), 2);
  viewerEventHandler.handleLikes(6, 'kim');
  viewerEventHandler.handleLikes(6, 'lee');
  viewerEventHandler.handleLikes(90, 'kim');
  // The shared likes add up to 6, 12 and 102, so "likes" fires once, for kim. Kim's own likes add
  // up to 96, which fires "fan" 9 times. `splice(0)` also empties the list for the second half.
  expect(fired.splice(0)).toEqual(['rose kim', 'rose kim', 'likes kim', ...Array(9).fill('fan kim')]);

  // In Studio, the streamer now lets the launcher count the likes (`BINDING_OFF`), so the game ignores them.
  // The streamer also replaces the Rose by another gift.
  viewerEventHandler.setBindings({ 'pg.mine.likes': BINDING_OFF, 'pg.mine.rose': 6064 });
  // Lee's own count still fires "fan", which the last check filters out.
  viewerEventHandler.handleLikes(300, 'lee');
  viewerEventHandler.handleGift(createGift(5655), 1);
  viewerEventHandler.handleGift(createGift(6064), 1);
  // Only the new gift fires the rule; the original one no longer does.
  expect(fired.filter((each) => !each.startsWith('fan'))).toEqual(['rose kim']);
});

test('the game only reports rules that viewers can fire', () => {
  expect(
    getActionsFiredByViewers('mine', game).actions.map(({ id, kind, trigger }) => [id, kind, trigger]),
  ).toEqual([
    ['pg.mine.rose', 'hurt', { type: 'gift', giftId: 5655 }],
    ['pg.mine.likes', 'hurt', { type: 'likes', count: 100 }],
    ['pg.mine.fan', 'help', { type: 'likesUser', count: 10 }],
  ]);
});
