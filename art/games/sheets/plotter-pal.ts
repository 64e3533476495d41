/*
 * Lists the facts of a portrait-drawing game as constant text. Its viewer actions are all neutral:
 * they choose what is drawn, how it is framed or how the arm works, and none sets the gallery
 * back.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Keys use the spelling colour, as in skyColours and the colour action, while the texts write
 * colors. The field names must keep the spelling that GameFactSheet declares. The Wall setting
 * decides how many frames make a full gallery, so it also sets how far away the goal is.
 */
export const sheet: GameFactSheet = {
  hero: 'Dotty, a drawing robot with one long arm and a beret',
  gameplay: "draws the viewers' portraits, line by line",
  place: 'a bright studio with apricot walls full of frames',
  goal: 'a gallery without an empty nail',
  controls: 'Dotty draws alone; the streamer guesses whose nose it is',
  countedThing: 'portraits',
  settings: {
    Pen: 'fine liner, brush or crayon',
    Wall: 'how many frames hang before the gallery closes',
    Signature: 'whose name stands in the corner',
  },
  neutralActions: {
    mini: 'a stamp sized portrait of a new follower',
    portrait: 'a whole portrait with hair and all',
    colour: 'the pen changes to colors',
    vip: 'a gold frame for one face',
    refill: 'fresh ink, and the arm stops squeaking',
    crest: 'a coat of arms under the portrait',
    turbo: 'the arm draws too fast to see',
    gantry: 'the great gantry draws across the whole wall',
    masterpiece: 'a masterpiece, and Dotty weeps oil',
    hall: 'a hall of its own for one viewer',
  },
  skyColours: ['#ffbf8f', '#ffd9b8', '#fff3e6'],
  groundColour: '#c98f5f',
  mainColours: ['#3f6fe0', '#ffffff', '#ff5f5f', '#2fbfa0', '#2b2d42'],
  landscapeCoverIdea: 'Dotty bends over a large sheet with a smiling face on it, the pen makes the last curl',
  portraitCoverIdea: 'a wall of frames with different faces, Dotty on a ladder hangs the newest',
};
