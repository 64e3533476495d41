import { expect, test } from 'vitest';
import { createStandings } from './standings.ts';

const describeStandings = (standings: ReturnType<typeof createStandings>) => {
  const { entries, hasNewLeader } = standings.readChanges();
  const rows = entries.map(
    ({ who, score, hasClimbed, gain }) =>
      `${who} ${score}${gain ? ` +${gain}` : ''}${hasClimbed ? ' up' : ''}`,
  );
  return [...rows, ...(hasNewLeader ? ['takeover'] : [])];
};

test('the standings contain what has changed since they were read last', () => {
  const standings = createStandings(2);
  standings.add('mia', 5);
  standings.add('lou', 5);
  // Of two equal scores, the one that was reached earlier ranks higher.
  expect(describeStandings(standings)).toEqual(['mia 5 +5', 'lou 5 +5']);
  standings.add('lou', 1);
  standings.add('lou', 2);
  expect(describeStandings(standings)).toEqual(['lou 8 +3 up', 'mia 5', 'takeover']);
  // Kim was not on the board before, so this doesn't count as climbing.
  standings.add('kim', 6);
  expect(describeStandings(standings)).toEqual(['lou 8', 'kim 6 +6']);
  standings.add('mia', 1);
  expect(describeStandings(standings)).toEqual(['lou 8', 'mia 6 +1']);
  standings.clear();
  standings.add('kim', 1);
  expect(describeStandings(standings)).toEqual(['kim 1 +1']);
});
