/*
 * Draws a catalogue with one picture for each listed fruit, sample figure, prop function and
 * place. Props and places are read from the exports of their modules, so a new function appears
 * here without being registered, provided that it works without arguments. Props that need
 * arguments get them from a table that is looked up by export name. All results land in one object
 * and one folder, so names must differ across all four kinds.
 */
import type { Object3D } from 'three';
import * as beings from './figure/beings.ts';
import { figure, type FigureTraits } from './figure/figure.ts';
import * as places from './places/places.ts';
import * as food from './props/food.ts';
import * as outdoors from './props/outdoors.ts';
import * as shapes from './props/shapes.ts';
import * as things from './props/things.ts';
import * as tools from './props/tools.ts';
import * as treasures from './props/treasures.ts';
import type { Picture, Pictures } from './studio/shot.ts';

/**
 * An overview of all figures, places and props, for people who draw new pictures. It isn't committed. This
 * command draws it: `npm run art -- parts --draft --contact`.
 */
const FIGURES: readonly FigureTraits[] = [
  { hair: 'short', topColour: '#ff4d6d', legColour: '#3a4bd8', pose: 'wave', face: { mood: 'glad' } },
  {
    colour: '#ff9a3d',
    ears: 'cat',
    snout: 'cat',
    bellyColour: '#fff0d8',
    tail: 'cat',
    pose: 'jump',
    face: { mood: 'laugh' },
  },
  { colour: '#8fd14f', head: 'wide', ears: 'frog', bellyColour: '#e9f7c8', pose: 'sit' },
  { colour: '#b48cff', ears: 'bunny', pose: 'run', bellyColour: '#f2e8ff', face: { mood: 'scared' } },
  {
    head: 'box',
    colour: '#8bd3ff',
    ears: 'antenna',
    innerEarColour: '#ff4d6d',
    body: 'box',
    pose: 'cheer',
    face: { mood: 'wow' },
  },
  {
    hair: 'pigtails',
    hairColour: '#ffb52e',
    hat: 'crown',
    topColour: '#ff8ac5',
    dress: 'skirt',
    dressColour: '#ff8ac5',
    pose: 'proud',
    face: { mood: 'proud' },
  },
  {
    hair: 'beard',
    hairColour: '#c9632c',
    hat: 'viking',
    topColour: '#7a5a3a',
    body: 'barrel',
    dress: 'belt',
    pose: 'hold',
    face: { mood: 'angry' },
  },
  {
    colour: '#ffb3c7',
    ears: 'pig',
    snout: 'pig',
    snoutColour: '#ff8fa8',
    body: 'round',
    pose: 'shrug',
    face: { mood: 'sly' },
  },
  { colour: '#a9713f', ears: 'dog', snout: 'dog', dress: 'scarf', pose: 'point', face: { mood: 'love' } },
  {
    hair: 'curly',
    hairColour: '#2a1a2e',
    colour: '#9c5f3c',
    topColour: '#ffd34d',
    dress: 'overalls',
    dressColour: '#3a7bd8',
    pose: 'push',
    face: { mood: 'strain' },
  },
  {
    colour: '#e85d4a',
    ears: 'horns',
    tail: 'dragon',
    wings: 'bat',
    wingColour: '#ffb52e',
    bellyColour: '#ffe0a0',
    pose: 'fall',
    face: { mood: 'dizzy' },
  },
  {
    hair: 'spiky',
    hairColour: '#25c7d9',
    wears: 'goggles',
    topColour: '#6a5cff',
    pose: 'throw',
    legColour: '#2a2350',
    face: { mood: 'sad' },
  },
];

const figurePicture = (name: string, traits: FigureTraits): [string, Picture] => [
  name,
  {
    file: `.cache/art/parts/${name}.png`,
    size: [200, 220],
    // Figures get a larger picture than props and a slight turn, so that tails and wings at the
    // back can be seen as well.
    draw: () => ({
      things: [figure(traits, { turn: [0, -14, 0] })],
      fill: 0.94,
      view: { from: [0, 2.6, 14], at: [0, 1.6, 0] },
    }),
  },
];

