/*
 * Data for a calm game in which an octopus writes givers' names into a book. Nothing in it helps,
 * harms or resets, so the events all sit in neutralActions. The module only exports the object.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * Page in settings and page in neutralActions are different entries: the first is the length of 20
 * lines, the second a page for one name. At one line per new follower, twenty of them fill an
 * ordinary page.
 */
export const sheet: GameFactSheet = {
  hero: 'Blot, a violet octopus who lives in an inkwell',
  gameplay: 'writes the names of those who give into a great book, with all arms at once',
  place: 'a writing desk by candlelight, walls of deep bordeaux',
  goal: 'the last page, and a name on every line',
  controls: 'Blot writes alone; the streamer reads the lines aloud and turns the page with Enter',
  countedThing: 'lines',
  settings: {
    Hand: 'school writing, curls or royal',
    Page: '20 lines before it is turned',
    Title: 'what stands on the cover',
  },
  neutralActions: {
    line: 'one line for a new follower',
    heart: 'a red heart behind the name',
    ink: 'a new color in the well',
    stickers: 'a handful of stickers round the name',
    gold: 'the name in gold leaf',
    page: 'a page for one name alone',
    honour: 'the page of honor, with a seal',
  },
  skyColours: ['#3f0a1f', '#7a1f35', '#d9774a'],
  groundColour: '#6b3a24',
  mainColours: ['#7a4bd8', '#fff3d6', '#ffc83d', '#2b2d6a', '#ff6f8a'],
  landscapeCoverIdea:
    'Blot rises from the well, four quills in four arms, the open book shines under the candle',
  portraitCoverIdea: 'the book stands like a gate, Blot on a pile of books writes at the very top',
};
