import type { DuelNuked } from '../../../shared/records/relays.ts';

/** The gift that brings a tower back; an id of 0 is none. */
export interface RescueGift {
  id: number;
  /** An address, or "" */
  image: string;
}

/** The gift that the game names wins, and stays for later nukes: the streamer's setting stands in for a game that names none. */
export const rescueGift = (
  now: RescueGift,
  configured: RescueGift,
  nuke: Pick<DuelNuked, 'gift' | 'giftImage'>,
): RescueGift => {
  if (nuke.gift === undefined) return now;
  const id = Number(nuke.gift) || 0;
  const image = typeof nuke.giftImage === 'string' ? nuke.giftImage : '';
  if (id === now.id && (!image || image === now.image)) return now;
  return { id, image: image || (id === configured.id ? configured.image : '') };
};
