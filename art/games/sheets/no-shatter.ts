/*
 * Facts about an egg crossing a glass bridge, written as one typed object without behaviour.
 * Helpers mend or steady the crossing, harmful events strain the glass or the egg, and a reset
 * takes everything. A rescue entry names the helper that can undo that reset.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Bridge gives 60 steps and the net's otherwise text covers twenty, a third of the way. Both
 * numbers are prose, so changing one does not adjust the other. The undoes string must equal the
 * resetActions key tornado, and net is also a helpfulActions key; its limit is 10 seconds. Goose
 * lays a win and quake costs one.
 */
export const sheet: GameFactSheet = {
  hero: 'Eggbert, an egg with thin legs and a very worried look',
  gameplay: 'crosses a bridge of glass, step by careful step',
  place: 'between two red cliffs in a white and cyan sky',
  goal: 'the nest on the other side',
  controls: 'the left and right arrows choose the pane, Space takes the step',
  countedThing: 'steps',
  settings: {
    Autoplay: 'Eggbert chooses the panes himself',
    Bridge: '60 steps',
    Glass: 'how long a cracked pane holds',
    'Rescue window': 'time for the Safety Net',
  },
  helpfulActions: {
    spare: 'a Spare Egg floats in on a parachute',
    net: 'a Safety Net is stretched below',
    golden: 'a Golden Egg with wings',
    glazier: 'the glazier lowers a new pane',
    goose: 'the Golden Goose lays a win',
    cheer: 'a pink heart steadies the knees',
    welcome: 'a Welcome Egg from a new follower',
  },
  harmfulActions: {
    tap: 'a woodpecker taps on the glass',
    crack: 'a stone cracks the pane ahead',
    hawk: 'a hawk is hungry',
    gust: 'an angry cloud blows from the side',
    gull: 'a gull lands on the pane, and it is not a light one',
    bell: 'a bell rings until the glass sings',
    quake: 'the posts shake and a nest falls, one win less',
  },
  resetActions: {
    tornado: 'a tornado takes egg, bridge and all, unless the net holds',
  },
  rescueActions: {
    net: { undoes: 'tornado', seconds: 10, otherwise: 'it hangs below the next twenty steps' },
  },
  skyColours: ['#5fe0f0', '#c4f7fa', '#ffffff'],
  groundColour: '#d9584a',
  mainColours: ['#fff6e0', '#8fe8f5', '#ff5f4a', '#ffc83d', '#5f8a3a'],
  landscapeCoverIdea: 'Eggbert on one leg on a glass pane, cracks run from his toe, the abyss below',
  portraitCoverIdea: 'the glass bridge hangs far above the valley, Eggbert looks down between his feet',
};
