import { builtInActions, defaultGiftIdOf } from '../../../../shared/actions/builtInActions.ts';
import { readGiftId } from '../../../../shared/bindingValue.ts';
import type { ActionGiftImage, BindingValue, GiftBindings } from '../../../../shared/records/bindings.ts';
import { giftById } from './giftCatalog.ts';

/** Likes and follows keep the picture of the gift that the action ships with. */
const giftOf = (gameId: string, actionId: string, stored: BindingValue | undefined) =>
  readGiftId(stored) ?? defaultGiftIdOf(gameId, actionId);

/** The gift that fires each of the game's own actions. One that is switched off has none. */
export function actionGiftImages(gameId: string, bindings: GiftBindings): Record<string, ActionGiftImage> {
  return Object.fromEntries(
    (builtInActions.get(gameId) ?? []).flatMap(({ id }) => {
      const gift = giftById(giftOf(gameId, id, bindings[id]));
      return gift ? [[id, { giftId: gift.id, imageUrl: gift.imageUrl, name: gift.name }]] : [];
    }),
  );
}

/** For the game and the widgets, which show viewers what to send. */
export function pushGiftImages(gameId: string, bindings: GiftBindings) {
  if (!builtInActions.has(gameId)) return;
  window.desktop?.ipc.send('bindings:gift-images', { gameId, images: actionGiftImages(gameId, bindings) });
}

/** Once the game listens, and once more for pages that were slower. */
const AFTER_START_MS = [4_000, 12_000];

/** Answers the way to call it off. */
export function sendGiftImagesAfterStart(gameId: string): () => void {
  const send = async () => {
    const bindings = await window.api?.getGiftBindings(gameId);
    pushGiftImages(gameId, bindings ?? {});
  };
  const timers = AFTER_START_MS.map((ms) => setTimeout(() => void send().catch(() => {}), ms));
  return () => timers.forEach(clearTimeout);
}
