/*
 * Builds complete surroundings for a hero who stands at the origin, with the scenery mostly
 * behind, at negative z. Each function returns plain data: objects, sky colours, haze and, for
 * some places, a halo and lights. Two of them start from the meadow and add houses or mountains.
 * Variation comes from random generators seeded with the place's name and the seed. Their numbers
 * are used up in order, so an additional random call changes everything that is placed after it.
 */
import type { Group } from 'three';
import { withoutShadow } from '../studio/mergeScene.ts';
import { createRandom } from '../studio/random.ts';
import { darker, glow, lighter, matte, paint } from '../studio/paint.ts';
import type { Shot } from '../studio/shot.ts';
import { ball, box, group, type Point, post, ring, tube } from '../studio/solids.ts';
import { bush, cloud, hill, house, mountain, planet, rock, tower, tree, waves } from '../props/outdoors.ts';

/**
 * Everything in a scene except the hero. Spread it into the scene and add your own `things`: `{ ...place,
 * things: [...place.things, hero] }`.
 */
export interface Place {
  /**
   * The list holds groups only, which is why even a single ball or ring is wrapped in `group`
   * below.
   */
  things: Group[];
  sky: readonly string[];
  halo?: NonNullable<Shot['halo']>;
  /**
   * Unlike the halo and the light, this is required. A place without haze, such as the room, sets
   * `most` to 0.
   */
  haze: NonNullable<Shot['haze']>;
  light?: NonNullable<Shot['light']>;
}

export interface PlaceOptions {
  /** The colours of the sky from top to bottom. */
  sky?: readonly string[];
  /**
   * Not every place reads every option. `space` ignores this one, and `desert`, `sea` and
   * `underwater` ignore `accent`.
   */
  ground?: string;
  accent?: string;
  /**
   * Becomes part of a text, so 1 and '1' give the same place.
   */
  seed?: string | number;
}

/**
 * The box is 2 thick and its centre is at -1, so the surface is at height 0, where the other
 * functions put trees, houses and rocks. It reaches from z -30 to 14 and so continues in front of
 * the hero.
 */
const floor = (colour: string) =>
  group([box(matte(colour), 60, 2, 44, { at: [0, -1, -8], edgeRadius: 0.1 })]);
const clouds = (seed: string, colour: string, height: number) => {
  // A generator of its own, so the clouds don't use up numbers of the place that calls this.
  const random = createRandom(`clouds${seed}`);
  // The clouds are 5 apart, from -12.5 to 12.5, and move by at most 1.5 to either side. This keeps
  // them spread over the sky instead of gathering in one spot.
  return Array.from({ length: 6 }, (_, i) =>
    withoutShadow(
      cloud(`${seed}${i}`, colour, {
        at: [(i - 2.5) * 5 + random(-1.5, 1.5), height + random(-1.6, 2.2), random(-22, -16)],
        size: random(0.9, 1.7),
      }),
    ),
  );
};

/** Grass, hills, trees and clouds. */
export function meadow({
  sky = ['#3f8cff', '#8fd0ff', '#fff0d0'],
  ground = '#7ed36a',
  accent = '#4fc065',
  seed = 1,
}: PlaceOptions = {}): Place {
  const random = createRandom(`meadow${seed}`);
  // The haze has the lowest colour of the sky, so distant hills fade into the horizon. White is
  // the fallback for an empty sky. Further back the objects get larger: bushes from z -6, trees
  // from -10 and hills from -20. Every third tree is a pine.
  return {
    sky,
    haze: { colour: sky.at(-1) ?? '#ffffff', from: 18, to: 60, most: 0.6 },
    things: [
      floor(ground),
      ...[-1, 0, 1].map((i) =>
        hill(lighter(ground, 0.1 + 0.06 * i), 9, 3.4 + i, {
          at: [i * 12 + random(-2, 2), -0.8, -20 - random(0, 4)],
        }),
      ),
      ...Array.from({ length: 7 }, (_, i) =>
        tree(i % 3 ? 'round' : 'pine', accent, {
          at: [(i - 3) * 4.2 + random(-1, 1), 0, -10 - random(0, 5)],
          size: random(0.9, 1.4),
        }),
      ),
      ...Array.from({ length: 5 }, (_, i) =>
        bush(accent, { at: [(i - 2) * 5 + random(-1, 1), 0, -6 - random(0, 2)] }),
      ),
      ...clouds(`${seed}`, '#ffffff', 8),
    ],
  };
}

