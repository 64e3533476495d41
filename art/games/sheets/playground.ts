import type { GameSheet } from '../GameSheet.ts';

export const sheet: GameSheet = {
  hero: 'Zan, a young inventor with a tool belt and a paint brush behind one ear',
  does: 'builds a game out of blocks, ramps and balls while chat calls out ideas',
  place: 'a sandbox the size of an island, floating in a turquoise sky',
  goal: 'a game that did not exist when the stream began',
  sky: ['#22c7b8', '#8ff0d6', '#fdfbd8'],
  ground: '#f6cf7a',
  colors: ['#ff5a5f', '#ffc21f', '#3f7dff', '#8a5cf0', '#ffffff'],
  landscape: 'Zan drops the last block on a marble run that loops over the whole sandbox',
  portrait: 'a crazy machine of ramps and wheels towers over Zan, who pulls the lever',
};
