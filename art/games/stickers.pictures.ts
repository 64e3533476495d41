import type { Picture, Pictures } from '../studio/shot.ts';
import type { Stickers } from './Stickers.ts';

const games = import.meta.glob<{ stickers?: Stickers }>('./stickers/*.ts', { eager: true });

function createPictures(path: string, stickers: Stickers): [string, Picture][] {
  const game = path.slice('./stickers/'.length, -'.ts'.length);
  return Object.entries(stickers).map(([name, make]) => [
    `${game}/${name}`,
    {
      file: `src/overlays/stickers/${game}/${name}.png`,
      size: 256,
      paper: 5,
      colours: 128,
      draw: () => ({ things: [make()], view: { from: [0, 1, 16], at: [0, 0, 0], lens: 16 } }),
    },
  ]);
}

export const pictures: Pictures = Object.fromEntries(
  Object.entries(games).flatMap(([path, { stickers }]) => (stickers ? createPictures(path, stickers) : [])),
);
