import { seededRandom } from '../../room/random.ts';
import { RIVALS } from '../progress/rivals.ts';
import type { RoomLevel } from './rooms.ts';
import { SHOP_ITEMS } from './shopItems.ts';

/** Another streamer of this world, whose room can be visited. */
export interface Neighbour {
  handle: string;
  level: RoomLevel;
  isLive: boolean;
  likes: number;
  /** In weeks. */
  streak: number;
  /** Names of what stands there, besides what everybody has. */
  items: readonly string[];
}

const neighbour = (
  handle: string,
  level: RoomLevel,
  [likes, streak]: readonly [number, number],
  items: string,
  isLive = false,
): Neighbour => ({ handle, level, isLive, likes, streak, items: items.split(' ') });

const FURNISHED: readonly Neighbour[] = [
  neighbour(
    'mira_plays',
    'penthouse',
    [318, 41],
    'desk-gaming pc-rig chair-gaming light-ring light-neon plant-monstera plush-puddle rug-round',
    true,
  ),
  neighbour('benny.live', 'studio', [204, 17], 'pc-rig chair-gaming light-ring light-neon plush-shark', true),
  neighbour('sofia.streams', 'penthouse', [176, 33], 'light-ring poster-puddle plant-monstera rug-round'),
  neighbour('leo_lol', 'studio', [131, 9], 'desk-gaming pc-rig poster-arcade plant-cactus plush-chicken'),
  neighbour(
    'aylin.k',
    'bedroom',
    [97, 6],
    'light-ring poster-puddle plant-monstera plush-puddle rug-round',
    true,
  ),
  neighbour('tomasz_tv', 'studio', [88, 12], 'desk-gaming chair-gaming light-neon plant-cactus rug-round'),
  neighbour('lucia.vega', 'penthouse', [64, 28], 'desk-gaming pc-rig poster-arcade plush-chicken rug-round'),
  neighbour('jonas_spielt', 'bedroom', [42, 3], 'poster-arcade plant-cactus plush-shark', true),
  neighbour(
    'yuki.games',
    'studio',
    [39, 11],
    'light-ring poster-puddle plant-monstera plush-shark rug-round',
  ),
  neighbour('nadia.live', 'bedroom', [23, 2], 'chair-gaming light-ring plant-monstera plush-chicken'),
  neighbour('pedro.joga', 'bedroom', [8, 1], 'poster-arcade plush-chicken rug-round'),
  neighbour('emma_ontour', 'bedroom', [1, 0], 'plant-cactus'),
];

/** Who streams in this world has a room as well, if a plainer one. */
function furnish(handle: string, index: number): Neighbour {
  const chance = seededRandom(index);
  const items = SHOP_ITEMS.filter(({ kind, isDefault }) => kind === 'room' && !isDefault)
    .filter(() => chance.next() < 0.4)
    .map(({ id }) => id.replace('room:', ''));
  const level = chance.pick<RoomLevel>(['bedroom', 'bedroom', 'studio']);
  return { handle, level, isLive: false, likes: chance.whole(0, 30), streak: chance.whole(0, 8), items };
}

export const NEIGHBOURS: readonly Neighbour[] = [
  ...FURNISHED,
  ...RIVALS.filter((rival) => !FURNISHED.some(({ handle }) => handle === rival)).map(furnish),
];
