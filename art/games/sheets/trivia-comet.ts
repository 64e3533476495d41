/*
 * Gives the facts of a quiz game in which the chat votes and the majority moves the hero along a
 * ladder of 15 rungs. Helpful actions give time, hints, protection or a free rung, and a meteor
 * takes him down.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * The key rescue is an ordinary helpful action here: it catches a wrong answer and undoes no other
 * action, so there is no rescueActions block. The ground colour repeats the middle sky colour, so
 * a change to one ends that match.
 */
export const sheet: GameFactSheet = {
  hero: 'Cosmo, a boy in a white space suit riding a comet',
  gameplay: 'answers questions and climbs a ladder of stars',
  place: 'deep indigo space with four colored planets',
  goal: 'the top rung, without being knocked off by a wrong answer',
  controls:
    'chat answers by typing A, B, C or D and the majority counts; the streamer reads the question and sweats',
  countedThing: 'rungs',
  settings: {
    'Vote clock': '30 seconds',
    Subjects: 'what the questions are about',
    Ladder: '15 rungs',
  },
  helpfulActions: {
    time: 'ten seconds more on the clock',
    crowd: 'four columns show what the crowd thinks',
    fifty: 'half of the answers go dark',
    rescue: 'a shield with a heart catches a wrong answer',
    boost: 'a jet boot takes a rung without a question',
  },
  harmfulActions: {
    meteor: 'a meteor knocks Cosmo down the ladder',
  },
  neutralActions: {
    skip: 'the next question, please',
  },
  skyColours: ['#0a0a38', '#2a1a78', '#7a3ad0'],
  groundColour: '#2a1a78',
  mainColours: ['#ffb52e', '#ff4b5c', '#2f9bff', '#3fd07a', '#ffffff'],
  landscapeCoverIdea:
    'Cosmo rides the comet past four planets in red, blue, yellow and green, one arm up to answer',
  portraitCoverIdea: 'a ladder of glowing rungs into space, Cosmo climbs it with the comet blazing below',
};
