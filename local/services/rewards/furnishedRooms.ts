/*
 * Builds the list of simulated streamers' rooms. Handwritten rooms come first, and each remaining
 * simulated streamer gets a room drawn from a seeded generator. The list is built once, when the
 * module loads.
 */
import { createSeededRandom } from '../../room/random.ts';
import { SIMULATED_STREAMERS } from '../progress/simulatedStreams.ts';
import type { RoomLevel } from './virtualRooms.ts';
import { SHOP_ITEMS } from './shopItems.ts';

/** A simulated streamer whose room can be visited. */
export interface FurnishedRoom {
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
 * Takes the furniture as one text with single spaces between the names, so 'plant-cactus
 * rug-round' becomes two items. The pair holds the likes first and then the streak.
 */
const createFurnishedRoom = (
  handle: string,
  level: RoomLevel,
  [likes, streak]: readonly [number, number],
  items: string,
  isLive = false,
): FurnishedRoom => ({ handle, level, isLive, likes, streak, items: items.split(' ') });

const FURNISHED_ROOMS: readonly FurnishedRoom[] = [
  createFurnishedRoom(
    'mira_plays',
    'penthouse',
    [318, 41],
    'desk-gaming pc-rig chair-gaming light-ring light-neon plant-monstera plush-puddle rug-round',
    true,
  ),
  createFurnishedRoom(
    'benny.live',
    'studio',
    [204, 17],
    'pc-rig chair-gaming light-ring light-neon plush-shark',
    true,
  ),
  createFurnishedRoom(
    'sofia.streams',
    'penthouse',
    [176, 33],
    'light-ring poster-puddle plant-monstera rug-round',
  ),
  createFurnishedRoom(
    'leo_lol',
    'studio',
    [131, 9],
    'desk-gaming pc-rig poster-arcade plant-cactus plush-chicken',
  ),
  createFurnishedRoom(
    'aylin.k',
    'bedroom',
    [97, 6],
    'light-ring poster-puddle plant-monstera plush-puddle rug-round',
    true,
  ),
  createFurnishedRoom(
    'tomasz_tv',
    'studio',
    [88, 12],
    'desk-gaming chair-gaming light-neon plant-cactus rug-round',
  ),
  createFurnishedRoom(
    'lucia.vega',
    'penthouse',
    [64, 28],
    'desk-gaming pc-rig poster-arcade plush-chicken rug-round',
  ),
  createFurnishedRoom('jonas_spielt', 'bedroom', [42, 3], 'poster-arcade plant-cactus plush-shark', true),
  createFurnishedRoom(
    'yuki.games',
    'studio',
    [39, 11],
    'light-ring poster-puddle plant-monstera plush-shark rug-round',
  ),
  createFurnishedRoom(
    'nadia.live',
    'bedroom',
    [23, 2],
    'chair-gaming light-ring plant-monstera plush-chicken',
  ),
  createFurnishedRoom('pedro.joga', 'bedroom', [8, 1], 'poster-arcade plush-chicken rug-round'),
  createFurnishedRoom('emma_ontour', 'bedroom', [1, 0], 'plant-cactus'),
];

/** Creates a room with random furniture for a simulated streamer. */
function createRandomRoom(handle: string, index: number): FurnishedRoom {
  // The seed is the position among the streamers without a handwritten room. Adding a handwritten
  // room for one of them shifts the seeds of those after it.
  const random = createSeededRandom(index);
  // Default items are removed before anything is drawn, so they use up no random numbers. The ids
  // lose their 'room:' prefix to match the handwritten names: 'room:plant-cactus' becomes
  // 'plant-cactus'.
  const items = SHOP_ITEMS.filter(({ kind, isDefault }) => kind === 'room' && !isDefault)
    .filter(() => random.next() < 0.4)
    .map(({ id }) => id.replace('room:', ''));
  // 'bedroom' is listed twice to make it twice as likely as 'studio'. The draws share one
  // generator, so changing their order, or the number of shop items, changes the results that
  // follow.
  const level = random.pick<RoomLevel>(['bedroom', 'bedroom', 'studio']);
  return { handle, level, isLive: false, likes: random.integer(0, 30), streak: random.integer(0, 8), items };
}

/**
 * A streamer with a handwritten room is left out of the random ones, so that no handle gets both.
 */
export const ROOMS_OF_SIMULATED_STREAMERS: readonly FurnishedRoom[] = [
  ...FURNISHED_ROOMS,
  ...SIMULATED_STREAMERS.filter((rival) => !FURNISHED_ROOMS.some(({ handle }) => handle === rival)).map(
    createRandomRoom,
  ),
];
