import { expect, test } from 'vitest';
import type { CustomAction } from '../../shared/records/actions.ts';
import type { GiftBindings } from '../../shared/records/bindings.ts';
import { createActionBoardGiftUpdater } from './actionBoardGiftUpdater.ts';

const BOARD = 'file:///app/overlays/action_board.html';
const PICTURE = 'https://p16-webcast.tiktokcdn.com/img/5487.png';

function openBoards(bindings: GiftBindings, customs: Partial<CustomAction>[] = []) {
  const boards = createActionBoardGiftUpdater({
    gameSettings: {
      getBindings: () => bindings,
      getActions: () => ({ customs: customs as CustomAction[], overrides: {} }),
      onTriggersChanged: () => {},
      onSyncedFromAccount: () => {},
    },
    playgroundActions: { value: null, subscribe: () => () => {} },
  });
  const page = { page: null, isGone: () => false, reply() {} };
  boards.handlers['gifts:known'](page, [{ id: 5487, name: 'Finger Heart', coins: 5, imageUrl: PICTURE }]);
  return (query: string) =>
    Object.fromEntries(new URL(boards.getUrlWithCurrentGifts(`${BOARD}?${query}`)).searchParams) as Record<
      string,
      string
    >;
}

const CARD = 't1=Typed&s1=star&g1=rose.png&gi1=5655&gn1=Rose&gc1=1';
const HEART = { t1: 'Typed', s1: 'star', g1: PICTURE, gi1: '5487', gn1: 'Finger Heart', gc1: '5' };
const NONE = { t1: 'Typed', s1: 'star' };

test.each<[string, string, GiftBindings, Partial<CustomAction>[], object]>([
  ['another gift', 'ollies-stack:dmg1', { dmg1: 5487 }, [], HEART],
  ['likes', 'ollies-stack:dmg1', { dmg1: { type: 'likes', threshold: 100 } }, [], NONE],
  ['nothing', 'ollies-stack:dmg1', { dmg1: 999_999_999 }, [], NONE],
  ['another gift, of a custom action', 'ollies-stack:c1', {}, [{ id: 'c1', giftId: 5487 }], HEART],
  ['nothing, because it was deleted', 'ollies-stack:c1', {}, [], NONE],
])('a card shows that its action is fired by %s', (_, action, bindings, customs, expected) => {
  const { a1, ...shown } = openBoards(bindings, customs)(`${CARD}&a1=${action}`);
  expect([a1, shown]).toEqual([action, expected]);
});

test('a card keeps its gift if it has no action, or if the action’s gift is unknown', () => {
  const expectedCard = { ...NONE, g1: 'rose.png', gi1: '5655', gn1: 'Rose', gc1: '1' };
  const getCards = openBoards({ dmg1: 5487 });
  expect(getCards(CARD)).toEqual(expectedCard);
  expect(getCards(`${CARD}&a1=playground:pg.doc.x`)).toMatchObject(expectedCard);
});