/** A street with high buildings on both sides and a skyline. */
export function city({
  sky = ['#5b5bd6', '#ff9ac2', '#ffd9a8'],
  ground = '#7c7fa3',
  accent = '#7d8bd6',
  seed = 1,
}: PlaceOptions = {}): Place {
  const random = createRandom(`city${seed}`);
  // The towers alternate between two rows, at z -14 and -19, so the back row fills the gaps of the
  // front one. Two more towers at the sides stand closer and are turned inwards to form the
  // street.
  return {
    sky,
    haze: { colour: sky.at(-1) ?? '#ffffff', from: 14, to: 48, most: 0.72 },
    things: [
      floor(ground),
      ...Array.from({ length: 14 }, (_, i) =>
        tower(`${seed}${i}`, random(4, 9), lighter(accent, random(0, 0.3)), {
          at: [(i - 6.5) * 2.7, 0, -14 - (i % 2) * 5],
        }),
      ),
      ...[-1, 1].map((side) =>
        tower(`${seed}${side}`, 6, darker(accent, 0.08), { at: [side * 9, 0, -6], turn: [0, side * -25, 0] }),
      ),
      ...clouds(`${seed}`, lighter(sky.at(-1) ?? '#ffffff', 0.5), 11),
    ],
  };
}

export function village({
  sky = ['#4aa8ff', '#bfe8ff', '#fff2d9'],
  ground = '#8fd672',
  accent = '#ff6f5a',
  seed = 1,
}: PlaceOptions = {}): Place {
  const random = createRandom(`village${seed}`);
  // The accent isn't passed on, because here it colours the houses. Trees and bushes keep the
  // green of the meadow. The houses stand at z -7.5, in front of the trees.
  const base = meadow({ sky, ground, seed });
  return {
    ...base,
    things: [
      ...base.things,
      ...Array.from({ length: 5 }, (_, i) =>
        house(random.pick(['#ffe2b8', '#fff4e2', '#ffd0c2']), i % 2 ? accent : lighter(accent, 0.2), {
          at: [(i - 2) * 4.6 + random(-0.6, 0.6), 0, -7.5],
          turn: [0, random(-18, 18), 0],
          size: 1.25,
        }),
      ),
    ],
  };
}

export function snow(colours: PlaceOptions = {}): Place {
  // The caller's options come last and win over the snow colours. An option that is explicitly
  // undefined wins as well, and then the meadow's own default applies, for example green ground.
  const base = meadow({
    sky: ['#4f7be8', '#a8d4ff', '#f4f0ff'],
    ground: '#eef4ff',
    accent: '#8fc7c2',
    ...colours,
  });
  // `i & 1` is 1 for both -1 and 1, so the outer mountains have size 2.4 and the middle one 2.
  // With `i % 2`, the left one would get -1 and shrink to 1.6.
  return {
    ...base,
    things: [
      ...base.things,
      ...[-1, 0, 1].map((i) => mountain('#9fb0e0', { at: [i * 9, -0.5, -18], size: 2 + (i & 1) * 0.4 })),
    ],
  };
}

export function desert({
  sky = ['#ff8f5a', '#ffc98a', '#fff0c8'],
  ground = '#f2c078',
  seed = 1,
}: PlaceOptions = {}): Place {
  const random = createRandom(`desert${seed}`);
  // The stem and both arms start from the foot at [0, 0, 0], so `at` is the point on the ground
  // and `size` scales the whole plant upwards from there.
  const cactus = (at: Point, size: number) =>
    group(
      [
        tube(
          '#4fae6a',
          [
            [0, 0, 0],
            [0, 1, 0],
            [0, 2, 0],
          ],
          0.3,
        ),
        tube(
          '#4fae6a',
          [
            [0, 0.8, 0],
            [0.7, 0.85, 0],
            [0.75, 1.5, 0],
          ],
          0.2,
        ),
        tube(
          '#4fae6a',
          [
            [0, 1.1, 0],
            [-0.65, 1.15, 0],
            [-0.7, 1.7, 0],
          ],
          0.19,
        ),
      ],
      { at, size },
    );
  // The outer hills are 3.5 high and the middle one 2.5, which keeps the view behind the hero low.
  return {
    sky,
    haze: { colour: sky.at(-1) ?? '#ffffff', from: 18, to: 60, most: 0.6 },
    things: [
      floor(ground),
      ...[-1, 0, 1].map((i) => hill(lighter(ground, 0.12), 10, 2.5 + (i & 1), { at: [i * 13, -0.8, -20] })),
      ...Array.from({ length: 5 }, (_, i) =>
        cactus([(i - 2) * 5 + random(-1, 1), 0, -8 - random(0, 4)], random(0.8, 1.3)),
      ),
      ...Array.from({ length: 4 }, (_, i) =>
        rock(`${seed}${i}`, darker(ground, 0.12), { at: [(i - 1.5) * 6, 0, -6] }),
      ),
    ],
  };
}

