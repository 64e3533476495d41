import { FEELINGS, type Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';

/** What lids and brows do: brows in decimetres upwards, from the nose outwards, the rest in shares */
interface Look {
  /** Upper lids come down. */
  lid: number;
  /** They open further. */
  open: number;
  /** Lower lids rise to an arch. */
  under: number;
  brows: readonly [inner: number, middle: number, outer: number];
  /** What the left one does beyond that */
  left?: readonly [inner: number, middle: number, outer: number];
}

/** The page squints a little with every smile, and while words are spoken, too: it lets go of it only in a blink. */
const SQUINT: Look = { lid: 0.1, open: 0, under: 4, brows: [0, 0, 0] };
const LOOKS = {
  excited: { lid: 0.02, open: 0.28, under: 1.2, brows: [0.062, 0.05, 0.03] },
  surprised: { lid: 0, open: 0.55, under: -0.5, brows: [0.085, 0.07, 0.04] },
  laugh: { lid: 0, open: 0.1, under: 2.6, brows: [0.026, 0.026, 0.014] },
  love: { lid: 0.08, open: 0, under: 2, brows: [0.075, 0.04, -0.006] },
  sad: { lid: 0.1, open: 0, under: -0.7, brows: [0.05, 0.014, -0.018] },
  cool: { lid: 0.16, open: 0, under: 1, brows: [-0.016, -0.014, -0.004], left: [0.036, 0.09, 0.074] },
  thinking: { lid: 0, open: 0.3, under: 0.2, brows: [-0.01, -0.01, 0], left: [0.02, 0.04, 0.03] },
} as const satisfies Partial<Record<keyof typeof FEELINGS, Look>>;

const PARTS = ['lid', 'open', 'under', 'inner', 'middle', 'outer', 'innerL', 'middleL', 'outerL'] as const;
type LookPart = (typeof PARTS)[number];
const valuesOf = ({ lid, open, under, brows, left = [0, 0, 0] }: Look) => [
  lid,
  open,
  under,
  ...brows,
  ...left,
];

/** The page mixes each feeling from these; `smile_L` is what only the left corner has. */
const MIXED = ['browUp', 'eyeWide', 'upperLipUp', 'browInnerUp', 'frown', 'browDown', 'smile_L'] as const;

/** Moves that add up to the looks: one row for each feeling, solved for what its moves must be */
function solve(): Record<(typeof MIXED)[number], number[]> {
  const squint = valuesOf(SQUINT);
  const rows = Object.entries(LOOKS).map(([name, look]) => {
    const feeling = FEELINGS[name as keyof typeof LOOKS];
    const squinted = feeling.squint + 0.25 * feeling.smile;
    return [
      ...MIXED.map((key): number => feeling[key]),
      ...valuesOf(look).map((value, k) => value - squinted * squint[k]),
    ];
  });
  MIXED.forEach((_, k) => {
    const best = rows.slice(k).reduce((most, row) => (Math.abs(row[k]) > Math.abs(most[k]) ? row : most));
    rows.splice(rows.indexOf(best), 1);
    const own = best.map((value) => value / best[k]);
    rows.forEach((row, at) => (rows[at] = row.map((value, i) => value - row[k] * own[i])));
    rows.splice(k, 0, own);
  });
  return Object.fromEntries(MIXED.map((key, k) => [key, rows[k].slice(MIXED.length)])) as ReturnType<
    typeof solve
  >;
}
const solved = solve();

const SIDED: Readonly<Partial<Record<Morph, readonly [number[], 1 | -1, ('L' | 'R')?]>>> = {
  squint_L: [valuesOf(SQUINT), 1, 'L'],
  squint_R: [valuesOf(SQUINT), 1, 'R'],
  eyeWide_L: [solved.eyeWide, 1, 'L'],
  eyeWide_R: [solved.eyeWide, 1, 'R'],
  // Right takes back what left adds, so only a crooked smile has it.
  smile_L: [solved.smile_L, 1],
  smile_R: [solved.smile_L, -1],
  browUp: [solved.browUp, 1],
  browDown: [solved.browDown, 1],
  browInnerUp: [solved.browInnerUp, 1],
  frown: [solved.frown, 1],
  upperLipUp: [solved.upperLipUp, 1],
};

/** How much of each part a move has, on either side */
export function lookOf(morph: Morph): { part: LookPart; weight: number; side?: 'L' | 'R' }[] {
  const [values, sign, side] = SIDED[morph] ?? [[], 1];
  return values.map((value, k) => ({ part: PARTS[k], weight: sign * value, side }));
}
