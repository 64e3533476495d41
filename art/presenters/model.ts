import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import { clamp } from './body.ts';
import { createGlb } from './glb.ts';
import type { Quad, PointValues, Vector } from './human.ts';
import { getHalves, computeNormals, type Surface, type Triangle } from './mesh.ts';
import { getPageLight } from './pageLight.ts';

type PicturePoint = readonly [number, number];

/** A mesh to add to the model. */
export interface MeshPart extends Surface {
  /** The positions of each triangle's corners on the picture. Not needed for a single colour. */
  uvs?: readonly (readonly PicturePoint[])[];
  /**
   * Four bone weights for each point: root, neck, head and jaw. Without them, the mesh moves only with the
   * root.
   */
  shares?: ArrayLike<number>;
  /** How much light reaches each point, from 0 to 1. */
  light?: PointValues;
  /** For each morph, how far it moves every point. */
  moves?: Readonly<Record<Morph, ArrayLike<number>>>;
  /** The vertex colours contain the page's light, so that the page doesn't have to compute it. */
  isLit?: boolean;
  /**
   * The triangles of the whole surface, if this mesh is only a part of it. The normals are computed from all
   * of them, so that no seam is visible.
   */
  whole?: readonly Triangle[];
  /** The mesh is drawn once with each of these materials. */
  materials: readonly number[];
}

const PICTURE_CENTRE: readonly PicturePoint[] = [0, 0, 0].map(() => [0.5, 0.5]);

/**
 * Returns the positions of each triangle's corners on the picture. They are counted from the top, as glTF
 * files need it.
 */
export const getUvs = (
  faces: readonly Quad[],
  place = ([u, v]: PicturePoint): PicturePoint => [u, 1 - v],
): PicturePoint[][] =>
  faces.flatMap((face) => getHalves(face).map((half) => half.map((corner) => place(face.uv[corner]))));

export interface ModelFrame {
  /** Converts a position on the body into one in the model. */
  place(place: Vector): Vector;
  /** The length of a decimetre in the model. */
  scale: number;
}

/**
 * Creates an empty model with four bones, to which meshes are added. Names and bones are those that the
 * presenters' page expects.
 */
