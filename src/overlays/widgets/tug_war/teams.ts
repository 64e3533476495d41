import { tugWar } from '../../../shared/widgets/tugWar.ts';
import { type readSettings, t } from '../../kit/kit.ts';
import { type Facing, getFigure } from './figures.ts';
import type { TeamLook } from './puller.ts';
import { tintFor } from './tint.ts';

export type Side = 0 | 1;

/** The gift that pulls for a team; 0 for none. */
type GiftId = number;
/** What the game does when this team wins. */
type ActionId = string;

export interface Team {
  name: string;
  gift: GiftId;
  action: ActionId;
  look: TeamLook;
}

/** Returns `color` if it is a hex color such as #ff0000, and otherwise `fallback`. */
const hexOr = (color: string, fallback: string): string =>
  /^#([\da-f]{3}|[\da-f]{6})$/i.test(color.trim()) ? color.trim() : fallback;

const createLook = (color: string, facing: Facing): TeamLook => {
  const { figureName, isMirrored, filter } = tintFor(color, facing);
  const pictures = { pull: `art/tug/${figureName}_pull.png`, win: `art/tug/${figureName}_win.png` };
  return { color, figure: getFigure(figureName, isMirrored), pictures, isMirrored, filter };
};

/**
 * Reads the two teams from the settings. The first one stands on the left. If both have the same gift, it
 * only pulls for the first team.
 */
export const readTeams = ({
  na: nameA,
  nb: nameB,
  ca: colorA,
  cb: colorB,
  ga: giftIdA,
  gb: giftIdB,
  aa: actionA,
  ab: actionB,
}: ReturnType<typeof readSettings<typeof tugWar.settings>>): readonly [Team, Team] => {
  const { settings } = tugWar;
  return [
    {
      name: nameA,
      gift: giftIdA,
      action: actionA,
      look: createLook(hexOr(colorA, settings.ca.def), 'right'),
    },
    {
      name: nameB,
      gift: giftIdB === giftIdA ? 0 : giftIdB,
      action: actionB,
      look: createLook(hexOr(colorB, settings.cb.def), 'left'),
    },
  ];
};

/** Returns "RED WINS!", or "GIRLS WIN!" if the name seems to be a plural, because it ends in a single "s". */
export const getWinText = (name: string): string => {
  const team = name.trim();
  return t(/[^s]s$/i.test(team) ? 'tug_war.winPlural' : 'tug_war.wins', { team });
};
