/*
 * Checks which rules fire for gifts and likes, how leftovers add up, and which rules are offered
 * for rebinding, with one small game shared by both tests.
 */
import { expect, test } from 'vitest';
import { BINDING_OFF } from '../../../src/shared/bindingValue.ts';
import type { GiftEvent } from '../../../src/shared/records/live.ts';
import { emptyGame, type GameFile } from '../model/gameFile.ts';
import { createViewers, declaredActions } from './viewers.ts';

const game: GameFile = {
  ...emptyGame(),
  rules: [
    { id: 'rose', when: { type: 'gift', giftId: 5655 }, do: { type: 'reset' } },
    { id: 'likes', when: { type: 'likes', count: 100 }, do: { type: 'score', amount: -3 } },
    { id: 'fan', when: { type: 'likesUser', count: 10 }, do: { type: 'win' } },
    { id: 'coin', when: { type: 'touch', target: '#loot' }, do: { type: 'score', amount: 1 } },
  ],
};
/**
 * Without a nickname, the sender's name is what gets passed on as the viewer.
 */
const gift = (giftId: number) => ({ giftId, sender: 'kim' }) as GiftEvent;

test('viewers fire their rules, once each time, before and after the streamer has rebound them', () => {
  const fired: string[] = [];
  const viewers = createViewers((ruleId, viewer) => fired.push(`${ruleId} ${viewer}`));
  viewers.follow(game, 'mine');
  viewers.gift(gift(5655), 2);
  viewers.like(6, 'kim');
  viewers.like(6, 'lee');
  // The likes now total 6 + 6 + 90 = 102, one whole hundred. Kim alone has 6 + 90 = 96, nine whole
  // tens, while lee's 6 make none.
  viewers.like(90, 'kim');
  // `splice(0)` also empties the list, so the later check sees only what fires after the
  // rebinding.
  expect(fired.splice(0)).toEqual(['rose kim', 'rose kim', 'likes kim', ...Array(9).fill('fan kim')]);

  // From now on the launcher counts the likes; a gift takes the place of another.
  viewers.bind({ 'pg.mine.likes': BINDING_OFF, 'pg.mine.rose': 6064 });
  // `fan` isn't rebound and still fires for lee, which is why the check below leaves it out.
  viewers.like(300, 'lee');
  viewers.gift(gift(5655), 1);
  viewers.gift(gift(6064), 1);
  expect(fired.filter((each) => !each.startsWith('fan'))).toEqual(['rose kim']);
});

test('only what viewers do can be rebound', () => {
  expect(declaredActions('mine', game).actions.map(({ id, kind, trigger }) => [id, kind, trigger])).toEqual([
    ['pg.mine.rose', 'hurt', { type: 'gift', giftId: 5655 }],
    ['pg.mine.likes', 'hurt', { type: 'likes', count: 100 }],
    ['pg.mine.fan', 'help', { type: 'likesUser', count: 10 }],
  ]);
});
