import { MORPHS } from '../../src/overlays/widgets/puddle_cam/personMoves.ts';
import { type Body, clamp, createHeadBoneWeights, mix, smoothstep } from './body.ts';
import type { Quad, BaseModel, Vector, Points } from './human.ts';
import { computeNormals, type Surface, type Triangle } from './mesh.ts';
import type { PresenterModel } from './model.ts';
import type { PresenterAppearance } from './people.ts';
import { MAX_LIGHT } from './sceneLight.ts';

const RING_COUNT = 18;
const PARTS_PER_RING = 28;

/** Adds the eyes as separate meshes, because the page rotates them. */
export async function addEyes(
  presenterModel: PresenterModel,
  baseModel: BaseModel,
  { points }: Body,
  appearance: PresenterAppearance,
) {
  const texture = await presenterModel.addTexture(
    paintEye(await baseModel.loadPhoto('eye'), appearance),
    0.9,
  );
  const eye = presenterModel.addMaterial('eye', {
    colour: [1, 1, 1].map((value) => value / MAX_LIGHT),
    texture,
    hasBakedLight: true,
  });
  // Use the same kind of material as for brows and lashes: blended, one-sided, and with the light already
  // stored in the vertex colours. Any other kind needs a further shader, which would delay the page's first
  // picture.
  const glint = presenterModel.addMaterial('glint', {
    colour: [1, 1, 1].map((value) => value / MAX_LIGHT),
    texture: await presenterModel.addTexture(paintGlint(), 0.9),
    mode: 'BLEND',
    alpha: appearance.glint ?? 0.8,
    hasBakedLight: true,
  });
  const [eyeball, reflections] = [createEyeBall(), createGlints()];
  for (const side of ['L', 'R']) {
    const { centre, radius } = measureEye(points, baseModel.getQuads(`eye-${side}`));
    const scaleToEye = (all: Points) => all.map((value) => value * radius);
    presenterModel.addToHead(`eye_${side}`, centre, { ...eyeball, points: scaleToEye(eyeball.points) }, eye);
    // Narrowed eyes have smaller reflections, closer to the eye's centre.
    const squintOffsets = scaleToEye(
      reflections.centreOffsets.map(
        (by, i) => -0.5 * by - (i % 3 === 1 ? 0.8 * (reflections.points[i] - by) : 0),
      ),
    );
    const noOffsets = new Float64Array(squintOffsets.length);
    const { triangles, uvs } = reflections;
    presenterModel.addMesh(`glint_${side}`, {
      points: scaleToEye(reflections.points).map((value, i) => value + centre[i % 3]),
      normals: noOffsets.map((_, i) => Number(i % 3 === 2)),
      triangles,
      uvs: triangles.map((corners) => corners.map((i) => [uvs[2 * i], uvs[2 * i + 1]] as const)),
      boneWeights: createHeadBoneWeights(squintOffsets.length / 3),
      morphOffsets: Object.fromEntries(
        MORPHS.map((name) => [name, name === `squint_${side}` ? squintOffsets : noOffsets]),
      ) as Body['morphOffsets'],
      hasBakedLight: true,
      // Makes the vertex colours white, so that the reflections are equally bright in any light.
      receivedLight: new Float64Array(squintOffsets.length / 3).fill(10),
      materials: [glint],
    });
  }
}

/** Finds the centre and radius of an eyeball on the body. */
function measureEye(body: Points, quads: readonly Quad[]): { centre: Vector; radius: number } {
  const eyePoints = quads.flatMap(({ corners }) => corners);
  const range = (k: number) => {
    const all = eyePoints.map((i) => body[3 * i + k]);
    return [Math.min(...all), Math.max(...all)];
  };
  const [[left, right], [low, high], [, front]] = [range(0), range(1), range(2)];
  const radius = (right - left + high - low) / 4;
  return { centre: [(left + right) / 2, (low + high) / 2, front - 1.04 * radius], radius };
}

/** Creates an eyeball with a radius of 1 that looks forward. The cornea bulges over the iris. */
function createEyeBall(): Surface & { uvs: number[] } {
  const points: number[] = [];
  const uvs: number[] = [];
  const triangles: Triangle[] = [];
  for (let ring = 0; ring <= RING_COUNT; ring++)
    for (let part = 0; part <= PARTS_PER_RING; part++) {
      const [polarAngle, angle] = [(ring / RING_COUNT) * 1.9, (part / PARTS_PER_RING) * 2 * Math.PI];
      const bulge = 1 + 0.05 * (1 - smoothstep(0.25, 0.62, polarAngle));
      // Make the eyeball a little wider than high, so that it fills the corners of the eye.
      const widening = 1 + 0.14 * smoothstep(0.6, 1.3, polarAngle);
      points.push(
        Math.sin(polarAngle) * Math.cos(angle) * bulge * widening,
        Math.sin(polarAngle) * Math.sin(angle) * bulge,
        Math.cos(polarAngle) * bulge,
      );
      const uvRadius = 0.49 * (polarAngle < Math.PI / 2 ? Math.sin(polarAngle) : 1);
      uvs.push(0.5 + uvRadius * Math.cos(angle), 0.5 - uvRadius * Math.sin(angle));
      if (ring === RING_COUNT || part === PARTS_PER_RING) continue;
      const point = ring * (PARTS_PER_RING + 1) + part;
      triangles.push(
        [point, point + PARTS_PER_RING + 1, point + 1],
        [point + 1, point + PARTS_PER_RING + 1, point + PARTS_PER_RING + 2],
      );
    }
  const positions = Float64Array.from(points);
  const normals = computeNormals(positions, triangles);
  for (let ring = 0; ring <= RING_COUNT; ring++) {
    const [first, last] = [
      3 * ring * (PARTS_PER_RING + 1),
      3 * (ring * (PARTS_PER_RING + 1) + PARTS_PER_RING),
    ];
    for (let k = 0; k < 3; k++)
      normals[first + k] = normals[last + k] = (normals[first + k] + normals[last + k]) / 2;
  }
  for (let part = 0; part <= PARTS_PER_RING; part++) normals.set([0, 0, 1], 3 * part);
  return { points: positions, normals, triangles, uvs };
}

