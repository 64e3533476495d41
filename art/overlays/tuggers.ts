import type { Object3D } from 'three';
import { type FigureTraits, figure } from '../figure/figure.ts';
import type { Stance } from '../figure/poses.ts';
import { darker, felt, gloss, lighter } from '../studio/paint.ts';
import { group } from '../studio/solids.ts';

/**
 * The figures of two teams that pull on one rope. The page changes a figure's hue to the colour of its team.
 * So everything except white and black must have the same hue.
 */
const getTeamTraits = (colour: string): FigureTraits => ({
  colour: felt(colour),
  head: 'wide',
  headSize: 0.96,
  innerEarColour: lighter(colour, 0.45),
  snoutColour: lighter(colour, 0.55),
  body: 'barrel',
  bellyColour: lighter(colour, 0.5),
  gloveColour: gloss('#ffffff'),
  shoeColour: gloss(darker(colour, 0.42)),
});

const TRAITS_BY_TEAM = {
  red: { ...getTeamTraits('#ee1f1b'), ears: 'cat', snout: 'cat' },
  blue: { ...getTeamTraits('#0f72f2'), ears: 'bear', snout: 'bear' },
} as const satisfies Record<string, FigureTraits>;

export type TugTeam = keyof typeof TRAITS_BY_TEAM;

/** The posture of a figure that leans back and pulls. */
const PULLING_STANCE: Partial<Stance> = {
  leftHand: [-0.16, 0.62, 1.62],
  rightHand: [0.16, 0.66, 1.28],
  leftFoot: [-0.36, 0, 1.2],
  rightFoot: [0.36, 0, -0.1],
  bodyTurn: [-24, 0, 0],
};

/** Draws a pulling figure. The red one looks to the right, the blue one to the left. */
export const pullingFigure = (team: TugTeam): Object3D => {
  const side = team === 'red' ? 1 : -1;
  return group([
    figure(
      {
        ...TRAITS_BY_TEAM[team],
        pose: 'pull',
        stance: { ...PULLING_STANCE, headTurn: [18, side * -30, 0] },
        face: { mood: 'strain', size: 1.15, mouthDistance: 1.25, cheeks: false },
      },
      { turn: [0, side * 66, 0] },
    ),
  ]);
};

export const winningFigure = (team: TugTeam): Object3D =>
  figure(
    { ...TRAITS_BY_TEAM[team], pose: 'jump', face: { mood: 'laugh', size: 1.05, cheeks: false } },
    { turn: [0, team === 'red' ? 14 : -14, 0] },
  );
