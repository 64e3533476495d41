import { MORPHS } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import { type Body, clamp, createHeadWeights, mix, smoothstep } from './body.ts';
import type { Quad, HumanModel, Vector, Points } from './human.ts';
import { computeNormals, type Surface, type Triangle } from './mesh.ts';
import type { PresenterModel } from './model.ts';
import type { Person } from './people.ts';
import { MAX_LIGHT } from './pageLight.ts';

const RING_COUNT = 18;
const PARTS_PER_RING = 28;

/** Adds the eyes as separate meshes, because the page rotates them. */
export async function addEyes(model: PresenterModel, human: HumanModel, { points }: Body, person: Person) {
  const picture = await model.addPicture(paintEye(await human.loadPicture('eye'), person), 0.9);
  const eye = model.addMaterial('eye', {
    colour: [1, 1, 1].map((value) => value / MAX_LIGHT),
    picture,
    isLit: true,
  });
  // Blended, unlit and with one side, like brows and lashes: so the page needs no further shader.
  const glint = model.addMaterial('glint', {
    colour: [1, 1, 1].map((value) => value / MAX_LIGHT),
    picture: await model.addPicture(paintGlint(), 0.9),
    mode: 'BLEND',
    alpha: person.glint ?? 0.8,
    isLit: true,
  });
  const [ball, lamps] = [createEyeBall(), createGlints()];
  for (const side of ['L', 'R']) {
    const { centre, radius } = measureEye(points, human.getFaces(`eye-${side}`));
    const scaleToEye = (all: Points) => all.map((value) => value * radius);
    model.addToHead(`eye_${side}`, centre, { ...ball, points: scaleToEye(ball.points) }, eye);
    // Narrowed eyes have smaller reflections, closer to the eye's centre.
    const squintOffsets = scaleToEye(
      lamps.spread.map((by, i) => -0.5 * by - (i % 3 === 1 ? 0.8 * (lamps.points[i] - by) : 0)),
    );
    const noOffsets = new Float64Array(squintOffsets.length);
    const { triangles, uvs } = lamps;
    model.addMesh(`glint_${side}`, {
      points: scaleToEye(lamps.points).map((value, i) => value + centre[i % 3]),
      normals: noOffsets.map((_, i) => Number(i % 3 === 2)),
      triangles,
      uvs: triangles.map((corners) => corners.map((i) => [uvs[2 * i], uvs[2 * i + 1]] as const)),
      shares: createHeadWeights(squintOffsets.length / 3),
      moves: Object.fromEntries(
        MORPHS.map((name) => [name, name === `squint_${side}` ? squintOffsets : noOffsets]),
      ) as Body['moves'],
      isLit: true,
      // Reflections always have the full brightness.
      light: new Float64Array(squintOffsets.length / 3).fill(10),
      materials: [glint],
    });
  }
}

/** Finds the centre and radius of an eyeball on the body. */
function measureEye(body: Points, faces: readonly Quad[]): { centre: Vector; radius: number } {
  const corners = faces.flatMap(({ at }) => at);
  const range = (k: number) => {
    const all = corners.map((i) => body[3 * i + k]);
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
      const [away, round] = [(ring / RING_COUNT) * 1.9, (part / PARTS_PER_RING) * 2 * Math.PI];
      const bulge = 1 + 0.05 * (1 - smoothstep(0.25, 0.62, away));
      // Make the eyeball a little wider than high, so that it fills the corners of the eye.
      const broad = 1 + 0.14 * smoothstep(0.6, 1.3, away);
      points.push(
        Math.sin(away) * Math.cos(round) * bulge * broad,
        Math.sin(away) * Math.sin(round) * bulge,
        Math.cos(away) * bulge,
      );
      const wide = 0.49 * (away < Math.PI / 2 ? Math.sin(away) : 1);
      uvs.push(0.5 + wide * Math.cos(round), 0.5 - wide * Math.sin(round));
      if (ring === RING_COUNT || part === PARTS_PER_RING) continue;
      const at = ring * (PARTS_PER_RING + 1) + part;
      triangles.push(
        [at, at + PARTS_PER_RING + 1, at + 1],
        [at + 1, at + PARTS_PER_RING + 1, at + PARTS_PER_RING + 2],
      );
    }
  const places = Float64Array.from(points);
  const normals = computeNormals(places, triangles);
  for (let ring = 0; ring <= RING_COUNT; ring++) {
    const [first, last] = [
      3 * ring * (PARTS_PER_RING + 1),
      3 * (ring * (PARTS_PER_RING + 1) + PARTS_PER_RING),
    ];
    for (let k = 0; k < 3; k++)
      normals[first + k] = normals[last + k] = (normals[first + k] + normals[last + k]) / 2;
  }
  for (let part = 0; part <= PARTS_PER_RING; part++) normals.set([0, 0, 1], 3 * part);
  return { points: places, normals, triangles, uvs };
}

