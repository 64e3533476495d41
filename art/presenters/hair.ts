import { type Body, clamp, headOnly, mix, SKIN, step } from './body.ts';
import { type Face, type Field, follow, type Human, type Place, type Points } from './human.ts';
import { normalsOf, type Surface, trianglesOf } from './mesh.ts';
import { type Model, uvsOf } from './model.ts';
import { noise, recolour } from './paint.ts';
import type { Person } from './people.ts';
import { subdivide } from './subdivide.ts';
import { fittingScale, sharesOf } from './worn.ts';

/** The one hairstyle that grows here; all others are the free model's. */
export const OWN_STYLE = 'bob';

export interface Hair extends Surface {
  faces: Face[];
  shares: Field;
}

export function buildHair(human: Human, body: Body, hair: Person['hair']): Hair {
  const { points, faces, shares } =
    hair.style === OWN_STYLE ? growBob(human, body) : wearHair(human, body, hair);
  const triangles = trianglesOf(faces);
  const { head } = body.joints;
  const normals = rounded(points, normalsOf(points, triangles), [0, head[1] + 0.55, head[2] - 0.1]);
  return { points, faces, shares, triangles, normals };
}

function wearHair(human: Human, body: Body, { style, low = 0, flat = 0, without = [] }: Person['hair']) {
  const worn = human.follower(style);
  const isWorn = ({ uv }: Face) =>
    !without.some(([left, bottom, right, top]) =>
      uv.every(([u, v]) => u >= left && u <= right && v >= bottom && v <= top),
    );
  const fine = subdivide(worn.faces.filter(isWorn));
  const points = fine.spread(follow(worn, body.points, fittingScale(body.points)));
  const eyes = body.joints['eye.L'][1];
  const crown = eyes + 0.9;
  const middle = [eyes + 0.35, body.joints.head[2] + 0.15];
  for (let i = 0; i < points.length; i += 3) {
    const over = Math.max(0, points[i + 1] - crown);
    points[i] *= 1 + 0.5 * flat * step(0, 0.5, over);
    points[i + 1] -= flat * over;
    // Forward over the skull, as a cap is pulled down
    const [up, ahead] = [points[i + 1] - middle[0], points[i + 2] - middle[1]];
    const turn = low * step(-0.3, 0.5, ahead);
    points[i + 1] = middle[0] + up * Math.cos(turn) - ahead * Math.sin(turn);
    points[i + 2] = middle[1] + up * Math.sin(turn) + ahead * Math.cos(turn);
  }
  return {
    points,
    faces: fine.faces,
    shares: fine.spread(sharesOf(worn, body, true), 4),
  };
}

/** Light falls on hair as on the head below, more than on each strand. */
function rounded(points: Points, normals: Points, centre: Place): Points {
  const soft = new Float64Array(points.length);
  for (let i = 0; i < points.length; i += 3) {
    const out = [0, 1, 2].map((k) => points[i + k] - centre[k]);
    const far = Math.hypot(...out);
    const side = clamp((5 / far) * out.reduce((sum, value, k) => sum + value * normals[i + k], 0), -1, 1);
    const mixed = out.map((value, k) => 0.3 * side * normals[i + k] + (0.7 * value) / far);
    soft.set(
      mixed.map((value) => value / Math.hypot(...mixed)),
      i,
    );
  }
  return soft;
}

export async function addHair(
  model: Model,
  human: Human,
  hair: Hair,
  { style, colour, contrast }: Person['hair'],
  light: Field,
) {
  const strands = style === OWN_STYLE ? paintStrands() : await human.picture(style);
  const look = {
    colour: [0.42, 0.42, 0.42],
    picture: await model.picture(recolour(strands, colour, contrast), 0.9),
    roughness: 0.7,
    gloss: 0.25,
  };
  model.add('hair', {
    ...hair,
    uvs: uvsOf(hair.faces),
    light: light.map((value) => 0.42 + 0.58 * value ** 0.8),
    materials: [
      // Cut out for its body, and once more blended for soft edges. What is blended has one side: two would be drawn one
      // after the other, each by a program of its own.
      model.material('hair', { ...look, mode: 'MASK', cutoff: 0.6, isTwoSided: true }),
      model.material('hair_soft', { ...look, mode: 'BLEND' }),
    ],
  });
}

/** Strands along the picture's height; their tips, at the top of it, end one by one. */
function paintStrands(): ImageData {
  const size = 512;
  const image = new ImageData(size, size);
  for (let x = 0; x < size; x++) {
    // A lock has a length and a tone, and so has each strand in it.
    const lock = noise(x / 26, 3) + 0.5;
    const tone = 0.5 * noise(x / 40, 7) + 0.6 * noise(x / 9, 11) + 0.7 * noise(x / 2.2, 17);
    const end = 0.95 - 0.1 * lock - 0.05 * (noise(x / 5, 23) + 0.5) - 0.03 * (noise(x / 3, 29) + 0.5);
    for (let y = 0; y < size; y++) {
      const along = 1 - (y + 0.5) / size;
      const wave = 0.25 * noise(x / 3, along * 9);
      // The light of the room lies round the head like a ring.
      const ring = 0.5 * Math.exp(-(((along - 0.34 - 0.05 * tone) / 0.1) ** 2));
      const light = 110 * (1 + 0.6 * (tone + wave) + ring);
      const alpha = 255 * step(end + 0.03, end - 0.03, along);
      image.data.set([light, light, light, alpha], 4 * (y * size + x));
    }
  }
  return image;
}

