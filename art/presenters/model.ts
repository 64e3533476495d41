import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/personMoves.ts';
import { clamp } from './body.ts';
import { createGlb } from './glb.ts';
import type { Quad, PointValues, Vector } from './human.ts';
import { splitQuad, computeNormals, type Surface, type Triangle } from './mesh.ts';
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
  boneWeights?: ArrayLike<number>;
  /** How much light reaches each point, from 0 to 1. */
  light?: PointValues;
  /** For each morph, how far it moves every point. */
  morphOffsets?: Readonly<Record<Morph, ArrayLike<number>>>;
  /** The vertex colours contain the page's light, so that the page doesn't have to compute it. */
  isLit?: boolean;
  /**
   * The triangles of the whole surface, if this mesh is only a part of it. The normals are computed from all
   * of them, so that no seam is visible.
   */
  wholeSurface?: readonly Triangle[];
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
  toUv = ([u, v]: PicturePoint): PicturePoint => [u, 1 - v],
): PicturePoint[][] =>
  faces.flatMap((face) => splitQuad(face).map((half) => half.map((corner) => toUv(face.uv[corner]))));

export interface ModelFrame {
  /** Converts a position on the body into one in the model. */
  toModel(place: Vector): Vector;
  /** The length of a decimetre in the model. */
  scale: number;
}

/**
 * Creates an empty model with four bones, to which meshes are added. Names and bones are those that the
 * presenters' page expects.
 */
export function createModel(
  { toModel, scale }: ModelFrame,
  joints: Record<'root' | 'neck' | 'head' | 'jaw', Vector>,
) {
  const glb = createGlb();
  const bones = new Map<string, number>();
  const inverseMatrices: number[] = [];
  let parent: { node?: number; position: Vector } = { position: [0, 0, 0] };
  for (const [name, joint] of Object.entries(joints)) {
    const position = toModel(joint);
    const node = glb.addNode(
      { name, translation: position.map((value, k) => value - parent.position[k]) },
      parent.node,
    );
    bones.set(name, node);
    parent = { node, position };
    inverseMatrices.push(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, ...position.map((value) => -value), 1);
  }
  glb.addSkin([...bones.values()], Float32Array.from(inverseMatrices));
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
    addMesh(name: string, part: MeshPart) {
      const {
        triangles,
        boneWeights,
        light,
        morphOffsets,
        isLit,
        materials,
        wholeSurface = triangles,
      } = part;
      const { uvs = triangles.map(() => PICTURE_CENTRE) } = part;
      const { sourcePoints, flatUvs, triangleIndices } = splitVertices(triangles, uvs);
      const pickVectors = (values: ArrayLike<number>) =>
        sourcePoints.flatMap((i) => [values[3 * i], values[3 * i + 1], values[3 * i + 2]]);
      const positions = sourcePoints.flatMap((i) =>
        toModel([part.points[3 * i], part.points[3 * i + 1], part.points[3 * i + 2]]),
      );
      const attributes: Record<string, number> = {
        POSITION: glb.addPoints(Float32Array.from(positions)),
        ...(!isLit && { NORMAL: glb.addNormals(pickVectors(part.normals)) }),
        TEXCOORD_0: glb.addUvs(flatUvs),
        JOINTS_0: glb.addList(Uint8Array.from(sourcePoints.flatMap(() => [0, 1, 2, 3])), 'VEC4'),
        WEIGHTS_0: glb.addNormalizedBytes(
          sourcePoints.flatMap((i) =>
            toBytes([0, 1, 2, 3].map((k) => boneWeights?.[4 * i + k] ?? (k === 0 ? 1 : 0))),
          ),
          'VEC4',
        ),
      };
      if (light || isLit)
        attributes.COLOR_0 = glb.addNormalizedBytes(getVertexColours(sourcePoints, part), 'VEC4');
      const restNormals = morphOffsets && pickVectors(computeNormals(part.points, wholeSurface));
      const targets =
        restNormals &&
        MORPHS.map((morph) => {
          // How do the normals change with a morph? The page blinks completely, so compute them for the whole
          // movement. Of all other morphs, feelings use only small shares: compute the change for a tiny
          // share and scale it up.
          const share = morph.startsWith('blink') ? 1 : 0.001;
          const movedPoints = part.points.map((value, i) => value + share * morphOffsets[morph][i]);
          return {
            POSITION: glb.addOffsets(
              pickVectors(morphOffsets[morph]).map((value) => value * scale),
              1e-4,
            ),
            ...(!isLit && {
              NORMAL: glb.addOffsets(
                pickVectors(computeNormals(movedPoints, wholeSurface)).map(
                  (value, i) => (value - restNormals[i]) / share,
                ),
                0.12,
              ),
            }),
          };
        });
      const indices = glb.addIndices(triangleIndices);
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
        COLOR_0: glb.addNormalizedBytes(
          getVertexColours([...Array(points.length / 3).keys()], { normals, isLit: true }),
          'VEC4',
        ),
        TEXCOORD_0: glb.addUvs(uvs),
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
  sourcePoints: readonly number[],
  { normals, light, isLit }: Pick<MeshPart, 'normals' | 'light' | 'isLit'>,
) =>
  sourcePoints.flatMap((i) => {
    const pageLight = isLit
      ? getPageLight([normals[3 * i], normals[3 * i + 1], normals[3 * i + 2]])
      : [1, 1, 1];
    return [...pageLight.map((value) => 255 * clamp(value * (light?.[i] ?? 1))), 255];
  });

/** Duplicates points that have several positions on the picture, because a vertex can have only one. */
function splitVertices(triangles: readonly Triangle[], uvs: NonNullable<MeshPart['uvs']>) {
  const vertexByKey = new Map<string, number>();
  const sourcePoints: number[] = [];
  const flatUvs: number[] = [];
  const triangleIndices = triangles.flatMap((triangle, t) =>
    triangle.map((i, corner) => {
      const uv = uvs[t][corner];
      const key = `${i} ${uv[0].toFixed(5)} ${uv[1].toFixed(5)}`;
      const knownVertex = vertexByKey.get(key);
      if (knownVertex !== undefined) return knownVertex;
      flatUvs.push(...uv);
      const vertex = sourcePoints.push(i) - 1;
      vertexByKey.set(key, vertex);
      return vertex;
    }),
  );
  return { sourcePoints, flatUvs, triangleIndices };
}

/** Converts four shares to bytes. They always add up to 255. */
function toBytes(shares: readonly number[]): number[] {
  const bytes = shares.map((share) => Math.round(255 * clamp(share)));
  const largestIndex = bytes.indexOf(Math.max(...bytes));
  bytes[largestIndex] += 255 - bytes.reduce((sum, byte) => sum + byte, 0);
  return bytes;
}
