/*
 * Gives the facts of a barber game in which the counted hair should shrink although it grows back
 * by itself. Helpful actions cut, while harmful ones add hair or get in the way of the clipper. A
 * win is gained through giant and lost through review, apart from the hair that is left.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The miracle cure brings back the whole count and cannot be undone, which is why its phrase, the
 * absent rescueActions and the absent rescue setting have to agree. The key mystery is neutral, as
 * the bottle may hold either of two things. The key giant is a helpful barber here but the reset
 * in throng-trot.ts, so a key needs its game to mean anything.
 */
export const sheet: GameFactSheet = {
  hero: 'Bruno, a barber with a proud quiff and a mint apron',
  gameplay: 'shears a client who is nothing but hair',
  place: "a mint and white barber's shop with a striped pole",
  goal: 'a smooth head, whoever turns out to sit below',
  controls: 'the mouse guides the clipper, the wheel turns the chair',
  countedThing: 'hair',
  settings: {
    Autoplay: 'Bruno cuts alone',
    Client: 'poodle, rock star or yeti',
    Growth: 'how fast it comes back',
  },
  helpfulActions: {
    scissors: 'giant scissors take off a whole lock',
    bigbuzz: 'BIG BUZZ: the clipper is suddenly as wide as a mower',
    bots: 'a row of little clippers eats its way across the head',
    squad: 'the Barber Squad marches in with six combs',
    giant: 'a giant barber finishes the job, one win more',
    snip: 'a quick snip from the likes',
  },
  harmfulActions: {
    toupee: 'a toupee flies in and takes root',
    tonic: 'hair tonic, and the locks shoot out',
    cat: "the cat sits on the clipper's cable",
    ray: 'a growing ray turns every stubble into a curl',
    slap: 'a wet towel slaps Bruno',
    gum: 'BUBBLE GUM sticks the blades together',
    review: 'a bad review costs a win',
    welcome: 'a new follower brings a tuft along',
  },
  resetActions: {
    miracle: 'the miracle cure brings back every single hair, WITHOUT rescue time',
  },
  neutralActions: {
    mystery: 'the Mystery Bottle holds shampoo or hair oil, shake and see',
  },
  skyColours: ['#b6efd9', '#dcf8ec', '#fff6e6'],
  groundColour: '#ff6f61',
  mainColours: ['#ff8a1f', '#2fbf9b', '#ff4b5c', '#ffffff', '#3b3560'],
  landscapeCoverIdea:
    "a mountain of orange hair with two shy eyes in the barber's chair, Bruno cuts a valley through it with huge clippers",
  portraitCoverIdea: 'the hair towers to the ceiling, Bruno on a ladder with scissors as long as himself',
};
