import type { DuelTowerDestroyed } from '../../../shared/records/gameMessages.ts';

/** The gift that rescues a tower. If the id is 0, there is none. */
export interface TowerRescueGift {
  id: number;
  /** The URL of the gift's picture, or "". */
  image: string;
}

/**
 * Returns the gift that can rescue the destroyed tower. The game may name a gift, which then also rescues the
 * next towers. Before that, it is the gift in the streamer's settings.
 */
export const getGiftThatRescuesTower = (
  currentGift: TowerRescueGift,
  giftFromSettings: TowerRescueGift,
  destroyedTower: Pick<DuelTowerDestroyed, 'gift' | 'giftImage'>,
): TowerRescueGift => {
  if (destroyedTower.gift === undefined) return currentGift;
  const id = Number(destroyedTower.gift) || 0;
  const image = typeof destroyedTower.giftImage === 'string' ? destroyedTower.giftImage : '';
  if (id === currentGift.id && (!image || image === currentGift.image)) return currentGift;
  return { id, image: image || (id === giftFromSettings.id ? giftFromSettings.image : '') };
};
