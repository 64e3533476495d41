/*
 * Gives the facts of a talking companion as constant text; conversation is the whole game, so no
 * actions are listed.
 */
import type { GameFactSheet } from '../GameFactSheet.ts';

/**
 * With no countedThing and no action groups, this is among the barest shapes a sheet can take, and
 * readers must treat those fields as possibly undefined. The settings describe ranges in words and
 * hold no default values.
 */
export const sheet: GameFactSheet = {
  hero: 'Puddle, the little wave with a headset, who loves to talk',
  gameplay: 'chats with the streamer and answers the viewers',
  place: 'a rainy street corner in warm lamp light',
  goal: 'that nobody is ever alone on stream',
  controls: 'talk: Puddle hears the microphone, reads chat and answers aloud',
  settings: {
    Voice: 'how Puddle sounds',
    Chattiness: 'from a word now and then to never silent',
    Topics: 'what Puddle keeps away from',
  },
  skyColours: ['#3a5a7a', '#7f9ab0', '#ffd0a0'],
  groundColour: '#4a5f78',
  mainColours: ['#4fc3ff', '#ffd23f', '#ff7a6a', '#ffffff', '#2b3f5a'],
  landscapeCoverIdea: 'Puddle leans out of the puddle to a microphone, one hand raised to tell a story',
  portraitCoverIdea: 'a street lamp and an umbrella above, Puddle below on a crate with a microphone',
};
