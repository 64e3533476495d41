import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import { clamp } from './body.ts';
import { createGlb } from './glb.ts';
import type { Face, Field, Place } from './human.ts';
import { halvesOf, normalsOf, type Surface, type Triangle } from './mesh.ts';
import { lightTowards } from './room.ts';

type Mark = readonly [number, number];

export interface Piece extends Surface {
  /** Places on the picture, for each corner of a triangle; none where it is of one colour */
  uvs?: readonly (readonly Mark[])[];
  /** Of root, neck, head and jaw in each point; without them all hangs on the root. */
  shares?: ArrayLike<number>;
  /** How much light reaches each point, 0 to 1 */
  light?: Field;
  moves?: Readonly<Record<Morph, ArrayLike<number>>>;
  /** Its colours hold the page's light, as it falls while nothing moves: the page has little to work out. */
  isLit?: boolean;
  /** The whole that this is a part of: light falls on it without seams. */
  whole?: readonly Triangle[];
  /** It is drawn once with each. */
  materials: readonly number[];
}

const ANYWHERE: readonly Mark[] = [0, 0, 0].map(() => [0.5, 0.5]);

/** The pictures of glTF begin at the top. */
export const uvsOf = (faces: readonly Face[], place = ([u, v]: Mark): Mark => [u, 1 - v]): Mark[][] =>
  faces.flatMap((face) => halvesOf(face).map((half) => half.map((corner) => place(face.uv[corner]))));

export interface Frame {
  /** From a place in the body to one in the model */
  place(place: Place): Place;
  /** Of a decimetre */
  scale: number;
}

/** Puts a person together: meshes that move with bones and morphs, in the shape that the camera page expects. */
export function createModel(
  { place: inFrame, scale }: Frame,
  joints: Record<'root' | 'neck' | 'head' | 'jaw', Place>,
) {
  const glb = createGlb();
  const bones = new Map<string, number>();
  const inverse: number[] = [];
  let above: { node?: number; place: Place } = { place: [0, 0, 0] };
  for (const [name, joint] of Object.entries(joints)) {
    const place = inFrame(joint);
    const node = glb.node({ name, translation: place.map((value, k) => value - above.place[k]) }, above.node);
    bones.set(name, node);
    above = { node, place };
    inverse.push(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, ...place.map((value) => -value), 1);
  }
  glb.skin([...bones.values()], Float32Array.from(inverse));
  const head = inFrame(joints.head);

  let white: Promise<number> | undefined;

  return {
    material: glb.material,
    /** Of one colour, and drawn by the program that draws cloth: each program costs time before the first picture. */
    async plain(name: string, colour: readonly number[]) {
      white ??= glb.picture(new ImageData(new Uint8ClampedArray(4).fill(255), 1, 1), 1);
      return glb.material(name, { colour, picture: await white, isTwoSided: true, isLit: true });
    },
    picture: glb.picture,
    finish: glb.finish,
    add(name: string, piece: Piece) {
      const { triangles, shares, light, moves, isLit, materials, whole = triangles } = piece;
      const { uvs = triangles.map(() => ANYWHERE) } = piece;
      const { from, marks, index } = split(triangles, uvs);
      const pick = (values: ArrayLike<number>) =>
        from.flatMap((i) => [values[3 * i], values[3 * i + 1], values[3 * i + 2]]);
      const places = from.flatMap((i) =>
        inFrame([piece.points[3 * i], piece.points[3 * i + 1], piece.points[3 * i + 2]]),
      );
      const attributes: Record<string, number> = {
        POSITION: glb.points(Float32Array.from(places)),
        ...(!isLit && { NORMAL: glb.directions(pick(piece.normals)) }),
        TEXCOORD_0: glb.marks(marks),
        JOINTS_0: glb.list(Uint8Array.from(from.flatMap(() => [0, 1, 2, 3])), 'VEC4'),
        WEIGHTS_0: glb.shares(
          from.flatMap((i) => wholeShares([0, 1, 2, 3].map((k) => shares?.[4 * i + k] ?? (k === 0 ? 1 : 0)))),
          'VEC4',
        ),
      };
      if (light || isLit) attributes.COLOR_0 = glb.shares(coloursOf(from, piece), 'VEC4');
      const still = moves && pick(normalsOf(piece.points, whole));
      const targets =
        still &&
        MORPHS.map((morph) => {
          // A blink is whole. Feelings add small shares of moves that partly undo each other, and so must their light.
          const share = morph.startsWith('blink') ? 1 : 0.001;
          const moved = piece.points.map((value, i) => value + share * moves[morph][i]);
          return {
            POSITION: glb.moves(
              pick(moves[morph]).map((value) => value * scale),
              1e-4,
            ),
            ...(!isLit && {
              NORMAL: glb.moves(
                pick(normalsOf(moved, whole)).map((value, i) => (value - still[i]) / share),
                0.12,
              ),
            }),
          };
        });
      const indices = glb.indices(index);
      const mesh = glb.mesh({
        name,
        primitives: materials.map((material) => ({
          attributes,
          indices,
          material,
          ...(targets && { targets }),
        })),
        ...(targets && { extras: { targetNames: MORPHS } }),
      });
      glb.node({ name, mesh, skin: 0 });
    },
    /** What turns by itself in the head: its points are counted from its own place. */
    addToHead(
      name: string,
      at: Place,
      { points, normals, triangles, uvs }: Surface & { uvs: number[] },
      material: number,
    ) {
      const attributes = {
        POSITION: glb.points(Float32Array.from(points, (value) => value * scale)),
        COLOR_0: glb.shares(
          coloursOf([...Array(points.length / 3).keys()], { normals, isLit: true }),
          'VEC4',
        ),
        TEXCOORD_0: glb.marks(uvs),
      };
      const mesh = glb.mesh({
        name,
        primitives: [{ attributes, indices: glb.indices(triangles.flat()), material }],
      });
      glb.node(
        { name, translation: inFrame(at).map((value, k) => value - head[k]), mesh },
        bones.get('head'),
      );
    },
  };
}
export type Model = ReturnType<typeof createModel>;

/** The light on these points */
const coloursOf = (
  from: readonly number[],
  { normals, light, isLit }: Pick<Piece, 'normals' | 'light' | 'isLit'>,
) =>
  from.flatMap((i) => {
    const falling = isLit
      ? lightTowards([normals[3 * i], normals[3 * i + 1], normals[3 * i + 2]])
      : [1, 1, 1];
    return [...falling.map((value) => 255 * clamp(value * (light?.[i] ?? 1))), 255];
  });

/** A point that lies at two places on the picture becomes two. */
function split(triangles: readonly Triangle[], uvs: NonNullable<Piece['uvs']>) {
  const made = new Map<string, number>();
  const from: number[] = [];
  const marks: number[] = [];
  const index = triangles.flatMap((triangle, t) =>
    triangle.map((i, corner) => {
      const mark = uvs[t][corner];
      const id = `${i} ${mark[0].toFixed(5)} ${mark[1].toFixed(5)}`;
      const known = made.get(id);
      if (known !== undefined) return known;
      marks.push(...mark);
      const at = from.push(i) - 1;
      made.set(id, at);
      return at;
    }),
  );
  return { from, marks, index };
}

/** In bytes that add up to 255 */
function wholeShares(shares: readonly number[]): number[] {
  const bytes = shares.map((share) => Math.round(255 * clamp(share)));
  const most = bytes.indexOf(Math.max(...bytes));
  bytes[most] += 255 - bytes.reduce((sum, byte) => sum + byte, 0);
  return bytes;
}
