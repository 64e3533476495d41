import { felt, skin } from '../studio/paint.ts';
import type { FigureTraits } from './figure.ts';

/** The viewers who appear on profile pictures and in the games' pictures. */
export const audience = {
  mia: { colour: skin('#ffd3b0'), hair: 'buns', hairColour: '#7a3f2c', face: { mood: 'laugh' } },
  lou: { colour: skin('#8d5a3c'), hair: 'curly', hairColour: '#2a1a1a', face: { mood: 'glad' } },
  fox: { colour: felt('#ff8a33'), ears: 'fox', snout: 'cat', face: { mood: 'happy' } },
  kai: {
    colour: skin('#f4c08e'),
    hair: 'quiff',
    hairColour: '#3a2a5a',
    wears: 'glasses',
    wearsColour: '#2b2440',
    face: { mood: 'happy' },
  },
  cat: { colour: felt('#f2f2f8'), head: 'wide', ears: 'cat', snout: 'cat', face: { mood: 'happy' } },
  bear: { colour: felt('#b5764a'), ears: 'bear', snout: 'bear', face: { mood: 'glad' } },
  zoe: { colour: skin('#c98a5f'), hair: 'bob', hairColour: '#e0457b', face: { mood: 'proud' } },
  frog: {
    colour: felt('#6fd04f'),
    head: 'wide',
    ears: 'frog',
    face: { mood: 'laugh', eyesCentre: [0, 0.2] },
  },
  sam: {
    colour: skin('#ffe0c4'),
    hair: 'short',
    hairColour: '#ffb52f',
    hat: 'cap',
    hatColour: '#ff4d5e',
    face: { mood: 'glad' },
  },
  bunny: { colour: felt('#ffc4d4'), ears: 'bunny', snout: 'cat', face: { mood: 'happy' } },
} as const satisfies Record<string, FigureTraits>;
