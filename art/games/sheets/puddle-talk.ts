import type { GameSheet } from '../GameSheet.ts';

export const sheet: GameSheet = {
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
  sky: ['#3a5a7a', '#7f9ab0', '#ffd0a0'],
  ground: '#4a5f78',
  colours: ['#4fc3ff', '#ffd23f', '#ff7a6a', '#ffffff', '#2b3f5a'],
  landscape: 'Puddle leans out of the puddle to a microphone, one hand raised to tell a story',
  portrait: 'a street lamp and an umbrella above, Puddle below on a crate with a microphone',
};
