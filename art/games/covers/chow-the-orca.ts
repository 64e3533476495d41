import { fish } from '../../props/seaAnimals.ts';
import { underwater } from '../../places/places.ts';
import { bubble } from '../../props/outdoors.ts';
import { chance } from '../../studio/chance.ts';
import { type Face, face } from '../../studio/face.ts';
import { type Colour, gloss } from '../../studio/paint.ts';
import { ball, group, type Point, post, tube } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';

interface Hunter {
  colour: Colour;
  belly: Colour;
  mood: Face;
  /** How far the jaw hangs, 0 to 1. */
  bite: number;
  spots?: Colour;
}

/** A shark or an orca with its mouth open, its nose to +z, one unit in radius. */
const hunter = (
  { colour, belly, mood, bite, spots }: Hunter,
  where: { at: Point; turn: Point; size: number },
) => {
  const head = group([
    ball(colour, [1, 0.95, 1.25]),
    ...(spots
      ? [-1, 1].map((side) =>
          ball(spots, [0.26, 0.36, 0.3], { at: [side * 0.62, 0.42, 0.78], turn: [0, 0, side * -30] }),
        )
      : []),
  ]);
  const y = -0.28 - bite * 0.12;
  return group(
    [
      head,
      ball(belly, [0.86, 0.6, 1.08], { at: [0, -0.42, 0.02] }),
      ball('#8f1f3f', [0.62, 0.2 + bite * 0.34, 0.4], { at: [0, y, 0.98] }),
      ball('#ff7a8f', [0.34, 0.12 + bite * 0.08, 0.25], { at: [0, y - bite * 0.22, 1.2] }),
      ...[-2, -1, 0, 1, 2].flatMap((i) => [
        post('#ffffff', 0.12, 0.02, 0.24, {
          at: [i * 0.2, y + 0.2 + bite * 0.3 - Math.abs(i) * 0.07, 1.3 - Math.abs(i) * 0.07],
          turn: [180, 0, 0],
          round: 0.03,
        }),
        post('#ffffff', 0.1, 0.02, 0.18, {
          at: [i * 0.2, y - 0.2 - bite * 0.32 + Math.abs(i) * 0.07, 1.28 - Math.abs(i) * 0.07],
          round: 0.03,
        }),
      ]),
      face(head, { mouth: 'none', at: [0, 0.36], gap: 1.35, size: 0.92, cheeks: false, ...mood }),
      post(colour, 0.45, 0.05, 0.95, {
        at: [0, 0.78, -0.35],
        turn: [-26, 0, 0],
        size: [0.42, 1, 1],
        round: 0.08,
      }),
      ...[-1, 1].map((side) =>
        ball(colour, [0.78, 0.13, 0.36], {
          at: [side * 1.2, -0.34, -0.05],
          turn: [0, side * 28, side * -24],
        }),
      ),
      tube(
        colour,
        [
          [0, 0, -0.7],
          [0, 0.02, -1.5],
          [0, 0.14, -2.2],
        ],
        [0.72, 0.42, 0.18],
      ),
      ...[-1, 1].map((side) =>
        ball(colour, [0.14, 0.62, 0.3], { at: [0, 0.18 + side * 0.42, -2.5], turn: [side * -34, 0, 0] }),
      ),
    ],
    where,
  );
};
const nibbs = (mood: Face, where: { at: Point; turn: Point; size: number }) =>
  hunter({ colour: gloss('#ffd21f'), belly: '#fff6d8', mood, bite: 0.8 }, where);
const orca = (mood: Face, bite: number, where: { at: Point; turn: Point; size: number }) =>
  hunter({ colour: gloss('#28305c'), belly: '#ffffff', spots: '#ffffff', mood, bite }, where);
const bubbles = (seed: string, wide: number, high: number) => {
  const any = chance(seed);
  return Array.from({ length: 16 }, () =>
    bubble({ at: [any(-wide, wide), any(0, high), any(0, 3)], size: any(0.08, 0.28) }),
  );
};
const bay = () => {
  const place = underwater({ sky: ['#4fd0f5', '#1f7de0', '#0f47b8'], ground: '#a58ae0', seed: 4 });
  return {
    ...place,
    things: place.things.map((thing) => group([thing], { at: [0, -1.4, 0] })),
    haze: { ...place.haze, colour: '#1f6ad8', from: 14, to: 34, most: 0.7 },
  };
};

export const cover: Cover = {
  landscape: () => {
    const place = bay();
    return {
      ...place,
      view: WIDE,
      things: [
        ...place.things,
        orca({ eyes: 'white', look: [1, -0.4] }, 1, { at: [-2.9, 3.3, -3.4], turn: [2, 30, 0], size: 2.7 }),
        nibbs({ eyes: 'white', look: [1, 0] }, { at: [1.5, 1.6, 1.6], turn: [-2, 26, -8], size: 1.5 }),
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
    const place = bay();
    return {
      ...place,
      view: { from: [0, 3.2, 17], at: [0, 3.2, 0], lens: 30 },
      things: [
        ...place.things,
        orca({ eyes: 'white', look: [0, 1] }, 1, { at: [0, 0.1, -0.6], turn: [-46, 0, 0], size: 2.35 }),
        nibbs({ eyes: 'white', look: [0.3, 1] }, { at: [-0.1, 3.9, 0.8], turn: [-26, 26, -6], size: 1.24 }),
        fish('#ff7a4a', '#ffb52e', { mood: 'scared' }, { at: [1.6, 6.3, 1], turn: [0, 10, 50], size: 0.6 }),
        fish('#ff8ac4', '#ffd9ee', { mood: 'wow' }, { at: [0.2, 7, 0.4], turn: [0, 10, 66], size: 0.46 }),
        ...bubbles('p', 3.4, 7.6),
      ],
    };
  },
};
