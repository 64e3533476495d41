import type { RoomLevel, RoomSlot } from '../../../data/account/virtualRoom.ts';

/*
 * The sizes, positions and colours of the rooms. A room's floor is a square of 6 × 6 units around the origin,
 * with its top at height 0. One wall stands behind it and one on its left. Angles are in radians.
 */

export const FLOOR_SIZE = 6;
export const WALL_HEIGHT = 3.2;
/**
 * The distance of both walls from the origin, measured to the middle of their thickness: the z of the wall
 * behind, and the x of the left one.
 */
export const WALL_POSITION = -3.06;

/**
 * Where an item stands or hangs, and how large it is. `measuredSide` says what `size` measures: "w" the
 * longer side of the item's base, "h" its height. For pictures, `size` is always the longer side.
 */
export interface RoomSlotPlacement {
  position: readonly [x: number, y: number, z: number];
  yaw: number;
  measuredSide: 'w' | 'h';
  size: number;
}

export const ROOM_SLOT_PLACEMENTS: Readonly<Record<RoomSlot, RoomSlotPlacement>> = {
  rug: { position: [0.4, 0.012, 0.5], yaw: 0, measuredSide: 'w', size: 3.1 },
  desk: { position: [-0.5, 0, -2.25], yaw: 0, measuredSide: 'w', size: 2.3 },
  pc: { position: [-0.5, 0, -2.35], yaw: 0, measuredSide: 'w', size: 1.55 },
  chair: { position: [-0.35, 0, -1.15], yaw: Math.PI, measuredSide: 'h', size: 1.45 },
  light: { position: [1.35, 0, -2.1], yaw: -0.5, measuredSide: 'h', size: 2.2 },
  wall: { position: [-2.97, 1.95, -0.7], yaw: Math.PI / 2, measuredSide: 'w', size: 1.25 },
  plant: { position: [-2.35, 0, -2.35], yaw: 0.6, measuredSide: 'h', size: 1.5 },
  plush: { position: [2.35, 0, 0.1], yaw: -0.9, measuredSide: 'h', size: 0.8 },
};

/** How far some models must be turned to face into the room. */
export const MODEL_YAW_FIXES: ReadonlyMap<string, number> = new Map([
  ['desk-basic', Math.PI / 2],
  ['desk-gaming', Math.PI / 2],
  ['pc-laptop', -Math.PI / 2],
  ['pc-rig', -Math.PI / 2],
  ['chair-basic', Math.PI / 2],
  ['chair-gaming', Math.PI],
]);

/** An item that is a flat picture in the 3D room, instead of a model. */
export interface FlatRoomItem {
  /** The picture's width divided by its height. */
  aspectRatio: number;
  /** Whether the picture lies on the floor. */
  isOnFloor?: true;
  /** The colour of the item's glow, if it is a lamp. */
  glowColour?: string;
}

const flatItems = {
  'poster-arcade': { aspectRatio: 356 / 512 },
  'poster-puddle': { aspectRatio: 393 / 512 },
  'light-neon': { aspectRatio: 512 / 312, glowColour: '#ff4f9a' },
  'rug-round': { aspectRatio: 1, isOnFloor: true },
} satisfies Record<string, FlatRoomItem>;
export type FlatRoomItemName = keyof typeof flatItems;
export const FLAT_ROOM_ITEMS: ReadonlyMap<string, FlatRoomItem> = new Map(Object.entries(flatItems));

export interface RoomPalette {
  wall: string;
  wainscot: string;
  trim: string;
  floor: string;
  floorLine: string;
  /** The background around the room. */
  background: string;
  /** The brightness of the whole room. 1 is normal. */
  light: number;
  /** What is seen through the window. Undefined if the room has none. */
  sky?: 'day' | 'night';
  /** The colours of the LED strips along the top of the two walls. */
  led?: readonly [left: string, back: string];
}

export const ROOM_PALETTES: Readonly<Record<RoomLevel, RoomPalette>> = {
  bedroom: {
    wall: '#f1e3c4',
    wainscot: '#a8c09c',
    trim: '#a06b3c',
    floor: '#c98a4b',
    floorLine: '#b0773d',
    background: '#161e3c',
    light: 1,
    sky: 'day',
  },
  studio: {
    wall: '#2c2f36',
    wainscot: '#24262c',
    trim: '#1b1c21',
    floor: '#4b3527',
    floorLine: '#3e2c20',
    background: '#1a1531',
    light: 0.8,
    led: ['#3ee6d6', '#ff9a3d'],
  },
  penthouse: {
    wall: '#efe5d3',
    wainscot: '#e3d6bf',
    trim: '#c9a24a',
    floor: '#e8dcc6',
    floorLine: '#d9ccb4',
    background: '#25163a',
    light: 1.05,
    sky: 'night',
  },
};

/** The backgrounds that are shown instead of a room if the computer can't draw 3D graphics. */
export const ROOM_BACKGROUNDS: Readonly<Record<RoomLevel, string>> = {
  bedroom: 'linear-gradient(160deg,#f1e3c4,#c98a4b)',
  studio: 'linear-gradient(160deg,#2c2f36,#4b3527)',
  penthouse: 'linear-gradient(160deg,#efe5d3,#1a1e3f)',
};
