/**
 * Shapes of the mouth: the vowels, closed lips (M), teeth on the lower lip (F), all other sounds (L), and a
 * resting mouth (_).
 */
export const MOUTH_SHAPES = ['A', 'E', 'I', 'O', 'U', 'M', 'F', 'L', '_'] as const;
export type MouthShape = (typeof MOUTH_SHAPES)[number];

/**
 * A shape of the mouth, and when it starts, in seconds since the start of the spoken line. The mouth keeps
 * this shape until the next one starts.
 */
export type TimedMouthShape = readonly [seconds: number, shape: string];

const VOWELS = /[AEIOU]/;
/**
 * The mouth also moves for scripts without Latin letters. Each of their characters always gets the same
 * shape.
 */
const SHAPES_FOR_OTHER_SCRIPTS = ['A', 'L', 'O', 'L', 'E', 'M', 'I', 'L', 'U'] as const;

function getMouthShape(letter: string): MouthShape {
  if (letter === ' ') return '_';
  if (VOWELS.test(letter)) return letter as MouthShape;
  if ('MBP'.includes(letter)) return 'M';
  if ('FV'.includes(letter)) return 'F';
  if (letter <= 'Z') return 'L';
  return SHAPES_FOR_OTHER_SCRIPTS[(letter.codePointAt(0) ?? 0) % SHAPES_FOR_OTHER_SCRIPTS.length] ?? 'L';
}

/**
 * Creates the shapes of the mouth from the text, for a line that comes without `marks`. `msPerLetter` is how
 * long each letter takes if `durMs` is missing.
 */
export function marksFromText(
  text: string,
  durMs: number | undefined,
  msPerLetter: number,
): TimedMouthShape[] {
  const letters = text
    .normalize('NFD')
    .toUpperCase()
    .match(/[A-Z ]|[^\P{L}\p{Script=Latin}]/gu) ?? ['L'];
  const seconds = durMs ? durMs / 1000 : (letters.length * msPerLetter) / 1000;
  return [
    ...letters.map((letter, index): TimedMouthShape => [
      (index / letters.length) * seconds,
      getMouthShape(letter),
    ]),
    [seconds, '_'],
  ];
}

export function getMouthShapeAt(mouthShapes: readonly TimedMouthShape[], seconds: number): MouthShape {
  let shape = '_';
  for (const [startsAt, nextShape] of mouthShapes) {
    if (startsAt > seconds) break;
    shape = nextShape;
  }
  return MOUTH_SHAPES.find((knownShape) => knownShape === shape) ?? '_';
}
