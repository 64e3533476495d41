import { actionLabel, animationLabel, type Translator } from './actionTexts.ts';
import { actionAnims, builtInActions, customAnimations } from './builtInActions.ts';
import type { AnimationId } from '../records/actions.ts';
import { STICKER_TABLE } from './stickerTable.ts';

/**
 * The sticker of actions that have none. All paths in this file are relative to the folder of the widgets'
 * pages.
 */
export const STAR_STICKER = 'stickers/generic/star.png';

const getStickerPath = (gameId: string, file: string) =>
  `stickers/${file.includes('/') ? file : `${gameId}/${file}`}.png`;

/**
 * The stickers' paths, by game id and the id of an action or animation. The order is that of the sticker
 * picker.
 */
export const actionStickers: ReadonlyMap<string, ReadonlyMap<string, string>> = new Map(
  Object.entries(STICKER_TABLE).map(([gameId, { spaceSeparatedActionIds, stickerFilesByActionId = {} }]) => [
    gameId,
    new Map(
      spaceSeparatedActionIds
        .split(' ')
        .map((id) => [id, getStickerPath(gameId, stickerFilesByActionId[id] ?? id)]),
    ),
  ]),
);

export const hasStickers = (gameId: string): boolean => actionStickers.has(gameId);

/** Returns the sticker of an animation. */
export const stickerFor = (gameId: string, animationId: AnimationId): string =>
  actionStickers.get(gameId)?.get(animationId) ?? STAR_STICKER;

/** Returns the sticker of a built-in action, or else that of its animation. */
export const actionStickerFor = (gameId: string, actionId: string): string =>
  actionStickers.get(gameId)?.get(actionId) ??
  stickerFor(gameId, actionAnims.get(gameId)?.get(actionId)?.anim ?? actionId);

export interface StickerChoice {
  label: string;
  /** The sticker's path. */
  src: string;
}

/**
 * Returns the stickers that the streamer can choose for a game. If two actions have the same sticker, it is
 * listed once, with the first action's label.
 */
export function stickerChoices<Key extends string>(
  t: Translator<Key>,
  gameId: string,
): readonly StickerChoice[] {
  const choices = new Map<string, string>();
  const add = (label: string, src: string) => {
    if (!choices.has(src)) choices.set(src, label);
  };
  if (hasStickers(gameId)) {
    const animations = customAnimations.get(gameId);
    for (const actionOrAnimation of animations ?? [])
      add(animationLabel(t, gameId, actionOrAnimation), stickerFor(gameId, actionOrAnimation.id));
    for (const actionOrAnimation of animations ? [] : (builtInActions.get(gameId) ?? [])) {
      const src = actionStickerFor(gameId, actionOrAnimation.id);
      if (src !== STAR_STICKER) add(actionLabel(t, gameId, actionOrAnimation), src);
    }
    for (const [label, file] of Object.entries(STICKER_TABLE[gameId]?.extraStickerFilesByLabel ?? {})) {
      add(label, getStickerPath(gameId, file));
    }
  }
  add('Star', STAR_STICKER);
  return Array.from(choices, ([src, label]) => ({ label, src }));
}