/** Creates the reflections of two lamps in an eye. They don't move when the eye rotates. */
function createGlints(): { points: Points; centreOffsets: Points; triangles: Triangle[]; uvs: number[] } {
  const points: number[] = [];
  /** The offset of each point from the centre of its reflection. */
  const centreOffsets: number[] = [];
  const uvs: number[] = [];
  const triangles: Triangle[] = [];
  for (const [x, y, size] of [
    [-0.16, 0.2, 0.14],
    [0.2, -0.19, 0.07],
  ]) {
    const firstPoint = points.length / 3;
    const z = Math.sqrt(1.05 ** 2 - x * x - y * y) + 0.03;
    for (const [u, v] of [
      [-1, -1],
      [1, -1],
      [1, 1],
      [-1, 1],
    ]) {
      points.push(x + size * u, y + size * v, z);
      centreOffsets.push(size * u, size * v, 0);
      uvs.push(0.5 + 0.5 * u, 0.5 - 0.5 * v);
    }
    triangles.push(
      [firstPoint, firstPoint + 1, firstPoint + 2],
      [firstPoint, firstPoint + 2, firstPoint + 3],
    );
  }
  return {
    points: Float64Array.from(points),
    centreOffsets: Float64Array.from(centreOffsets),
    triangles,
    uvs,
  };
}

/** Paints a round light with a soft edge. */
function paintGlint(): ImageData {
  const SIZE = 64;
  const image = new ImageData(SIZE, SIZE);
  for (let pixel = 0; pixel < SIZE * SIZE; pixel++) {
    const distance = Math.hypot((pixel % SIZE) - 31.5, Math.floor(pixel / SIZE) - 31.5) / 32;
    image.data.set([255, 250, 242, 255 * smoothstep(0.95, 0.5, distance)], 4 * pixel);
  }
  return image;
}

/**
 * Paints an eye in the person's colours. The source is a photo of an eye from the base model: its iris is at
 * x 361 and y 152, and 61 pixels wide.
 */
function paintEye(
  { data, width }: ImageData,
  { iris, eyeWhite, irisSize = 0.47 }: PresenterAppearance,
): ImageData {
  const SIZE = 256;
  const image = new ImageData(SIZE, SIZE);
  for (let y = 0; y < SIZE; y++)
    for (let x = 0; x < SIZE; x++) {
      const [dx, dy] = [x, y].map((at) => ((at + 0.5) / SIZE - 0.5) * 2);
      const distance = Math.hypot(dx, dy);
      const photoDistance =
        distance < irisSize ? (distance / irisSize) * 61 : 61 + ((distance - irisSize) / (1 - irisSize)) * 70;
      const [sx, sy] = [361 + (dx / distance) * photoDistance, 152 + (dy / distance) * photoDistance].map(
        (at) => clamp(Math.round(at), 0, 511),
      );
      const offset = 4 * (sy * width + sx);
      const isIris = 1 - smoothstep(irisSize - 0.03, irisSize + 0.03, distance);
      // The upper eyelid and its lashes throw a shadow on the eye.
      const shade =
        mix(1, 0.5, smoothstep(0.05, -0.46, dy)) * (1 - 0.3 * smoothstep(0.5, 0.95, Math.abs(dx)));
      // The white of the eye is pink near the corners.
      const pink = 0.25 * smoothstep(0.6, 0.95, Math.abs(dx));
      const grey = 0.3 * data[offset] + 0.59 * data[offset + 1] + 0.11 * data[offset + 2];
      const light =
        clamp(0.55 + grey / 75, 0.4, 2) *
        mix(0.1, 1, smoothstep(0.36, 0.44, distance / irisSize)) *
        (1 - 0.6 * smoothstep(0.86, 1, distance / irisSize)) *
        mix(0.55, 0.95, smoothstep(-0.2, 0.6, dy / irisSize));
      const rgb = eyeWhite.map(
        (value, k) =>
          shade *
          mix(mix(mix(value, data[offset + k], 0.3), [205, 135, 125][k], pink), iris[k] * light, isIris),
      );
      // The vertex colours contain the light as a share of `MAX_LIGHT`, which darkens the eye. So make its
      // texture brighter by the same factor.
      image.data.set([...rgb.map((value) => value * MAX_LIGHT ** (1 / 2.2)), 255], 4 * (y * SIZE + x));
    }
  return image;
}
