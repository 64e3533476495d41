import { builtInActions, defaultGiftIdOf } from '../../../../shared/actions/builtInActions.ts';
import { parseGiftId } from '../../../../shared/bindingValues.ts';
import type { ActionGiftImage, BindingValue, GiftBindings } from '../../../../shared/records/bindings.ts';
import { giftById } from './giftCatalog.ts';

/**
 * The gift whose image represents an action. Actions with a counted trigger, such as likes, keep the image of
 * their default gift.
 */
const getTriggerGiftId = (gameId: string, actionId: string, storedTrigger: BindingValue | undefined) =>
  parseGiftId(storedTrigger) ?? defaultGiftIdOf(gameId, actionId);

/**
 * The gift that fires each of a game's built-in actions, by the action's id. Actions that are switched off
 * have none.
 */
export function actionGiftImages(gameId: string, bindings: GiftBindings): Record<string, ActionGiftImage> {
  return Object.fromEntries(
    (builtInActions.get(gameId) ?? []).flatMap(({ id }) => {
      const gift = giftById(getTriggerGiftId(gameId, id, bindings[id]));
      return gift ? [[id, { giftId: gift.id, imageUrl: gift.imageUrl, name: gift.name }]] : [];
    }),
  );
}

/** Sends the gifts' images to the game and the widgets, which show viewers what they can send. */
export function pushGiftImages(gameId: string, bindings: GiftBindings) {
  if (!builtInActions.has(gameId)) return;
  window.desktop?.ipc.send('bindings:gift-images', { gameId, images: actionGiftImages(gameId, bindings) });
}

/**
 * How long after the game's start to send the images, in ms. They are sent twice, because some pages load
 * slowly.
 */
const DELAYS_AFTER_START_MS = [4_000, 12_000];

/** Sends the images of a game that has just started. Returns a function that cancels this. */
export function sendGiftImagesToStartedGame(gameId: string): () => void {
  const sendImages = async () => {
    const bindings = await window.api?.getGiftBindings(gameId);
    pushGiftImages(gameId, bindings ?? {});
  };
  const timers = DELAYS_AFTER_START_MS.map((ms) => setTimeout(() => void sendImages().catch(() => {}), ms));
  return () => timers.forEach(clearTimeout);
}
