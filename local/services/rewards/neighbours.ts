/*
 * Provides the simulated streamers whose rooms accounts can visit. Rooms written by hand are
 * followed by generated ones for the rivals that have none. Item names carry no 'room:' prefix
 * here; whoever looks them up in the shop has to add it again.
 */
import { seededRandom } from '../../room/random.ts';
import { RIVALS } from '../progress/rivals.ts';
import type { RoomLevel } from './streamerRooms.ts';
import { SHOP_ITEMS } from './shopItems.ts';

/** A simulated streamer whose room can be visited. */
export interface Neighbour {
  handle: string;
  level: RoomLevel;
  isLive: boolean;
  likes: number;
  /** The streak in weeks. */
  streak: number;
  /** The furniture in the room, in addition to what every room has. */
  items: readonly string[];
}

/**
 * The furniture is split at each single space, so a double space would produce an empty name.
 * Neighbours are offline unless the last argument says otherwise.
 */
const createNeighbour = (
  handle: string,
  level: RoomLevel,
  [likes, streak]: readonly [number, number],
  items: string,
  isLive = false,
): Neighbour => ({ handle, level, isLive, likes, streak, items: items.split(' ') });

const FURNISHED_NEIGHBOURS: readonly Neighbour[] = [
  createNeighbour(
    'mira_plays',
    'penthouse',
    [318, 41],
    'desk-gaming pc-rig chair-gaming light-ring light-neon plant-monstera plush-puddle rug-round',
    true,
  ),
  createNeighbour(
    'benny.live',
    'studio',
    [204, 17],
    'pc-rig chair-gaming light-ring light-neon plush-shark',
    true,
  ),
  createNeighbour(
    'sofia.streams',
    'penthouse',
    [176, 33],
    'light-ring poster-puddle plant-monstera rug-round',
  ),
  createNeighbour(
    'leo_lol',
    'studio',
    [131, 9],
    'desk-gaming pc-rig poster-arcade plant-cactus plush-chicken',
  ),
  createNeighbour(
    'aylin.k',
    'bedroom',
    [97, 6],
    'light-ring poster-puddle plant-monstera plush-puddle rug-round',
    true,
  ),
  createNeighbour(
    'tomasz_tv',
    'studio',
    [88, 12],
    'desk-gaming chair-gaming light-neon plant-cactus rug-round',
  ),
  createNeighbour(
    'lucia.vega',
    'penthouse',
    [64, 28],
    'desk-gaming pc-rig poster-arcade plush-chicken rug-round',
  ),
  createNeighbour('jonas_spielt', 'bedroom', [42, 3], 'poster-arcade plant-cactus plush-shark', true),
  createNeighbour(
    'yuki.games',
    'studio',
    [39, 11],
    'light-ring poster-puddle plant-monstera plush-shark rug-round',
  ),
  createNeighbour('nadia.live', 'bedroom', [23, 2], 'chair-gaming light-ring plant-monstera plush-chicken'),
  createNeighbour('pedro.joga', 'bedroom', [8, 1], 'poster-arcade plush-chicken rug-round'),
  createNeighbour('emma_ontour', 'bedroom', [1, 0], 'plant-cactus'),
];

/** Creates a room with random furniture for a simulated streamer. */
function createPlainNeighbour(handle: string, index: number): Neighbour {
  // Each generated neighbour has its own generator, seeded with its index in the filtered list of
  // rivals. The order of RIVALS therefore decides who gets which room.
  const random = seededRandom(index);
  // Every room item that isn't a default one uses one draw and is kept if that draw is below 0.4.
  // A new shop item thus also shifts the draws for level, likes and streak.
  const items = SHOP_ITEMS.filter(({ kind, isDefault }) => kind === 'room' && !isDefault)
    .filter(() => random.next() < 0.4)
    .map(({ id }) => id.replace('room:', ''));
  // Two of the three entries are 'bedroom', and 'penthouse' is never drawn, so only handwritten
  // neighbours have one.
  const level = random.pick<RoomLevel>(['bedroom', 'bedroom', 'studio']);
  return { handle, level, isLive: false, likes: random.integer(0, 30), streak: random.integer(0, 8), items };
}

/**
 * The handle identifies a neighbour, so a rival that already has a handwritten room must not
 * appear again.
 */
export const NEIGHBOURS: readonly Neighbour[] = [
  ...FURNISHED_NEIGHBOURS,
  ...RIVALS.filter((rival) => !FURNISHED_NEIGHBOURS.some(({ handle }) => handle === rival)).map(
    createPlainNeighbour,
  ),
];
