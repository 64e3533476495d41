/*
 * Gives the facts of a crowd game in which a higher count is better. Helpful actions add runners
 * or save them, harmful ones take them off the road, and the goal is to bring as many as possible
 * through the arch at 2,000 metres.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The reset does not empty the road: the giant leaves ten runners. For 10 seconds airlift can undo
 * it, which is why undoes has to name the key giant exactly. Without a giant the helicopter drops
 * ten more runners, so a crowd of 40 would become 50. The otherwise phrase has to agree with that
 * number.
 */
export const sheet: GameFactSheet = {
  hero: 'the Trotters, a crowd of small violet runners with yellow headbands',
  gameplay: 'runs along a narrow road and must not get fewer',
  place: 'a white road high above a coral sea of clouds',
  goal: 'as many runners as possible through the finish arch',
  controls: 'the mouse leads the crowd left and right along the road',
  countedThing: 'runners',
  settings: {
    Autoplay: 'the crowd finds its way alone',
    Road: 'how wide it is',
    Finish: '2,000 metres',
    'Rescue window': 'time for the helicopter',
  },
  helpfulActions: {
    reinforce: 'a yellow school bus brings more runners',
    airlift: "a helicopter lifts the crowd out of the giant's shadow",
    legion: 'a golden arch sends a whole legion along',
    cheer: 'a pink heart turns into a runner',
    recruit: 'the new follower waves a blue flag and joins',
  },
  harmfulActions: {
    banana: 'a banana skin takes down the front row',
    blade: 'a round saw rolls through the middle',
    cannon: 'a cannon ball leaves a lane of empty shoes',
    boulder: 'a boulder, as wide as the road',
    stampede: 'a bull with a plan',
  },
  resetActions: {
    giant: "a giant's hand sweeps the road and leaves ten",
  },
  rescueActions: {
    airlift: { undoes: 'giant', seconds: 10, otherwise: 'it drops ten more runners by rope' },
  },
  skyColours: ['#ff7d66', '#ffb199', '#ffe3d6'],
  groundColour: '#ffffff',
  mainColours: ['#7a45f0', '#ffd21f', '#ffffff', '#ff4b4b', '#8a4bd8'],
  landscapeCoverIdea:
    'the crowd fills the road and runs at the viewer, the first one jumps over a banana skin',
  portraitCoverIdea:
    'the road winds in curves from the top to the front, packed with violet heads, a huge boulder rolls after them',
};