export function createModel(
  { place: toModel, scale }: ModelFrame,
  joints: Record<'root' | 'neck' | 'head' | 'jaw', Vector>,
) {
  const glb = createGlb();
  const bones = new Map<string, number>();
  const inverse: number[] = [];
  let above: { node?: number; place: Vector } = { place: [0, 0, 0] };
  for (const [name, joint] of Object.entries(joints)) {
    const place = toModel(joint);
    const node = glb.addNode(
      { name, translation: place.map((value, k) => value - above.place[k]) },
      above.node,
    );
    bones.set(name, node);
    above = { node, place };
    inverse.push(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, ...place.map((value) => -value), 1);
  }
  glb.addSkin([...bones.values()], Float32Array.from(inverse));
  const head = toModel(joints.head);

  let white: Promise<number> | undefined;

  return {
    addMaterial: glb.addMaterial,
    /**
     * Creates a material with a single colour. It uses the same shader as the clothes: each further shader
     * would delay the page's first picture.
     */
    async addPlainMaterial(name: string, colour: readonly number[]) {
      white ??= glb.addPicture(new ImageData(new Uint8ClampedArray(4).fill(255), 1, 1), 1);
      return glb.addMaterial(name, { colour, picture: await white, isTwoSided: true, isLit: true });
    },
    addPicture: glb.addPicture,
    finish: glb.finish,
    addMesh(name: string, piece: MeshPart) {
      const { triangles, shares, light, moves, isLit, materials, whole = triangles } = piece;
      const { uvs = triangles.map(() => PICTURE_CENTRE) } = piece;
      const { from, marks, index } = splitVertices(triangles, uvs);
      const pickVectors = (values: ArrayLike<number>) =>
        from.flatMap((i) => [values[3 * i], values[3 * i + 1], values[3 * i + 2]]);
      const places = from.flatMap((i) =>
        toModel([piece.points[3 * i], piece.points[3 * i + 1], piece.points[3 * i + 2]]),
      );
      const attributes: Record<string, number> = {
        POSITION: glb.addPoints(Float32Array.from(places)),
        ...(!isLit && { NORMAL: glb.addNormals(pickVectors(piece.normals)) }),
        TEXCOORD_0: glb.addPicturePoints(marks),
        JOINTS_0: glb.addList(Uint8Array.from(from.flatMap(() => [0, 1, 2, 3])), 'VEC4'),
        WEIGHTS_0: glb.addShares(
          from.flatMap((i) => toBytes([0, 1, 2, 3].map((k) => shares?.[4 * i + k] ?? (k === 0 ? 1 : 0)))),
          'VEC4',
        ),
      };
      if (light || isLit) attributes.COLOR_0 = glb.addShares(getVertexColours(from, piece), 'VEC4');
      const restNormals = moves && pickVectors(computeNormals(piece.points, whole));
      const targets =
        restNormals &&
        MORPHS.map((morph) => {
          // How do the normals change with a morph? The page blinks completely, so compute them for the whole
          // movement. Of all other morphs, feelings use only small shares: compute the change for a tiny
          // share and scale it up.
          const share = morph.startsWith('blink') ? 1 : 0.001;
          const moved = piece.points.map((value, i) => value + share * moves[morph][i]);
          return {
            POSITION: glb.addOffsets(
              pickVectors(moves[morph]).map((value) => value * scale),
              1e-4,
            ),
            ...(!isLit && {
              NORMAL: glb.addOffsets(
                pickVectors(computeNormals(moved, whole)).map((value, i) => (value - restNormals[i]) / share),
                0.12,
              ),
            }),
          };
        });
      const indices = glb.addIndices(index);
      const mesh = glb.addMesh({
        name,
        primitives: materials.map((material) => ({
          attributes,
          indices,
          material,
          ...(targets && { targets }),
        })),
        ...(targets && { extras: { targetNames: MORPHS } }),
      });
      glb.addNode({ name, mesh, skin: 0 });
    },
    /** Adds a mesh that the page rotates within the head, such as an eye. Its points are relative to `at`. */
    addToHead(
      name: string,
      at: Vector,
      { points, normals, triangles, uvs }: Surface & { uvs: number[] },
      material: number,
    ) {
      const attributes = {
        POSITION: glb.addPoints(Float32Array.from(points, (value) => value * scale)),
        COLOR_0: glb.addShares(
          getVertexColours([...Array(points.length / 3).keys()], { normals, isLit: true }),
          'VEC4',
        ),
        TEXCOORD_0: glb.addPicturePoints(uvs),
      };
      const mesh = glb.addMesh({
        name,
        primitives: [{ attributes, indices: glb.addIndices(triangles.flat()), material }],
      });
      glb.addNode(
        { name, translation: toModel(at).map((value, k) => value - head[k]), mesh },
        bones.get('head'),
      );
    },
  };
}
export type PresenterModel = ReturnType<typeof createModel>;

/** Returns the vertex colours, which contain the light. */
const getVertexColours = (
  from: readonly number[],
  { normals, light, isLit }: Pick<MeshPart, 'normals' | 'light' | 'isLit'>,
) =>
  from.flatMap((i) => {
    const pageLight = isLit
      ? getPageLight([normals[3 * i], normals[3 * i + 1], normals[3 * i + 2]])
      : [1, 1, 1];
    return [...pageLight.map((value) => 255 * clamp(value * (light?.[i] ?? 1))), 255];
  });

/** Duplicates points that have several positions on the picture, because a vertex can have only one. */
function splitVertices(triangles: readonly Triangle[], uvs: NonNullable<MeshPart['uvs']>) {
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

/** Converts four shares to bytes. They always add up to 255. */
function toBytes(shares: readonly number[]): number[] {
  const bytes = shares.map((share) => Math.round(255 * clamp(share)));
  const most = bytes.indexOf(Math.max(...bytes));
  bytes[most] += 255 - bytes.reduce((sum, byte) => sum + byte, 0);
  return bytes;
}
