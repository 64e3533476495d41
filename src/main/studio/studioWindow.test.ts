import { expect, test } from 'vitest';
import { studioRoute } from './studioWindow.ts';

test.each([
  [{ gameId: 'cube-meld', page: 'sounds' }, '/studio?gameId=cube-meld&page=sounds'],
  [{ gameId: 'a&page=live', page: 'puddle', open: 'gifts' }, '/studio?gameId=a%26page%3Dlive&open=gifts'],
  [null, '/studio?gameId='],
])('%j leads to %s', (request, route) => {
  expect(studioRoute(request, ({ gameId }) => gameId).route).toBe(route);
});

test('a game’s address names the ways to the stream where another scene than its own belongs to it', () => {
  const { route } = studioRoute({ gameId: 'cube-meld' }, ({ gameId, mode }) =>
    mode === 'link' ? 'custom' : gameId,
  );
  expect(route).toBe('/studio?gameId=cube-meld&link=custom');
});
