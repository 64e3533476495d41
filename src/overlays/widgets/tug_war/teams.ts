import { tugWar } from '../../../shared/widgets/tugWar.ts';
import { type readSettings, t } from '../../kit/kit.ts';
import { type Facing, getFigure } from './figures.ts';
import type { TeamLook } from './puller.ts';
import { tintFor } from './tint.ts';

export type Side = 0 | 1;

export interface Team {
  name: string;
  /** The id of the gift that pulls for this team; 0 for none. */
  gift: number;
  action: string;
  look: TeamLook;
}

const hexOr = (color: string, fallback: string): string =>
  /^#([\da-f]{3}|[\da-f]{6})$/i.test(color.trim()) ? color.trim() : fallback;

const createLook = (color: string, facing: Facing): TeamLook => {
  const { figure, isMirrored, filter } = tintFor(color, facing);
  const pictures = { pull: `art/tug/${figure}_pull.png`, win: `art/tug/${figure}_win.png` };
  return { color, figure: getFigure(figure, isMirrored), pictures, isMirrored, filter };
};

/**
 * Reads the two teams from the settings. The first one stands on the left. If both have the same gift, it
 * only pulls for the first team.
 */
export const readTeams = ({
  na,
  nb,
  ca,
  cb,
  ga,
  gb,
  aa,
  ab,
}: ReturnType<typeof readSettings<typeof tugWar.settings>>): readonly [Team, Team] => {
  const { settings } = tugWar;
  return [
    { name: na, gift: ga, action: aa, look: createLook(hexOr(ca, settings.ca.def), 'right') },
    { name: nb, gift: gb === ga ? 0 : gb, action: ab, look: createLook(hexOr(cb, settings.cb.def), 'left') },
  ];
};

/** Returns "RED WINS!", or "GIRLS WIN!" if the name seems to be a plural, because it ends in a single "s". */
export const getWinText = (name: string): string => {
  const team = name.trim();
  return t(/[^s]s$/i.test(team) ? 'tug_war.winPlural' : 'tug_war.wins', { team });
};
