import { FEELINGS, type Morph } from '../../src/overlays/widgets/puddle_cam/personMoves.ts';

/**
 * The position of eyelids and brows in a feeling. Brows are moved upwards, in decimetres. The other values
 * are shares of the full movement.
 */
interface EyeLook {
  /** How far the upper eyelids are closed. */
  closedEyelid: number;
  /** How far the upper eyelids are opened beyond their usual position. */
  wideOpenEyelid: number;
  /** How far the lower eyelids rise. */
  raisedLowerEyelid: number;
  brows: readonly [inner: number, middle: number, outer: number];
  /** How much further the left brow is raised. */
  extraLeftBrow?: readonly [inner: number, middle: number, outer: number];
}

/**
 * How the eyes look while the presenter squints (the page's morph `squint`). The page adds a little of it to
 * every smile, and while the presenter speaks.
 */
const SQUINT: EyeLook = { closedEyelid: 0.1, wideOpenEyelid: 0, raisedLowerEyelid: 4, brows: [0, 0, 0] };
const LOOKS = {
  excited: { closedEyelid: 0.02, wideOpenEyelid: 0.28, raisedLowerEyelid: 1.2, brows: [0.062, 0.05, 0.03] },
  surprised: { closedEyelid: 0, wideOpenEyelid: 0.55, raisedLowerEyelid: -0.5, brows: [0.085, 0.07, 0.04] },
  laugh: { closedEyelid: 0, wideOpenEyelid: 0.1, raisedLowerEyelid: 2.6, brows: [0.026, 0.026, 0.014] },
  love: { closedEyelid: 0.08, wideOpenEyelid: 0, raisedLowerEyelid: 2, brows: [0.075, 0.04, -0.006] },
  sad: { closedEyelid: 0.1, wideOpenEyelid: 0, raisedLowerEyelid: -0.7, brows: [0.05, 0.014, -0.018] },
  cool: {
    closedEyelid: 0.16,
    wideOpenEyelid: 0,
    raisedLowerEyelid: 1,
    brows: [-0.016, -0.014, -0.004],
    extraLeftBrow: [0.036, 0.09, 0.074],
  },
  thinking: {
    closedEyelid: 0,
    wideOpenEyelid: 0.3,
    raisedLowerEyelid: 0.2,
    brows: [-0.01, -0.01, 0],
    extraLeftBrow: [0.02, 0.04, 0.03],
  },
} as const satisfies Partial<Record<keyof typeof FEELINGS, EyeLook>>;

const LOOK_PARTS = [
  'closedEyelid',
  'wideOpenEyelid',
  'raisedLowerEyelid',
  'innerBrow',
  'middleBrow',
  'outerBrow',
  'innerLeftBrow',
  'middleLeftBrow',
  'outerLeftBrow',
] as const;
type LookPart = (typeof LOOK_PARTS)[number];
const toValues = ({
  closedEyelid,
  wideOpenEyelid,
  raisedLowerEyelid,
  brows,
  extraLeftBrow = [0, 0, 0],
}: EyeLook) => [closedEyelid, wideOpenEyelid, raisedLowerEyelid, ...brows, ...extraLeftBrow];

/**
 * The morphs whose effect on eyelids and brows is computed here. The page mixes each feeling from these
 * morphs. `smile_L` stands for what a crooked smile adds on the left side.
 */
const SOLVED_MORPHS = [
  'browUp',
  'eyeWide',
  'upperLipUp',
  'browInnerUp',
  'frown',
  'browDown',
  'smile_L',
] as const;

/**
 * For each feeling, the page mixes several morphs. This function computes what each morph must do, so that
 * the mixtures look as `LOOKS` describes. This is a system of linear equations with one row for each feeling,
 * solved by elimination.
 */
function solveMorphs(): Record<(typeof SOLVED_MORPHS)[number], number[]> {
  const squint = toValues(SQUINT);
  const rows = Object.entries(LOOKS).map(([name, look]) => {
    const feeling = FEELINGS[name as keyof typeof LOOKS];
    const squinted = feeling.squint + 0.25 * feeling.smile;
    return [
      ...SOLVED_MORPHS.map((key): number => feeling[key]),
      ...toValues(look).map((value, k) => value - squinted * squint[k]),
    ];
  });
  SOLVED_MORPHS.forEach((_, k) => {
    const pivotRow = rows.slice(k).reduce((most, row) => (Math.abs(row[k]) > Math.abs(most[k]) ? row : most));
    rows.splice(rows.indexOf(pivotRow), 1);
    const solvedRow = pivotRow.map((value) => value / pivotRow[k]);
    rows.forEach((row, at) => (rows[at] = row.map((value, i) => value - row[k] * solvedRow[i])));
    rows.splice(k, 0, solvedRow);
  });
  return Object.fromEntries(
    SOLVED_MORPHS.map((key, k) => [key, rows[k].slice(SOLVED_MORPHS.length)]),
  ) as ReturnType<typeof solveMorphs>;
}
const solvedMorphs = solveMorphs();

const MORPH_LOOKS: Readonly<Partial<Record<Morph, readonly [number[], 1 | -1, ('L' | 'R')?]>>> = {
  squint_L: [toValues(SQUINT), 1, 'L'],
  squint_R: [toValues(SQUINT), 1, 'R'],
  eyeWide_L: [solvedMorphs.eyeWide, 1, 'L'],
  eyeWide_R: [solvedMorphs.eyeWide, 1, 'R'],
  // An ordinary smile uses both morphs equally, and their effects cancel each other out. So only a crooked
  // smile, which uses more of `smile_L`, changes eyelids and brows.
  smile_L: [solvedMorphs.smile_L, 1],
  smile_R: [solvedMorphs.smile_L, -1],
  browUp: [solvedMorphs.browUp, 1],
  browDown: [solvedMorphs.browDown, 1],
  browInnerUp: [solvedMorphs.browInnerUp, 1],
  frown: [solvedMorphs.frown, 1],
  upperLipUp: [solvedMorphs.upperLipUp, 1],
};

/** Returns what a morph does to eyelids and brows. */
export function getLookParts(morph: Morph): { part: LookPart; weight: number; side?: 'L' | 'R' }[] {
  const [values, sign, side] = MORPH_LOOKS[morph] ?? [[], 1];
  return values.map((value, k) => ({ part: LOOK_PARTS[k], weight: sign * value, side }));
}
