import type { Vec3 } from '../../../src/shared/playground/documentSchemas.ts';
import type { PlacedObject } from '../model/gameFile.ts';

/** One copy of an object in the world. With the behavior `repeat`, an object has several. */
export interface Piece {
  readonly object: PlacedObject;
  /** 0 for the object itself, 1 for its first repeat and so on. */
  readonly index: number;
  /** The center of the bottom. */
  readonly position: Vec3;
  /** The direction in degrees. At 0, the piece faces +Z. */
  readonly yaw: number;
}

const rotate = ([x, y, z]: Vec3, degrees: number): Vec3 => {
  const angle = (degrees * Math.PI) / 180;
  return [x * Math.cos(angle) + z * Math.sin(angle), y, z * Math.cos(angle) - x * Math.sin(angle)];
};

export const addVectors = ([a, b, c]: Vec3, [x, y, z]: Vec3): Vec3 => [a + x, b + y, c + z];

const piecesByObject = new WeakMap<PlacedObject, readonly Piece[]>();

/**
 * Returns the pieces of an object. For the same object, these are always the same JavaScript objects. With a
 * turn, the row of repeats becomes a spiral.
 */
export function getPieces(object: PlacedObject): readonly Piece[] {
  const pieces = piecesByObject.get(object) ?? createPieces(object);
  piecesByObject.set(object, pieces);
  return pieces;
}

function createPieces(object: PlacedObject): Piece[] {
  const { count = 1, offset = [0, 0, 0], turn = 0 } = object.behaviors.repeat ?? {};
  const pieces: Piece[] = [];
  let position = object.position;
  for (let index = 0; index < count; index++) {
    pieces.push({ object, index, position, yaw: object.rotation + index * turn });
    position = addVectors(position, rotate(offset, index * turn));
  }
  return pieces;
}

/** Returns how far a sliding object is from its original position at this time. */
export function getSlideOffset({ behaviors: { move } }: PlacedObject, seconds: number): Vec3 {
  if (!move) return [0, 0, 0];
  const { to = [0, 0, 4], seconds: slideSeconds = 3 } = move;
  const cycle = (seconds / slideSeconds) % 2;
  const share = cycle < 1 ? cycle : 2 - cycle;
  return to.map((side) => side * share) as Vec3;
}

/**
 * Converts a point to the coordinates of a piece: the origin is the center of its bottom, and +Z is its
 * forward direction.
 */
export const toPieceSpace = ({ position, yaw }: Piece, point: Vec3, slide: Vec3): Vec3 =>
  rotate(
    [point[0] - position[0] - slide[0], point[1] - position[1] - slide[1], point[2] - position[2] - slide[2]],
    -yaw,
  );

export const getForward = ({ yaw }: Piece): Vec3 => rotate([0, 0, 1], yaw);
