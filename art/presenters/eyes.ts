import { MORPHS } from '../../src/overlays/widgets/puddle_cam/presenterMoves.ts';
import { type Body, clamp, headOnly, mix, step } from './body.ts';
import type { Face, Human, Place, Points } from './human.ts';
import { normalsOf, type Surface, type Triangle } from './mesh.ts';
import type { Model } from './model.ts';
import type { Person } from './people.ts';
import { FULL_LIGHT } from './room.ts';

const RINGS = 18;
const PARTS = 28;

/** They turn by themselves. */
export async function addEyes(model: Model, human: Human, { points }: Body, person: Person) {
  const picture = await model.picture(paintEye(await human.picture('eye'), person), 0.9);
  const eye = model.material('eye', {
    colour: [1, 1, 1].map((value) => value / FULL_LIGHT),
    picture,
    isLit: true,
  });
  // As brows and lashes are drawn
  const glint = model.material('glint', {
    colour: [1, 1, 1].map((value) => value / FULL_LIGHT),
    picture: await model.picture(paintGlint(), 0.9),
    mode: 'BLEND',
    alpha: person.glint ?? 0.8,
    isLit: true,
  });
  const [ball, lamps] = [eyeBall(), glints()];
  for (const side of ['L', 'R']) {
    const { centre, radius } = eyeIn(points, human.faces(`eye-${side}`));
    const sized = (all: Points) => all.map((value) => value * radius);
    model.addToHead(`eye_${side}`, centre, { ...ball, points: sized(ball.points) }, eye);
    // Narrow eyes mirror less of the room, and it in their middle.
    const narrow = sized(
      lamps.spread.map((by, i) => -0.5 * by - (i % 3 === 1 ? 0.8 * (lamps.points[i] - by) : 0)),
    );
    const still = new Float64Array(narrow.length);
    const { triangles, uvs } = lamps;
    model.add(`glint_${side}`, {
      points: sized(lamps.points).map((value, i) => value + centre[i % 3]),
      normals: still.map((_, i) => Number(i % 3 === 2)),
      triangles,
      uvs: triangles.map((corners) => corners.map((i) => [uvs[2 * i], uvs[2 * i + 1]] as const)),
      shares: headOnly(narrow.length / 3),
      moves: Object.fromEntries(
        MORPHS.map((name) => [name, name === `squint_${side}` ? narrow : still]),
      ) as Body['moves'],
      isLit: true,
      // They shine in full.
      light: new Float64Array(narrow.length / 3).fill(10),
      materials: [glint],
    });
  }
}

/** Where an eye's ball is, in the body that holds it */
function eyeIn(body: Points, faces: readonly Face[]): { centre: Place; radius: number } {
  const corners = faces.flatMap(({ at }) => at);
  const range = (k: number) => {
    const all = corners.map((i) => body[3 * i + k]);
    return [Math.min(...all), Math.max(...all)];
  };
  const [[left, right], [low, high], [, front]] = [range(0), range(1), range(2)];
  const radius = (right - left + high - low) / 4;
  return { centre: [(left + right) / 2, (low + high) / 2, front - 1.04 * radius], radius };
}

/** A ball that looks forward, with the bulge over its iris: of radius 1 */
function eyeBall(): Surface & { uvs: number[] } {
  const points: number[] = [];
  const uvs: number[] = [];
  const triangles: Triangle[] = [];
  for (let ring = 0; ring <= RINGS; ring++)
    for (let part = 0; part <= PARTS; part++) {
      const [away, round] = [(ring / RINGS) * 1.9, (part / PARTS) * 2 * Math.PI];
      const bulge = 1 + 0.05 * (1 - step(0.25, 0.62, away));
      // A little wider than high, it fills the lids' corners.
      const broad = 1 + 0.14 * step(0.6, 1.3, away);
      points.push(
        Math.sin(away) * Math.cos(round) * bulge * broad,
        Math.sin(away) * Math.sin(round) * bulge,
        Math.cos(away) * bulge,
      );
      const wide = 0.49 * (away < Math.PI / 2 ? Math.sin(away) : 1);
      uvs.push(0.5 + wide * Math.cos(round), 0.5 - wide * Math.sin(round));
      if (ring === RINGS || part === PARTS) continue;
      const at = ring * (PARTS + 1) + part;
      triangles.push([at, at + PARTS + 1, at + 1], [at + 1, at + PARTS + 1, at + PARTS + 2]);
    }
  const places = Float64Array.from(points);
  const normals = normalsOf(places, triangles);
  for (let ring = 0; ring <= RINGS; ring++) {
    const [first, last] = [3 * ring * (PARTS + 1), 3 * (ring * (PARTS + 1) + PARTS)];
    for (let k = 0; k < 3; k++)
      normals[first + k] = normals[last + k] = (normals[first + k] + normals[last + k]) / 2;
  }
  for (let part = 0; part <= PARTS; part++) normals.set([0, 0, 1], 3 * part);
  return { points: places, normals, triangles, uvs };
}

/** The lamps that it mirrors: they stay where they are when the eye turns. */
function glints(): { points: Points; spread: Points; triangles: Triangle[]; uvs: number[] } {
  const points: number[] = [];
  /** From the middle of each */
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

/** A soft round light */
function paintGlint(): ImageData {
  const SIZE = 64;
  const image = new ImageData(SIZE, SIZE);
  for (let at = 0; at < SIZE * SIZE; at++) {
    const away = Math.hypot((at % SIZE) - 31.5, Math.floor(at / SIZE) - 31.5) / 32;
    image.data.set([255, 250, 242, 255 * step(0.95, 0.5, away)], 4 * at);
  }
  return image;
}

/** One eye of the free picture, its iris at 361 and 152, 61 pixels wide: in one's own colours */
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
      const isIris = 1 - step(irisSize - 0.03, irisSize + 0.03, away);
      // The upper lid and its lashes throw a shadow.
      const shade = mix(1, 0.5, step(0.05, -0.46, dy)) * (1 - 0.3 * step(0.5, 0.95, Math.abs(dx)));
      // They are pink towards the corners.
      const pink = 0.25 * step(0.6, 0.95, Math.abs(dx));
      const grey = 0.3 * data[at] + 0.59 * data[at + 1] + 0.11 * data[at + 2];
      const light =
        clamp(0.55 + grey / 75, 0.4, 2) *
        mix(0.1, 1, step(0.36, 0.44, away / irisSize)) *
        (1 - 0.6 * step(0.86, 1, away / irisSize)) *
        mix(0.55, 0.95, step(-0.2, 0.6, dy / irisSize));
      const rgb = white.map(
        (value, k) =>
          shade * mix(mix(mix(value, data[at + k], 0.3), [205, 135, 125][k], pink), iris[k] * light, isIris),
      );
      // Its light is in shares of the fullest.
      image.data.set([...rgb.map((value) => value * FULL_LIGHT ** (1 / 2.2)), 255], 4 * (y * SIZE + x));
    }
  return image;
}
