import { MORPHS, type Morph } from '../../src/overlays/widgets/puddle_cam/personMoves.ts';
import { clamp } from './body.ts';
import { createGlb } from './glb.ts';
import type { Quad, PointValues, Vector } from './human.ts';
import { splitQuad, computeNormals, type Surface, type Triangle } from './mesh.ts';
import { getSceneLightOnSurface } from './sceneLight.ts';

type TexturePoint = readonly [number, number];

/** A mesh to add to the model. Its surface may be a part of a larger one, such as the neck of the skin. */
export interface MeshPart extends Surface {
  /** The positions of each triangle's corners on the texture. Not needed for a single colour. */
  uvs?: readonly (readonly TexturePoint[])[];
  /**
   * Four bone weights for each point: root, neck, head and jaw. Without them, the mesh moves only with the
   * root.
   */
  boneWeights?: ArrayLike<number>;
  /** How much light reaches each point, from 0 to 1. */
  receivedLight?: PointValues;
  /** For each morph, how far it moves every point. */
  morphOffsets?: Readonly<Record<Morph, ArrayLike<number>>>;
  /** The light is already stored in the vertex colours, so that the page doesn't have to compute it. */
  hasBakedLight?: boolean;
  /**
   * The triangles of the whole surface, if this mesh is only a part of it. The normals are computed from all
   * of them, so that no seam is visible.
   */
  trianglesForNormals?: readonly Triangle[];
  /** The mesh is drawn once with each of these materials. */
  materials: readonly number[];
}

const TEXTURE_CENTRE: readonly TexturePoint[] = [0, 0, 0].map(() => [0.5, 0.5]);

/**
 * Returns the texture coordinates of each triangle's corners. In glTF files, they are counted from the top.
 */
export const getUvs = (
  quads: readonly Quad[],
  toUv = ([u, v]: TexturePoint): TexturePoint => [u, 1 - v],
): TexturePoint[][] =>
  quads.flatMap((quad) => splitQuad(quad).map((half) => half.map((corner) => toUv(quad.uv[corner]))));

/** Converts positions and lengths from decimetres of the body to units of the `.glb` model. */
export interface BodyToModelConversion {
  /** Converts a position on the body into one in the model. */
  toModel(bodyPosition: Vector): Vector;
  /** How many units of the model a decimetre of the body has. */
  scale: number;
}

/**
 * Creates an empty `.glb` model with four bones, to which meshes are added. Names and bones are those that
 * the presenters' page expects.
 */
export function createModelWithBones(
  { toModel, scale }: BodyToModelConversion,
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
      white ??= glb.addTexture(new ImageData(new Uint8ClampedArray(4).fill(255), 1, 1), 1);
      return glb.addMaterial(name, { colour, texture: await white, isTwoSided: true, hasBakedLight: true });
    },
    addTexture: glb.addTexture,
    finish: glb.finish,
    addMesh(name: string, part: MeshPart) {
      const {
        triangles,
        boneWeights,
        receivedLight,
        morphOffsets,
        hasBakedLight,
        materials,
        trianglesForNormals = triangles,
      } = part;
      const { uvs = triangles.map(() => TEXTURE_CENTRE) } = part;
      const { sourcePoints, flatUvs, triangleIndices } = splitVertices(triangles, uvs);
      const pickVectors = (values: ArrayLike<number>) =>
        sourcePoints.flatMap((i) => [values[3 * i], values[3 * i + 1], values[3 * i + 2]]);
      const positions = sourcePoints.flatMap((i) =>
        toModel([part.points[3 * i], part.points[3 * i + 1], part.points[3 * i + 2]]),
      );
      const attributes: Record<string, number> = {
        POSITION: glb.addPoints(Float32Array.from(positions)),
        ...(!hasBakedLight && { NORMAL: glb.addNormals(pickVectors(part.normals)) }),
        TEXCOORD_0: glb.addUvs(flatUvs),
        JOINTS_0: glb.addList(Uint8Array.from(sourcePoints.flatMap(() => [0, 1, 2, 3])), 'VEC4'),
        WEIGHTS_0: glb.addNormalizedBytes(
          sourcePoints.flatMap((i) =>
            toBytes([0, 1, 2, 3].map((k) => boneWeights?.[4 * i + k] ?? (k === 0 ? 1 : 0))),
          ),
          'VEC4',
        ),
      };
      if (receivedLight || hasBakedLight)
        attributes.COLOR_0 = glb.addNormalizedBytes(getVertexColours(sourcePoints, part), 'VEC4');
      const restNormals = morphOffsets && pickVectors(computeNormals(part.points, trianglesForNormals));
      const targets =
        restNormals &&
        MORPHS.map((morph) => {
          // Compute how each morph changes the normals. The page uses the whole movement only for blinking.
          // Feelings use small shares of all other morphs, so compute the change for a tiny share and scale
          // it up.
          const share = morph.startsWith('blink') ? 1 : 0.001;
          const movedPoints = part.points.map((value, i) => value + share * morphOffsets[morph][i]);
          return {
            POSITION: glb.addOffsets(
              pickVectors(morphOffsets[morph]).map((value) => value * scale),
              1e-4,
            ),
            ...(!hasBakedLight && {
              NORMAL: glb.addOffsets(
                pickVectors(computeNormals(movedPoints, trianglesForNormals)).map(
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
          getVertexColours([...Array(points.length / 3).keys()], { normals, hasBakedLight: true }),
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
export type PresenterModel = ReturnType<typeof createModelWithBones>;

/** Returns the vertex colours, which contain the light. */
const getVertexColours = (
  sourcePoints: readonly number[],
  { normals, receivedLight, hasBakedLight }: Pick<MeshPart, 'normals' | 'receivedLight' | 'hasBakedLight'>,
) =>
  sourcePoints.flatMap((i) => {
    const sceneLight = hasBakedLight
      ? getSceneLightOnSurface([normals[3 * i], normals[3 * i + 1], normals[3 * i + 2]])
      : [1, 1, 1];
    return [...sceneLight.map((value) => 255 * clamp(value * (receivedLight?.[i] ?? 1))), 255];
  });

/** Duplicates points that have several texture coordinates (uv), because a vertex can have only one. */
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
