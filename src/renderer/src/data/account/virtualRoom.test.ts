// @vitest-environment happy-dom
import { expect, test } from 'vitest';
import { readVirtualRoom, readRoomList } from './virtualRoom.ts';

const ROOM = { level: 'studio', layout: { desk: 'room:desk-basic' } };

test.for([
  [{ ok: false, room: ROOM }],
  [{ ok: true, room: { ...ROOM, level: 3 } }],
  [{ ok: true, room: { ...ROOM, layout: [] } }],
  [null],
])('%o is not a valid room', ([reply]) => expect(readVirtualRoom(reply)).toBeNull());

test('missing or invalid fields of a room get default values', () => {
  const room = {
    level: 'castle',
    layout: { desk: 7, cellar: 'room:rug-round', rug: 'room:rug-round' },
    likes: -2,
  };
  expect(readVirtualRoom({ ok: true, room })).toEqual({
    level: 'bedroom',
    layout: { rug: 'room:rug-round' },
    live: false,
    likes: 0,
    likedToday: false,
    mine: false,
    handle: '',
    streak: 0,
  });
  expect(readRoomList({ ok: true })).toBeNull();
  expect(readRoomList({ ok: true, rooms: [null, { level: 'studio' }, { handle: 'mia' }] })).toMatchObject([
    { handle: 'mia', level: 'bedroom' },
  ]);
});
