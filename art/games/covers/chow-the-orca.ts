/*
 * Builds two underwater scenes in which an orca, a shark and small fish follow one another. Both
 * layouts start from the same bay, keep its settings, and add the animals and a cloud of bubbles
 * to its objects. The chase runs from left to right in the wide layout and from bottom to top in
 * the tall one.
 */
import { underwater } from '../../places/places.ts';
import { nibbsTheShark, orca } from '../../props/orcaAndShark.ts';
import { bubble } from '../../props/outdoors.ts';
import { fish } from '../../props/seaAnimals.ts';
import { createRandom } from '../../studio/random.ts';
import { group } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';

/**
 * The width counts to each side of the middle, while the height starts at 0. Each bubble draws x,
 * y, z and size in that order, so an extra draw would change every bubble after it.
 */
export const bubbles = (seed: string, width: number, height: number) => {
  const random = createRandom(seed);
  return Array.from({ length: 16 }, () =>
    bubble({ at: [random(-width, width), random(0, height), random(0, 3)], size: random(0.08, 0.28) }),
  );
};
export const underwaterBay = () => {
  const place = underwater({ sky: ['#4fd0f5', '#1f7de0', '#0f47b8'], ground: '#a58ae0', seed: 4 });
  // Each object is wrapped in a group of its own to lower it by 1.4, which leaves its own placing
  // as it was. The haze is spread first, so fields not named here keep the values of the place.
  return {
    ...place,
    things: place.things.map((thing) => group([thing], { at: [0, -1.4, 0] })),
    haze: { ...place.haze, colour: '#1f6ad8', from: 14, to: 34, most: 0.7 },
  };
};

export const cover: Cover = {
  landscape: () => {
    const place = underwaterBay();
    // The things listed here replace those from the spread, so the bay's own objects must be
    // repeated or the surroundings would vanish.
    return {
      ...place,
      view: WIDE,
      things: [
        ...place.things,
        orca({ eyes: 'white', lookDirection: [1, -0.4] }, 1, {
          at: [-2.9, 3.3, -3.4],
          turn: [2, 30, 0],
          size: 2.7,
        }),
        nibbsTheShark(
          { eyes: 'white', lookDirection: [1, 0] },
          { at: [1.5, 1.6, 1.6], turn: [-2, 26, -8], size: 1.5 },
        ),
        fish('#ff7a4a', '#ffb52e', { mood: 'scared' }, { at: [3.9, 1.9, 1.6], turn: [0, 10, 4], size: 0.56 }),
        fish('#ff8ac4', '#ffd9ee', { mood: 'wow' }, { at: [5, 3, 0.8], turn: [0, 10, 12], size: 0.48 }),
        fish(
          '#5fe0b0',
          '#d8ffe8',
          { mood: 'scared' },
          { at: [5.1, 0.7, 1.4], turn: [0, 10, -12], size: 0.5 },
        ),
        ...bubbles('o', 6, 5.4),
      ],
    };
  },
  portrait: () => {
    const place = underwaterBay();
    // The animals climb from y 0.1 over 3.9 to 6.3 and 7, so the bubbles are spread higher and
    // narrower than in the wide layout.
    return {
      ...place,
      view: { from: [0, 3.2, 17], at: [0, 3.2, 0], lens: 30 },
      things: [
        ...place.things,
        orca({ eyes: 'white', lookDirection: [0, 1] }, 1, {
          at: [0, 0.1, -0.6],
          turn: [-46, 0, 0],
          size: 2.35,
        }),
        nibbsTheShark(
          { eyes: 'white', lookDirection: [0.3, 1] },
          { at: [-0.1, 3.9, 0.8], turn: [-26, 26, -6], size: 1.24 },
        ),
        fish('#ff7a4a', '#ffb52e', { mood: 'scared' }, { at: [1.6, 6.3, 1], turn: [0, 10, 50], size: 0.6 }),
        fish('#ff8ac4', '#ffd9ee', { mood: 'wow' }, { at: [0.2, 7, 0.4], turn: [0, 10, 66], size: 0.46 }),
        ...bubbles('p', 3.4, 7.6),
      ],
    };
  },
};
