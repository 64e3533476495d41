import { expect, test } from 'vitest';
import { studioRoute } from './studioWindow.ts';

test.each([
  [{ gameId: 'cube-meld', page: 'sounds' }, '/studio?gameId=cube-meld&page=sounds'],
  [{ gameId: 'a&page=live', page: 'puddle', open: 'gifts' }, '/studio?gameId=a%26page%3Dlive&open=gifts'],
  [null, '/studio?gameId='],
])('%j leads to %s', (request, route) => {
  expect(studioRoute(request).route).toBe(route);
});
