/** As launchers read it. */
export interface ShopItem {
  id: string;
  kind: string;
  price: number;
  earnedOnly?: true;
  /** Of a room's item: its place there. */
  slot?: string;
  /** Of a room's item: everybody has it. */
  isDefault?: true;
}

const item = (id: string, price: number): ShopItem => ({ id, kind: id.split(':', 1)[0] ?? '', price });
const earned = (id: string): ShopItem => ({ ...item(id, 0), earnedOnly: true });
const roomItem = (slot: string, name: string, price: number): ShopItem => ({
  ...item(`room:${name}`, price),
  slot,
  ...(price === 0 && { isDefault: true }),
});

/** Three streams in a week, its goal met, bring 110 tokens: enough for something new. */
export const SHOP_ITEMS: readonly ShopItem[] = [
  item('name:ember', 60),
  item('name:sky', 60),
  item('name:mint', 60),
  item('name:violet', 80),
  item('name:rose', 80),
  item('name:gold', 200),
  item('title:night-owl', 50),
  item('title:chill', 50),
  item('title:hype', 80),
  item('title:speedrunner', 80),
  item('title:gift-magnet', 120),
  item('title:game-maker', 120),
  earned('title:unstoppable'),
  item('frame:ice', 100),
  item('frame:violet', 100),
  item('frame:flame', 150),
  item('frame:puddle', 150),
  item('frame:gold', 250),
  earned('frame:legend'),
  item('theme:midnight', 150),
  item('theme:plum', 150),
  item('theme:forest', 150),
  item('theme:ember', 150),
  item('skin:candy', 200),
  item('skin:midnight', 200),
  item('skin:gold', 300),
  roomItem('desk', 'desk-basic', 0),
  roomItem('desk', 'desk-gaming', 120),
  roomItem('pc', 'pc-laptop', 0),
  roomItem('pc', 'pc-rig', 180),
  roomItem('chair', 'chair-basic', 0),
  roomItem('chair', 'chair-gaming', 100),
  roomItem('light', 'light-ring', 60),
  roomItem('wall', 'light-neon', 140),
  roomItem('wall', 'poster-arcade', 40),
  roomItem('wall', 'poster-puddle', 40),
  roomItem('plant', 'plant-cactus', 30),
  roomItem('plant', 'plant-monstera', 50),
  roomItem('plush', 'plush-chicken', 60),
  roomItem('plush', 'plush-shark', 60),
  roomItem('plush', 'plush-puddle', 90),
  roomItem('rug', 'rug-round', 50),
];

export const SHOP_ITEMS_BY_ID: ReadonlyMap<string, ShopItem> = new Map(
  SHOP_ITEMS.map((entry) => [entry.id, entry]),
);
