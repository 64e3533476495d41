/*
 * Builds the list of cover pictures while the module loads, pairing each cover with the fact sheet
 * of the same file name. Modules that export no cover are skipped.
 */
import type { Picture, Pictures } from '../studio/shot.ts';
import { type Cover, addPosterLook } from './Cover.ts';
import type { GameFactSheet } from './GameFactSheet.ts';

/**
 * `eager` is needed because `pictures` is computed synchronously below.
 */
const covers = import.meta.glob<{ cover?: Cover }>('./covers/*.ts', { eager: true });
const sheets = import.meta.glob<{ sheet: GameFactSheet }>('./sheets/*.ts', { eager: true });

/** A cover's file is usually named like the game's id without hyphens. These are the exceptions. */
const FILE_NAMES: Record<string, string> = { 'ollies-stack': 'olliesstack-summer' };

function createPictures(path: string, cover: Cover): [string, Picture][] {
  const id = path.slice('./covers/'.length, -'.ts'.length);
  const sheet = sheets[`./sheets/${id}.ts`]?.sheet;
  // Stops the whole module from loading, rather than leaving out one picture.
  if (!sheet) throw new Error(`${id} has a cover, but no sheet`);
  const file = `src/renderer/src/assets/games/${FILE_NAMES[id] ?? id.replaceAll('-', '')}`;
  return [
    [
      `${id}/wide`,
      {
        file: `${file}-horizontal.webp`,
        size: [1280, 720],
        // Wrapped in a function, so the scene is only built when the picture is drawn.
        draw: () => addPosterLook(sheet, cover.landscape()),
      },
    ],
    [
      `${id}/tall`,
      {
        file: `${file}-vertical.webp`,
        size: [600, 800],
        draw: () => addPosterLook(sheet, cover.portrait()),
      },
    ],
  ];
}

export const pictures: Pictures = Object.fromEntries(
  Object.entries(covers).flatMap(([path, { cover }]) => (cover ? createPictures(path, cover) : [])),
);
