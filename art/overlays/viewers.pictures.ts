import { type Figure, headOf } from '../figure/figure.ts';
import { felt, skin } from '../studio/paint.ts';
import type { Picture, Pictures } from '../studio/shot.ts';

/** Profile pictures of an audience, for films and photographs of widgets that show who gave. */
const VIEWERS: readonly (readonly [name: string, sky: readonly [string, string], look: Figure])[] = [
  [
    'mia',
    ['#ff8fc7', '#ffd0e6'],
    { colour: skin('#ffd3b0'), hair: 'buns', hairColour: '#7a3f2c', face: { mood: 'laugh' } },
  ],
  [
    'lou',
    ['#4fc3ff', '#c2ecff'],
    { colour: skin('#8d5a3c'), hair: 'curly', hairColour: '#2a1a1a', face: { mood: 'glad' } },
  ],
  [
    'fox',
    ['#5fd36b', '#d4f7c4'],
    { colour: felt('#ff8a33'), ears: 'fox', snout: 'cat', face: { mood: 'happy' } },
  ],
  [
    'kai',
    ['#ffd23f', '#fff0b3'],
    {
      colour: skin('#f4c08e'),
      hair: 'quiff',
      hairColour: '#3a2a5a',
      wears: 'glasses',
      wearsColour: '#2b2440',
      face: { mood: 'happy' },
    },
  ],
  [
    'cat',
    ['#a87bff', '#e0d0ff'],
    { colour: felt('#f2f2f8'), head: 'wide', ears: 'cat', snout: 'cat', face: { mood: 'happy' } },
  ],
  [
    'bear',
    ['#ff6b5a', '#ffc8b8'],
    { colour: felt('#b5764a'), ears: 'bear', snout: 'bear', face: { mood: 'glad' } },
  ],
  [
    'zoe',
    ['#2fd0b8', '#c0fff0'],
    { colour: skin('#c98a5f'), hair: 'bob', hairColour: '#e0457b', face: { mood: 'proud' } },
  ],
  [
    'frog',
    ['#ff9f3f', '#ffe0b0'],
    { colour: felt('#6fd04f'), head: 'wide', ears: 'frog', face: { mood: 'laugh', at: [0, 0.2] } },
  ],
  [
    'sam',
    ['#6f8cff', '#d0daff'],
    {
      colour: skin('#ffe0c4'),
      hair: 'short',
      hairColour: '#ffb52f',
      hat: 'cap',
      hatColour: '#ff4d5e',
      face: { mood: 'glad' },
    },
  ],
  [
    'bunny',
    ['#8fe0ff', '#ffffff'],
    { colour: felt('#ffc4d4'), ears: 'bunny', snout: 'cat', face: { mood: 'happy' } },
  ],
];

export const pictures: Pictures = Object.fromEntries(
  VIEWERS.map(([name, sky, look]): [string, Picture] => [
    name,
    {
      file: `tests/overlays/viewers/${name}.webp`,
      size: [128, 128],
      draw: () => ({
        things: [headOf(look)],
        sky,
        view: { from: [0, 0.3, 12], at: [0, 0.12, 0], lens: 13.5 },
      }),
    },
  ]),
);
