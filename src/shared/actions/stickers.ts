import { actionAnims } from './builtInActions.ts';

/** Stands for an action without a picture of its own. Every path here leads into the folder of the widget pages. */
export const STAR_STICKER = 'stickers/generic/star.png';

const OLLIES_STACK = {
  hammer: 'stickers/ollies-stack/hammer.png',
  tnt: 'stickers/ollies-stack/tnt.png',
  rocket: 'stickers/ollies-stack/rocket.png',
  meteor: 'stickers/ollies-stack/meteor.png',
  nuke: 'stickers/ollies-stack/nuke.png',
  cupid: 'stickers/ollies-stack/heal.png',
};

/** The pictures that are drawn: by game, then by the look of the action. */
export const actionStickers: ReadonlyMap<string, Readonly<Record<string, string>>> = new Map([
  ['ollies-stack', OLLIES_STACK],
  ['ollies-stack-versus', OLLIES_STACK],
]);

/** Null in a game of which nothing is drawn. */
export function stickerFor(gameId: string, anim: string): string | null {
  const stickers = actionStickers.get(gameId);
  if (!stickers) return null;
  return (Object.hasOwn(stickers, anim) && stickers[anim]) || STAR_STICKER;
}

export const actionStickerFor = (gameId: string, actionId: string): string | null =>
  stickerFor(gameId, actionAnims.get(gameId)?.get(actionId)?.anim ?? actionId);
