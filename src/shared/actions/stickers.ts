import { actionLabel, animationLabel, stickerLabel, type Translator } from './actionTexts.ts';
import { STICKER_PICKER_GAMES } from '../games/gameLists.ts';
import type { AnimationId } from '../records/actions.ts';
import { actionAnims, builtInActions, customAnimations, gameActionsById } from './builtInActions.ts';
import type { GameActions, StickerFile } from './gameActions.ts';

/**
 * The sticker of actions that have none. All paths in this file are relative to the folder of the widgets'
 * pages.
 */
export const STAR_STICKER = 'stickers/generic/star.png';

const getStickerPath = (folder: string, file: StickerFile) =>
  `stickers/${file.includes('/') ? file : `${folder}/${file}`}.png`;

function listStickers(
  gameId: string,
  { builtIn, stickerFolder = gameId, stickerFiles }: GameActions,
): ReadonlyMap<string, string> {
  const animationIds = Object.entries(builtIn).map(([actionId, { animationId = actionId }]) => animationId);
  const files = { ...Object.fromEntries(animationIds.map((id) => [id, id])), ...stickerFiles };
  return new Map(
    Object.entries(files).flatMap(([id, file]) => (file ? [[id, getStickerPath(stickerFolder, file)]] : [])),
  );
}

/**
 * The stickers' paths, by game id and the id of an action or animation. The games are in the order of the
 * sticker picker.
 */
export const actionStickers: ReadonlyMap<string, ReadonlyMap<string, string>> = new Map(
  STICKER_PICKER_GAMES.flatMap((gameId) => {
    const gameActions = gameActionsById.get(gameId);
    return gameActions ? [[gameId, listStickers(gameId, gameActions)]] : [];
  }),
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
    const actions = (builtInActions.get(gameId) ?? []).map((action) => ({
      label: actionLabel(t, gameId, action),
      src: actionStickerFor(gameId, action.id),
    }));
    for (const animation of animations ?? [])
      add(animationLabel(t, gameId, animation), stickerFor(gameId, animation.id));
    for (const { label, src } of animations ? [] : actions) if (src !== STAR_STICKER) add(label, src);
    const { extraStickers = [], stickerFolder = gameId } = gameActionsById.get(gameId) ?? {};
    for (const file of extraStickers) {
      const path = getStickerPath(stickerFolder, file);
      add(actions.find(({ src }) => src === path)?.label ?? stickerLabel(t, file), path);
    }
  }
  add(stickerLabel(t, 'star'), STAR_STICKER);
  return Array.from(choices, ([src, label]) => ({ label, src }));
}