/** How far the skull reaches from its middle, in any direction: ears and nose don't count. */
function skullOf(human: Human, { points, joints }: Body) {
  const centre = [0, joints['eye.L'][1] + 0.32, joints.head[2] + 0.12] as const;
  const base = human.points;
  const places: [number, number, number, number][] = [];
  for (let i = 0; i < SKIN; i++) {
    const [x, y, z] = [base[3 * i], base[3 * i + 1], base[3 * i + 2]];
    const isEar = Math.abs(x) > 0.68 && y < 7.6 && z < 0.75;
    if (y < 7.25 || isEar || z > 1.5) continue;
    const out = [0, 1, 2].map((k) => points[3 * i + k] - centre[k]);
    const far = Math.hypot(...out);
    places.push([out[0] / far, out[1] / far, out[2] / far, far]);
  }
  const reach = (x: number, y: number, z: number) => {
    let [sum, weight] = [0, 1e-9];
    for (const [px, py, pz, far] of places) {
      const near = px * x + py * y + pz * z;
      if (near < 0.93) continue;
      const part = Math.exp((near - 1) * 90);
      sum += part * far;
      weight += part;
    }
    return sum / weight;
  };
  return { centre, reach };
}

interface Shell {
  /** Round the head, in degrees; 0 is the front */
  from: number;
  to: number;
  columns: number;
  /** Away from the skull at its crown and at its widest, in decimetres */
  lift: readonly [number, number];
  /** Where it ends, over the eyes */
  tip: (degrees: number) => number;
  isFringe?: boolean;
  shift: number;
}

const ROWS = 22;

/** A smooth bob with a fringe, in layers that grow from the crown */
function growBob(human: Human, body: Body) {
  const { centre, reach } = skullOf(human, body);
  const eyes = body.joints['eye.L'][1];
  const points: number[] = [];
  const faces: Face[] = [];
  const grow = ({ from, to, columns, lift, tip, isFringe, shift }: Shell) => {
    const first = points.length / 3;
    for (let column = 0; column <= columns; column++) {
      const degrees = mix(from, to, column / columns);
      const angle = (degrees * Math.PI) / 180;
      const [ax, az] = [Math.sin(angle), Math.cos(angle)];
      const low = eyes + tip(degrees) - centre[1];
      // Down over the skull, and from its widest place straight down
      const path: [number, number, number][] = [];
      const turn = isFringe ? -0.25 : 0.12;
      for (let at = 0; at <= 24; at++) {
        const rise = mix(Math.PI / 2, turn, at / 24);
        const [flat, up] = [Math.cos(rise), Math.sin(rise)];
        const far = reach(ax * flat, up, az * flat) + mix(lift[0], lift[1], step(0, 0.8, flat));
        path.push([ax * flat * far, up * far, az * flat * far]);
      }
      const end = path[path.length - 1];
      for (let at = 1; at <= 10; at++) {
        const y = mix(end[1], low, at / 10);
        // The tips turn in a little.
        const inward = 1 + 0.05 * Math.sin((at / 10) * Math.PI) - 0.13 * (at / 10) ** 2;
        path.push([end[0] * inward, y, end[2] * inward]);
      }
      const kept = path.filter(([, y], i) => i === 0 || y >= low);
      const lengths = [0];
      for (let i = 1; i < kept.length; i++)
        lengths.push(lengths[i - 1] + Math.hypot(...[0, 1, 2].map((k) => kept[i][k] - kept[i - 1][k])));
      const whole = lengths[lengths.length - 1];
      for (let row = 0; row <= ROWS; row++) {
        const want = (row / ROWS) * whole;
        const next = Math.max(
          1,
          lengths.findIndex((length) => length >= want - 1e-9),
        );
        const share = clamp((want - lengths[next - 1]) / (lengths[next] - lengths[next - 1] || 1));
        for (let k = 0; k < 3; k++) points.push(centre[k] + mix(kept[next - 1][k], kept[next][k], share));
      }
    }
    const across = ((to - from) / 360) * 3;
    for (let column = 0; column < columns; column++)
      for (let row = 0; row < ROWS; row++) {
        const at = (c: number, r: number) => first + (column + c) * (ROWS + 1) + row + r;
        const mark = (c: number, r: number) =>
          [shift + ((column + c) / columns) * across, 0.02 + (0.95 * (row + r)) / ROWS] as const;
        faces.push({
          at: [at(0, 0), at(0, 1), at(1, 1), at(1, 0)],
          uv: [mark(0, 0), mark(0, 1), mark(1, 1), mark(1, 0)],
        });
      }
  };
  const length = (degrees: number) => -1.25 - 0.1 * step(180, 60, Math.abs(degrees));
  for (const [lift, shift] of [
    [0.05, 0],
    [0.11, 0.37],
    [0.16, 0.71],
  ]) {
    const side = 47 - 60 * (lift - 0.05);
    grow({
      from: side,
      to: 360 - side,
      columns: 84,
      lift: [lift * 0.6, lift + 0.04],
      tip: (d) => length(d > 180 ? d - 360 : d),
      shift,
    });
    grow({
      from: -54,
      to: 54,
      columns: 40,
      lift: [lift * 0.6 + 0.01, lift * 0.55 + 0.02],
      tip: (d) => 0.27 - 0.3 * step(32, 56, Math.abs(d)) - lift * 0.3,
      isFringe: true,
      shift: shift + 0.13,
    });
  }
  return { points: Float64Array.from(points), faces, shares: headOnly(points.length / 3) };
}
