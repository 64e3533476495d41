import { expect, test } from 'vitest';
import { createStudioRoute } from './studioWindow.ts';

test.each([
  [{ gameId: 'cube-meld', page: 'sounds' }, '/studio?gameId=cube-meld&page=sounds'],
  [{ gameId: 'a&page=live', page: 'puddle', open: 'gifts' }, '/studio?gameId=a%26page%3Dlive&open=gifts'],
  [null, '/studio?gameId='],
])('the request %j opens the route %s', (request, route) => {
  expect(createStudioRoute(request, ({ gameId }) => gameId).route).toBe(route);
});

test('the route names the surfaces on which another game’s scene is shown', () => {
  const { route } = createStudioRoute({ gameId: 'cube-meld' }, ({ gameId, mode }) =>
    mode === 'link' ? 'custom' : gameId,
  );
  expect(route).toBe('/studio?gameId=cube-meld&link=custom');
});
