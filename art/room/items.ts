import type { Group } from 'three';
import type texts from '../../src/renderer/src/i18n/en/room.json';
import type { FlatRoomItemName } from '../../src/renderer/src/pages/room/view/roomDesign.ts';
import { basicChair, gamingChair } from './chairs.ts';
import { laptop, gamingComputer } from './computers.ts';
import { basicDesk, gamingDesk } from './desks.ts';
import { ringLight } from './lamps.ts';
import { cactus, monstera } from './plants.ts';
import { chickenPlush, puddlePlush, sharkPlush } from './plushes.ts';

export interface RoomItem {
  draw: () => Group;
  /**
   * By how many degrees the model is turned from the front. The room's page rotates each kind of item by a
   * fixed angle, and this compensates for it.
   */
  turnDegrees: number;
}

/** The items for the streamer's room, by their name in the texts. All but the flat ones are 3D models. */
type ModelName = Exclude<keyof (typeof texts)['items'], FlatRoomItemName>;

/**
 * The items for the streamer's room that stand on the floor or on furniture. The keys are also the names of
 * their files. Each item faces +z and stands at height 0.
 */
export const roomItems: Record<ModelName, RoomItem> = {
  'desk-basic': { draw: basicDesk, turnDegrees: -90 },
  'desk-gaming': { draw: gamingDesk, turnDegrees: -90 },
  'pc-laptop': { draw: laptop, turnDegrees: 90 },
  'pc-rig': { draw: gamingComputer, turnDegrees: 90 },
  'chair-basic': { draw: basicChair, turnDegrees: -90 },
  'chair-gaming': { draw: gamingChair, turnDegrees: 180 },
  'light-ring': { draw: ringLight, turnDegrees: 40 },
  'plant-monstera': { draw: monstera, turnDegrees: 0 },
  'plant-cactus': { draw: cactus, turnDegrees: 0 },
  'plush-chicken': { draw: chickenPlush, turnDegrees: 90 },
  'plush-shark': { draw: sharkPlush, turnDegrees: 55 },
  'plush-puddle': { draw: puddlePlush, turnDegrees: 90 },
};
