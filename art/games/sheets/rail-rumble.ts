/*
 * Describes an endless train ride as constant text. The viewer actions hand out seats, and being
 * neutral they neither speed the train up nor hold it back.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The counted kilometres and the actions are independent: the train never stops, so distance grows
 * whatever seats are given out, and no action text mentions it. The seven entries are written from
 * the plain window seat up to a place in the cab, so a new one belongs where its rank fits.
 */
export const sheet: GameFactSheet = {
  hero: 'Puff, a plum colored steam engine with a brass nose',
  gameplay: 'takes the whole chat on a journey, each on a seat of their own',
  place: 'a viaduct in an autumn valley, rust red and teal',
  goal: 'the end of the line, further than yesterday',
  controls: 'the train never stops; the streamer is the conductor and greets whoever boards',
  countedThing: 'kilometres',
  settings: {
    Line: 'coast, mountains or night train',
    Seats: 'how many faces fit into a coach',
    Announcements: 'whether the loudspeaker reads names',
  },
  neutralActions: {
    standard: 'a seat by the window',
    comfort: 'a soft seat for a new follower',
    business: 'a seat with a table and a cake',
    first: 'first class, with slippers',
    dome: 'a seat under the glass dome',
    royal: 'the royal coach, curtains included',
    cab: 'a place in the cab, and the whistle',
  },
  skyColours: ['#2f8f9a', '#a8d8c0', '#ffdca0'],
  groundColour: '#c4552a',
  mainColours: ['#7a2f6a', '#ffc83d', '#2f6b7a', '#ffffff', '#ff8a3a'],
  landscapeCoverIdea: 'Puff steams round the bend of the viaduct at the viewer, waving heads in every window',
  portraitCoverIdea:
    'the train climbs in loops through the valley, Puff in front with a cloud as high as the picture',
};