const propPicture = (name: string, make: () => Object3D): [string, Picture] => [
  name,
  {
    file: `.cache/art/parts/${name}.png`,
    size: [160, 160],
    draw: () => ({ things: [make()], fill: 0.92, view: { from: [3, 3, 12], at: [0, 0.6, 0] } }),
  },
];

const placePicture = (name: string, make: () => places.Place, hero: FigureTraits): [string, Picture] => [
  name,
  {
    file: `.cache/art/parts/${name}.webp`,
    size: [480, 270],
    // The place is built anew for each drawing. `things` must come after the spread, or the
    // place's own list would replace the one with the hero. The hero gets no position and stands
    // at the origin, which the places keep free.
    draw: () => {
      const place = make();
      const view = { from: [0, 3, 13], at: [0, 2.6, 0], lens: 30 } as const;
      return { ...place, things: [...place.things, figure(hero)], view };
    },
  },
];

/**
 * The modules with functions that draw a prop. Functions that need parameters are listed in
 * `drawWithOptions`.
 */
const propModules = { ...treasures, ...shapes, ...outdoors, ...things, ...food, ...tools, ...beings };
/**
 * A key has to be spelled exactly like the export, because the lookup below goes by name. With a
 * wrong key, the function would be called without arguments and the entry here would have no
 * effect.
 */
const drawWithOptions: Record<string, () => Object3D> = {
  ropeThrough: () =>
    tools.ropeThrough([
      [-1, 0, 0],
      [0, 0.5, 0],
      [1, 0, 0],
    ]),
  waves: () => outdoors.waves('#2fb0ff', 5, 4),
  lava: () => outdoors.lava(5, 4),
  fence: () => outdoors.fence(3),
  hill: () => outdoors.hill('#7ed36a', 2, 1),
  tower: () => outdoors.tower(1),
  planet: () => outdoors.planet('#ff8f5a'),
  railTrack: () => outdoors.railTrack(4),
  ladder: () => things.ladder(3),
  // The second argument is a finished object, here the arrow that the sign shows.
  sign: () => things.sign('#ffd9a0', shapes.arrow()),
  brickWall: () => things.brickWall(4, 4),
  confetti: () => things.confetti(1, 40, [2, 2, 1]),
  chest: () => treasures.chest(1),
};

/**
 * `fruit` is also an export of the food module, so it gets one more picture, named `fruit`, from a
 * call without arguments. These entries add the other kinds by name.
 */
const FRUITS: readonly food.Fruit[] = [
  'orange',
  'banana',
  'cherry',
  'strawberry',
  'melon',
  'grapes',
  'pumpkin',
  'carrot',
  'tomato',
  'lemon',
  'pineapple',
];

/**
 * Figures are named by their index, so inserting one in the middle of `FIGURES` renames all that
 * follow. Places take the figures in turn and start again at the first when there are more places
 * than figures. They aren't filtered, so `places.ts` may export only functions that work without
 * arguments.
 */
export const pictures: Pictures = Object.fromEntries([
  ...FRUITS.map((kind) => propPicture(kind, () => food.fruit(kind))),
  ...FIGURES.map((traits, i) => figurePicture(`figure-${i}`, traits)),
  ...Object.entries(propModules).flatMap(([name, make]) => {
    // An empty list makes `flatMap` drop the export. `roundCorners` returns the points of an
    // outline and not an object that could be drawn.
    if (typeof make !== 'function' || name === 'roundCorners' || name === 'starOutline') return [];
    // The cast hides missing arguments from the type checker. A new prop with required parameters
    // therefore compiles without an entry in `drawWithOptions` and only shows its problem when it
    // is drawn.
    return [propPicture(name, drawWithOptions[name] ?? (make as () => Object3D))];
  }),
  ...Object.entries(places).map(([name, make], i) =>
    placePicture(name, make, FIGURES[i % FIGURES.length] ?? {}),
  ),
]);