/** Open water with a coast in the distance. The surface is at height 0. */
export function sea({
  sky = ['#2f9bff', '#9fe3ff', '#fff3da'],
  ground = '#1fa8e0',
  seed = 1,
}: PlaceOptions = {}): Place {
  // The water takes the place of the floor. Only the clouds depend on the seed. The haze uses the
  // second colour of the sky, not the last as on land.
  return {
    sky,
    haze: { colour: sky[1] ?? '#ffffff', from: 16, to: 55, most: 0.6 },
    things: [
      waves(ground, 46, 34, { at: [0, 0, -12] }),
      ...[-1, 1].map((side) => hill('#f7dc9a', 5, 1.2, { at: [side * 14, -0.4, -22] })),
      ...clouds(`${seed}`, '#ffffff', 7),
    ],
  };
}

export function underwater({
  sky = ['#2bb8e8', '#1d7fd0', '#1a3f9c'],
  ground = '#e8c98a',
  seed = 1,
}: PlaceOptions = {}): Place {
  const random = createRandom(`reef${seed}`);
  // Four branches grow from one foot and spread evenly: their tips are at x -0.975, -0.325, 0.325
  // and 0.975. Every second one is 0.35 taller, so that the coral doesn't look like a comb.
  const coral = (colour: string, at: Point) =>
    group(
      [0, 1, 2, 3].map((i) =>
        tube(
          colour,
          [
            [0, 0, 0],
            [(i - 1.5) * 0.3, 0.7, 0],
            [(i - 1.5) * 0.65, 1.3 + (i % 2) * 0.35, 0],
          ],
          [0.19, 0.15],
        ),
      ),
      { at, size: random(0.9, 1.5) },
    );
  // The haze starts at 10 and goes up to 0.85, closer and denser than on land, so the reef soon
  // disappears in the blue.
  return {
    sky,
    halo: { at: [0.6, 1.05], colour: '#aef2ff', size: 0.9 },
    haze: { colour: sky[1] ?? '#1d7fd0', from: 10, to: 32, most: 0.85 },
    light: { sky: '#bfefff', ground: '#3f8fe0', rim: '#5fe0ff' },
    things: [
      floor(ground),
      ...Array.from({ length: 9 }, (_, i) =>
        coral(random.pick(['#ff6f8f', '#ff9a4d', '#b46fff', '#3fd6a8']), [
          (i - 4) * 2.8 + random(-1, 1),
          0,
          -5 - random(0, 6),
        ]),
      ),
      ...Array.from({ length: 4 }, (_, i) =>
        rock(`${seed}${i}`, '#5a7fb8', { at: [(i - 1.5) * 7, 0, -10], size: 2.2 }),
      ),
    ],
  };
}

export function cave({
  sky = ['#2a1f4d', '#4a2f6d', '#7a3f6d'],
  ground = '#6a5580',
  accent = '#ff9a3d',
  seed = 1,
}: PlaceOptions = {}): Place {
  const random = createRandom(`cave${seed}`);
  // A cone that narrows to 0.12. Without `up` it is turned upside down, so `at` is the thick end
  // in both cases: on the floor or at the ceiling.
  const spike = (at: Point, up: boolean) =>
    post(matte(lighter(ground, random(0, 0.12))), random(0.7, 1.3), 0.12, random(2, 4), {
      at,
      turn: [up ? 0 : 180, 0, 0],
      edgeRadius: 0.1,
      sides: 9,
    });
  // The floor spikes start at -0.1, slightly sunk, so no gap shows below them. Only the ceiling
  // spikes are exempt from shadows.
  return {
    sky,
    halo: { at: [0.5, 0.35], colour: accent, size: 0.5 },
    haze: { colour: sky.at(-1) ?? '#4a2f6d', from: 12, to: 38, most: 0.8 },
    light: { sky: '#c9a8ff', ground: accent, skyPower: 0.5, rim: accent },
    things: [
      floor(ground),
      group(
        Array.from({ length: 9 }, (_, i) =>
          spike([(i - 4) * 3 + random(-1, 1), -0.1, -9 - random(0, 6)], true),
        ),
      ),
      withoutShadow(
        group(
          Array.from({ length: 11 }, (_, i) =>
            spike([(i - 5) * 2.7 + random(-1, 1), 10.5, -8 - random(0, 6)], false),
          ),
        ),
      ),
    ],
  };
}

