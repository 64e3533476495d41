/*
 * Gives the facts of an open building game in which chat supplies ideas, as constant text without
 * any action groups.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * There is no countedThing and no action group here, so GameFactSheet has to keep those fields
 * optional for this object to type-check. Code that reads sheets in general must therefore cope
 * with their being undefined.
 */
export const sheet: GameFactSheet = {
  hero: 'Puddle, the little wave, full of ideas today',
  gameplay: 'builds a game out of blocks, ramps and balls while chat calls out ideas',
  place: 'a sandbox the size of an island, floating in a turquoise sky',
  goal: 'a game that did not exist when the stream began',
  controls: 'the mouse builds, the arrow keys and Space play what was built',
  settings: {
    Autoplay: 'a finished game plays itself',
    'Ideas from chat': 'whether chat may vote on the next part',
  },
  skyColours: ['#22c7b8', '#8ff0d6', '#fdfbd8'],
  groundColour: '#f6cf7a',
  mainColours: ['#17bcd4', '#ffc21f', '#3f7dff', '#8a5cf0', '#ffffff'],
  landscapeCoverIdea: 'Puddle drops the last block on a marble run that loops over the whole sandbox',
  portraitCoverIdea:
    'a marble run as high as the picture winds down to Puddle, who watches with both hands up',
};
