/*
 * Facts for a word-chain game played through chat. Events act on the clock, on the hints or on the
 * chain itself, which is what the count of links measures. The module holds one object and no
 * rules in code.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * With the Word clock at 25 seconds, a time event makes 35 for that word. One reaction adds five
 * links and a snip removes the last one, so five snips would undo it, unless a masterlink, which
 * nothing can cut, stands in the way.
 */
export const sheet: GameFactSheet = {
  hero: 'Brainard, a pink brain with round glasses and long arms',
  gameplay: 'swings from word to word, each of which must fit the last',
  place: 'a lilac thought cloud world',
  goal: 'a chain so long that nobody remembers its first word',
  controls: 'chat types a word that fits the last one; the streamer judges doubtful words with a click',
  countedThing: 'links',
  settings: {
    'Word clock': '25 seconds a word',
    Rule: 'same last letter, same theme or both',
    Language: 'whose dictionary counts',
  },
  helpfulActions: {
    letter: 'a card gives a letter away',
    time: 'ten seconds more',
    firsts: 'three tiles show first letters',
    link: 'a ready link snaps in',
    overtime: 'an hourglass with a heart, the clock waits',
    brainstorm: 'a cloud rains light bulbs',
    reaction: 'five links jump into the chain at once',
    masterlink: 'a golden link that nothing can cut',
  },
  harmfulActions: {
    snip: 'scissors cut off the last link',
    break: 'the chain breaks in the middle',
  },
  neutralActions: {
    swap: 'another word instead',
  },
  skyColours: ['#9f7bf0', '#cdb8ff', '#fdf0ff'],
  groundColour: '#e5d5ff',
  mainColours: ['#ff8fb8', '#ffc83d', '#3fd0c0', '#ffffff', '#3b3f8a'],
  landscapeCoverIdea:
    'Brainard swings on a golden chain from one thought cloud to the next, scissors snap behind',
  portraitCoverIdea: 'the chain hangs from the top to the bottom, Brainard climbs it and clips in a new link',
};