export function space({
  sky = ['#1b1147', '#3a1f7a', '#8a3f9c'],
  accent = '#ff8f5a',
  seed = 1,
}: PlaceOptions = {}): Place {
  const random = createRandom(`space${seed}`);
  // There is no floor, so the hero floats. The stars lie on one plane at z -24, behind the planet
  // and the moon, and share one group.
  return {
    sky,
    halo: { at: [0.7, 0.6], colour: '#ff6fb0', size: 0.55 },
    haze: { colour: sky[1] ?? '#3a1f7a', from: 40, to: 90, most: 0.5 },
    light: { rim: '#6fd0ff', sky: '#d8c8ff', ground: '#8a6fe0' },
    things: [
      withoutShadow(
        group(
          Array.from({ length: 70 }, () =>
            ball(glow(random.pick(['#ffffff', '#ffe9a8', '#bfe4ff']), 1), random(0.04, 0.12), {
              at: [random(-22, 22), random(-8, 18), -24],
            }),
          ),
        ),
      ),
      withoutShadow(planet(accent, '#ffe0a8', { at: [-9, 7, -18], size: 2.6, turn: [0, 0, 18] })),
      withoutShadow(group([ball(matte('#8fa8ff'), 1.1, { at: [10, 2, -17] })])),
    ],
  };
}

/** A room with a wall, a floor, a rug and a window. */
export function room({
  sky = ['#ffd9b8'],
  ground = '#d99a6a',
  accent = '#ff8f8f',
  seed = 1,
}: PlaceOptions = {}): Place {
  // The room has no visible sky, so the first sky colour paints the wall. Further colours don't
  // affect the wall.
  const wall = sky[0] ?? '#ffd9b8';
  const random = createRandom(`room${seed}`);
  // The front of the wall is at z -7, and the skirting board stands out from it by 0.3. The inner
  // disc of the rug is slightly thicker than the outer one, 0.17 against 0.14, or it would vanish
  // inside it.
  return {
    sky,
    haze: { colour: wall, from: 60, to: 90, most: 0 },
    things: [
      floor(ground),
      group([
        box(matte(wall), 40, 20, 1, { at: [0, 9, -7.5], edgeRadius: 0.1 }),
        box(matte(lighter(wall, 0.35)), 40, 0.6, 0.4, { at: [0, 0.3, -6.9], edgeRadius: 0.08 }),
        box(paint('#ffffff'), 4.4, 4, 0.3, { at: [random(-7, -5), 5.4, -6.9], edgeRadius: 0.1 }),
        box(glow('#bfe8ff', 0.35), 3.8, 3.4, 0.3, { at: [-6, 5.4, -6.8], edgeRadius: 0.1 }),
        post(matte(accent), 4.4, 4.4, 0.14, { at: [0, 0, -0.5], edgeRadius: 0.06 }),
        post(matte(lighter(accent, 0.4)), 3.5, 3.5, 0.17, { at: [0, 0, -0.5], edgeRadius: 0.06 }),
      ]),
    ],
  };
}

/** A show stage with curtains and spotlights. */
export function stage({
  sky = ['#3a1455', '#7a1f6a'],
  ground = '#e0a060',
  accent = '#e8304f',
  seed = 1,
}: PlaceOptions = {}): Place {
  // `side` mirrors the curtain. The folds are 0.75 to 0.8 apart with a radius of 0.5, so they
  // overlap and leave no gap, and the alternating shades keep them apart visually. The middle
  // stays open from about -5 to 5.
  const folds = (side: number) =>
    Array.from({ length: 6 }, (_, i) =>
      tube(
        i % 2 ? accent : darker(accent, 0.12),
        [
          [side * (5.4 + i * 0.75), 11, -4],
          [side * (5.6 + i * 0.75), 5, -4.2],
          [side * (5.2 + i * 0.8), 0, -4],
        ],
        0.5,
      ),
    );
  const random = createRandom(`stage${seed}`);
  // The valance hangs in front of the curtains and hides their upper ends. The ring lies flat at
  // height 0.02, just above the floor, to mark the hero's spot. The seed only changes the colours
  // of the bulbs along the front edge.
  return {
    sky,
    halo: { at: [0.5, 0.55], colour: '#ff8fd0', size: 0.6 },
    haze: { colour: sky[0] ?? '#3a1455', from: 40, to: 80, most: 0.3 },
    things: [
      floor(ground),
      group([
        ...folds(-1),
        ...folds(1),
        tube(
          darker(accent, 0.05),
          [
            [-11, 10.4, -3.5],
            [-5, 9.2, -3.4],
            [0, 10, -3.4],
            [5, 9.2, -3.4],
            [11, 10.4, -3.5],
          ],
          1,
        ),
      ]),
      group(
        Array.from({ length: 13 }, (_, i) =>
          ball(glow(random.pick(['#ffe27a', '#ffd0f0']), 1), 0.2, { at: [(i - 6) * 1.5, 0.05, 4.5] }),
        ),
      ),
      group([ring('#ffd34d', 3.4, 0.12, { at: [0, 0.02, -0.4], turn: [90, 0, 0] })]),
    ],
  };
}
