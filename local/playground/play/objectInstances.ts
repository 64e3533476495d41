import type { Vec3 } from '../../../src/shared/playground/documentSchemas.ts';
import type { PlacedObject } from '../model/gameFile.ts';

/** One instance of an object in the game's world. With the behavior `repeat`, an object has several. */
export interface PlacedObjectInstance {
  readonly object: PlacedObject;
  /** 0 for the object itself, 1 for its first repeat and so on. */
  readonly instanceIndex: number;
  /** The center of the bottom. */
  readonly position: Vec3;
  /** The direction in degrees. At 0, the instance faces +Z. */
  readonly yaw: number;
}

const rotate = ([x, y, z]: Vec3, degrees: number): Vec3 => {
  const angle = (degrees * Math.PI) / 180;
  return [x * Math.cos(angle) + z * Math.sin(angle), y, z * Math.cos(angle) - x * Math.sin(angle)];
};

export const addVectors = ([a, b, c]: Vec3, [x, y, z]: Vec3): Vec3 => [a + x, b + y, c + z];

const instancesByObject = new WeakMap<PlacedObject, readonly PlacedObjectInstance[]>();

/**
 * Returns all instances of an object. Repeated calls return the same JavaScript objects, so they can be keys
 * of maps and sets.
 */
export function getPlacedObjectInstances(object: PlacedObject): readonly PlacedObjectInstance[] {
  const instances = instancesByObject.get(object) ?? createPlacedObjectInstances(object);
  instancesByObject.set(object, instances);
  return instances;
}

function createPlacedObjectInstances(object: PlacedObject): PlacedObjectInstance[] {
  const { count = 1, offset = [0, 0, 0], turn = 0 } = object.behaviors.repeat ?? {};
  const instances: PlacedObjectInstance[] = [];
  let position = object.position;
  for (let index = 0; index < count; index++) {
    instances.push({ object, instanceIndex: index, position, yaw: object.rotation + index * turn });
    position = addVectors(position, rotate(offset, index * turn));
  }
  return instances;
}

/** Returns how far an object with the behavior `move` is from its original position at this time. */
export function getMovementOffset({ behaviors: { move } }: PlacedObject, seconds: number): Vec3 {
  if (!move) return [0, 0, 0];
  const { to = [0, 0, 4], seconds: movementSeconds = 3 } = move;
  const cycle = (seconds / movementSeconds) % 2;
  const movementShare = cycle < 1 ? cycle : 2 - cycle;
  return to.map((side) => side * movementShare) as Vec3;
}

/**
 * Converts a point of the world to the coordinates of an instance: the origin is the center of its bottom,
 * and +Z is its forward direction.
 */
export const toInstanceCoordinates = (
  { position, yaw }: PlacedObjectInstance,
  point: Vec3,
  movementOffset: Vec3,
): Vec3 =>
  rotate(
    [
      point[0] - position[0] - movementOffset[0],
      point[1] - position[1] - movementOffset[1],
      point[2] - position[2] - movementOffset[2],
    ],
    -yaw,
  );

export const getForwardDirection = ({ yaw }: PlacedObjectInstance): Vec3 => rotate([0, 0, 1], yaw);
