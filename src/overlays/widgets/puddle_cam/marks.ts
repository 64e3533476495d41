/** Mouth shapes: the vowels, closed lips, a lip at the teeth, any other sound, and rest. */
export const SHAPES = ['A', 'E', 'I', 'O', 'U', 'M', 'F', 'L', '_'] as const;
export type Shape = (typeof SHAPES)[number];

/** A shape, and when it begins, in seconds. It holds until the next one. */
export type Mark = readonly [at: number, shape: string];

const VOWELS = /[AEIOU]/;
/** Writings without Latin letters: their mouths move too, alike for the same sign. */
const OTHERS = ['A', 'L', 'O', 'L', 'E', 'M', 'I', 'L', 'U'] as const;

function shapeOf(letter: string): Shape {
  if (letter === ' ') return '_';
  if (VOWELS.test(letter)) return letter as Shape;
  if ('MBP'.includes(letter)) return 'M';
  if ('FV'.includes(letter)) return 'F';
  if (letter <= 'Z') return 'L';
  return OTHERS[(letter.codePointAt(0) ?? 0) % OTHERS.length] ?? 'L';
}

/** For a line that comes without its mouth shapes. */
export function marksFromText(text: string, durMs: number | undefined, letterMs: number): Mark[] {
  const letters = text
    .normalize('NFD')
    .toUpperCase()
    .match(/[A-Z ]|[^\P{L}\p{Script=Latin}]/gu) ?? ['L'];
  const seconds = durMs ? durMs / 1000 : (letters.length * letterMs) / 1000;
  return [
    ...letters.map((letter, index): Mark => [(index / letters.length) * seconds, shapeOf(letter)]),
    [seconds, '_'],
  ];
}

export function shapeAt(marks: readonly Mark[], seconds: number): Shape {
  let shape = '_';
  for (const [at, next] of marks) {
    if (at > seconds) break;
    shape = next;
  }
  return SHAPES.find((known) => known === shape) ?? '_';
}
