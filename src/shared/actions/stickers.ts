import { actionLabel, animationLabel, type Texts } from './actionTexts.ts';
import { actionAnims, builtInActions, customAnimations } from './builtInActions.ts';
import { STICKER_TABLE } from './stickerTable.ts';

/** Stands for an action without a picture of its own. Every path here leads into the folder of the widget pages. */
export const STAR_STICKER = 'stickers/generic/star.png';

const pathOf = (gameId: string, file: string) =>
  `stickers/${file.includes('/') ? file : `${gameId}/${file}`}.png`;

/** By game, then by the id of an action or an animation; in the order in which a picker lists the games. */
export const actionStickers: ReadonlyMap<string, ReadonlyMap<string, string>> = new Map(
  Object.entries(STICKER_TABLE).map(([gameId, { ids, files = {} }]) => [
    gameId,
    new Map(ids.split(' ').map((id) => [id, pathOf(gameId, files[id] ?? id)])),
  ]),
);

export const hasStickers = (gameId: string): boolean => actionStickers.has(gameId);

/** The picture of an animation. */
export const stickerFor = (gameId: string, anim: string): string =>
  actionStickers.get(gameId)?.get(anim) ?? STAR_STICKER;

/** The picture of a built-in action: its own, or that of its animation. */
export const actionStickerFor = (gameId: string, actionId: string): string =>
  actionStickers.get(gameId)?.get(actionId) ??
  stickerFor(gameId, actionAnims.get(gameId)?.get(actionId)?.anim ?? actionId);

export interface StickerChoice {
  label: string;
  /** A sticker path. */
  src: string;
}

/** What a picker offers for a game. Two actions that share a picture are one choice, under the first one's name. */
export function stickerChoices<Key extends string>(t: Texts<Key>, gameId: string): readonly StickerChoice[] {
  const choices = new Map<string, string>();
  const add = (label: string, src: string) => {
    if (!choices.has(src)) choices.set(src, label);
  };
  if (hasStickers(gameId)) {
    const animations = customAnimations.get(gameId);
    for (const row of animations ?? []) add(animationLabel(t, gameId, row), stickerFor(gameId, row.id));
    for (const row of animations ? [] : (builtInActions.get(gameId) ?? [])) {
      const src = actionStickerFor(gameId, row.id);
      if (src !== STAR_STICKER) add(actionLabel(t, gameId, row), src);
    }
    for (const [label, file] of Object.entries(STICKER_TABLE[gameId]?.extra ?? {})) {
      add(label, pathOf(gameId, file));
    }
  }
  add('Star', STAR_STICKER);
  return Array.from(choices, ([src, label]) => ({ label, src }));
}
