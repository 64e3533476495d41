import type { Group } from 'three';
import { chairBasic, chairGaming } from './chairs.ts';
import { laptop, rig } from './computers.ts';
import { deskBasic, deskGaming } from './desks.ts';
import { ringLight } from './lamps.ts';
import { cactus, monstera } from './plants.ts';
import { plushChicken, plushPuddle, plushShark } from './plushes.ts';

export interface RoomItem {
  draw: () => Group;
  /**
   * By how many degrees the model is turned from the front. The room's page rotates each kind of item by a
   * fixed angle, and this compensates for it.
   */
  looks: number;
}

/**
 * The items for the streamer's room that can be bought and stand on the floor or on furniture. The keys are
 * the names of their files. Each item faces +z and stands at height 0.
 */
export const roomItems: Record<string, RoomItem> = {
  'desk-basic': { draw: deskBasic, looks: -90 },
  'desk-gaming': { draw: deskGaming, looks: -90 },
  'pc-laptop': { draw: laptop, looks: 90 },
  'pc-rig': { draw: rig, looks: 90 },
  'chair-basic': { draw: chairBasic, looks: -90 },
  'chair-gaming': { draw: chairGaming, looks: 180 },
  'light-ring': { draw: ringLight, looks: 40 },
  'plant-monstera': { draw: monstera, looks: 0 },
  'plant-cactus': { draw: cactus, looks: 0 },
  'plush-chicken': { draw: plushChicken, looks: 90 },
  'plush-shark': { draw: plushShark, looks: 55 },
  'plush-puddle': { draw: plushPuddle, looks: 90 },
};
