import type { RoomSlot } from '../../../src/renderer/src/data/account/virtualRoom.ts';
import type texts from '../../../src/renderer/src/i18n/en/room.json';
import { listCosmeticIds } from '../../../src/shared/cosmetics.ts';

/** An item as the launcher receives it. */
export interface ShopItem {
  id: string;
  kind: string;
  price: number;
  earnedOnly?: true;
  /** For furniture: the position in the room, such as "desk". */
  slot?: string;
  /** Whether every room has this piece of furniture from the start. */
  isDefault?: true;
}

const createItem = (id: string, price: number): ShopItem => ({ id, kind: id.split(':', 1)[0] ?? '', price });
const createEarnedItem = (id: string): ShopItem => ({ ...createItem(id, 0), earnedOnly: true });
const createRoomItem = (slot: RoomSlot, name: keyof (typeof texts)['items'], price: number): ShopItem => ({
  ...createItem(`room:${name}`, price),
  slot,
  ...(price === 0 && { isDefault: true }),
});

/** Three streams in a week earn 110 tokens with the weekly goal, which is enough for most small items. */
const PRICED_ITEMS: readonly ShopItem[] = [
  createItem('name:ember', 60),
  createItem('name:sky', 60),
  createItem('name:mint', 60),
  createItem('name:violet', 80),
  createItem('name:rose', 80),
  createItem('name:gold', 200),
  createItem('title:night-owl', 50),
  createItem('title:chill', 50),
  createItem('title:hype', 80),
  createItem('title:speedrunner', 80),
  createItem('title:gift-magnet', 120),
  createItem('title:game-maker', 120),
  createEarnedItem('title:unstoppable'),
  createItem('frame:ice', 100),
  createItem('frame:violet', 100),
  createItem('frame:flame', 150),
  createItem('frame:puddle', 150),
  createItem('frame:gold', 250),
  createEarnedItem('frame:legend'),
  createItem('theme:midnight', 150),
  createItem('theme:plum', 150),
  createItem('theme:forest', 150),
  createItem('theme:ember', 150),
  createItem('skin:candy', 200),
  createItem('skin:midnight', 200),
  createItem('skin:gold', 300),
  createRoomItem('desk', 'desk-basic', 0),
  createRoomItem('desk', 'desk-gaming', 120),
  createRoomItem('pc', 'pc-laptop', 0),
  createRoomItem('pc', 'pc-rig', 180),
  createRoomItem('chair', 'chair-basic', 0),
  createRoomItem('chair', 'chair-gaming', 100),
  createRoomItem('light', 'light-ring', 60),
  createRoomItem('wall', 'light-neon', 140),
  createRoomItem('wall', 'poster-arcade', 40),
  createRoomItem('wall', 'poster-puddle', 40),
  createRoomItem('plant', 'plant-cactus', 30),
  createRoomItem('plant', 'plant-monstera', 50),
  createRoomItem('plush', 'plush-chicken', 60),
  createRoomItem('plush', 'plush-shark', 60),
  createRoomItem('plush', 'plush-puddle', 90),
  createRoomItem('rug', 'rug-round', 50),
];

/** All cosmetics are in the shop. Those without a price above are free. */
export const SHOP_ITEMS: readonly ShopItem[] = [
  ...PRICED_ITEMS,
  ...listCosmeticIds()
    .filter((id) => !PRICED_ITEMS.some((item) => item.id === id))
    .map((id) => createItem(id, 0)),
];

export const SHOP_ITEMS_BY_ID: ReadonlyMap<string, ShopItem> = new Map(
  SHOP_ITEMS.map((entry) => [entry.id, entry]),
);