/** Creates the reflections of two lamps in an eye. They don't move when the eye rotates. */
function createGlints(): { points: Points; spread: Points; triangles: Triangle[]; uvs: number[] } {
  const points: number[] = [];
  /** The offset of each point from the centre of its reflection. */
  const spread: number[] = [];
  const uvs: number[] = [];
  const triangles: Triangle[] = [];
  for (const [x, y, size] of [
    [-0.16, 0.2, 0.14],
    [0.2, -0.19, 0.07],
  ]) {
    const first = points.length / 3;
    const z = Math.sqrt(1.05 ** 2 - x * x - y * y) + 0.03;
    for (const [u, v] of [
      [-1, -1],
      [1, -1],
      [1, 1],
      [-1, 1],
    ]) {
      points.push(x + size * u, y + size * v, z);
      spread.push(size * u, size * v, 0);
      uvs.push(0.5 + 0.5 * u, 0.5 - 0.5 * v);
    }
    triangles.push([first, first + 1, first + 2], [first, first + 2, first + 3]);
  }
  return { points: Float64Array.from(points), spread: Float64Array.from(spread), triangles, uvs };
}

/** Paints a round light with a soft edge. */
function paintGlint(): ImageData {
  const SIZE = 64;
  const image = new ImageData(SIZE, SIZE);
  for (let at = 0; at < SIZE * SIZE; at++) {
    const away = Math.hypot((at % SIZE) - 31.5, Math.floor(at / SIZE) - 31.5) / 32;
    image.data.set([255, 250, 242, 255 * smoothstep(0.95, 0.5, away)], 4 * at);
  }
  return image;
}

/**
 * Paints an eye in the person's colours. The source is a photo of an eye from the free model: its iris is at
 * x 361 and y 152, and 61 pixels wide.
 */
function paintEye({ data, width }: ImageData, { iris, white, irisSize = 0.47 }: Person): ImageData {
  const SIZE = 256;
  const image = new ImageData(SIZE, SIZE);
  for (let y = 0; y < SIZE; y++)
    for (let x = 0; x < SIZE; x++) {
      const [dx, dy] = [x, y].map((at) => ((at + 0.5) / SIZE - 0.5) * 2);
      const away = Math.hypot(dx, dy);
      const from = away < irisSize ? (away / irisSize) * 61 : 61 + ((away - irisSize) / (1 - irisSize)) * 70;
      const [sx, sy] = [361 + (dx / away) * from, 152 + (dy / away) * from].map((at) =>
        clamp(Math.round(at), 0, 511),
      );
      const at = 4 * (sy * width + sx);
      const isIris = 1 - smoothstep(irisSize - 0.03, irisSize + 0.03, away);
      // The upper lid and its lashes throw a shadow on the eye.
      const shade =
        mix(1, 0.5, smoothstep(0.05, -0.46, dy)) * (1 - 0.3 * smoothstep(0.5, 0.95, Math.abs(dx)));
      // The white of the eye is pink near the corners.
      const pink = 0.25 * smoothstep(0.6, 0.95, Math.abs(dx));
      const grey = 0.3 * data[at] + 0.59 * data[at + 1] + 0.11 * data[at + 2];
      const light =
        clamp(0.55 + grey / 75, 0.4, 2) *
        mix(0.1, 1, smoothstep(0.36, 0.44, away / irisSize)) *
        (1 - 0.6 * smoothstep(0.86, 1, away / irisSize)) *
        mix(0.55, 0.95, smoothstep(-0.2, 0.6, dy / irisSize));
      const rgb = white.map(
        (value, k) =>
          shade * mix(mix(mix(value, data[at + k], 0.3), [205, 135, 125][k], pink), iris[k] * light, isIris),
      );
      // The picture's values are shares of `MAX_LIGHT`, as everywhere in the model.
      image.data.set([...rgb.map((value) => value * MAX_LIGHT ** (1 / 2.2)), 255], 4 * (y * SIZE + x));
    }
  return image;
}
