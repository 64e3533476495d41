import type { Vec3 } from '../../../src/shared/playground/documentSchemas.ts';
import type { Placed } from '../model/gameFile.ts';

/** One copy of an object, as it stands in the world. */
export interface Piece {
  readonly object: Placed;
  /** 0 for the object itself, then its repeats. */
  readonly index: number;
  /** Bottom-centre. */
  readonly at: Vec3;
  /** Degrees. */
  readonly yaw: number;
}

const turned = ([x, y, z]: Vec3, degrees: number): Vec3 => {
  const angle = (degrees * Math.PI) / 180;
  return [x * Math.cos(angle) + z * Math.sin(angle), y, z * Math.cos(angle) - x * Math.sin(angle)];
};

export const plus = ([a, b, c]: Vec3, [x, y, z]: Vec3): Vec3 => [a + x, b + y, c + z];

const known = new WeakMap<Placed, readonly Piece[]>();

/** The object and its repeats, always the same ones: a turn bends the whole row into a spiral. */
export function piecesOf(object: Placed): readonly Piece[] {
  const pieces = known.get(object) ?? copiesOf(object);
  known.set(object, pieces);
  return pieces;
}

function copiesOf(object: Placed): Piece[] {
  const { count = 1, offset = [0, 0, 0], turn = 0 } = object.behaviors.repeat ?? {};
  const pieces: Piece[] = [];
  let at = object.position;
  for (let index = 0; index < count; index++) {
    pieces.push({ object, index, at, yaw: object.rotation + index * turn });
    at = plus(at, turned(offset, index * turn));
  }
  return pieces;
}

/** Where an object that slides is by now, beside its own place. */
export function slideOf({ behaviors: { move } }: Placed, seconds: number): Vec3 {
  if (!move) return [0, 0, 0];
  const { to = [0, 0, 4], seconds: each = 3 } = move;
  const way = (seconds / each) % 2;
  const share = way < 1 ? way : 2 - way;
  return to.map((side) => side * share) as Vec3;
}

/** The point as the piece sees it, whose own forward is +Z. */
export const within = ({ at, yaw }: Piece, point: Vec3, slide: Vec3): Vec3 =>
  turned([point[0] - at[0] - slide[0], point[1] - at[1] - slide[1], point[2] - at[2] - slide[2]], -yaw);

export const forwardOf = ({ yaw }: Piece): Vec3 => turned([0, 0, 1], yaw);
