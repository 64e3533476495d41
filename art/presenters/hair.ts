import { type BufferGeometry, Color, Float32BufferAttribute, Vector3 } from 'three';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import { chance } from '../studio/chance.ts';
import { step } from './head.ts';
import { lockOf, skinOver } from './loft.ts';

const SCALP = { centre: new Vector3(0, 2, -2.7), size: new Vector3(8, 8.9, 9.6) };
const RADIANS = Math.PI / 180;

/** On the scalp, or so far off it. Degrees: `round` is 0 in front and 90 at the person's left, `high` 90 at the crown. */
export function onScalp(round: number, high: number, off = 0): Vector3 {
  const [a, e] = [round * RADIANS, high * RADIANS];
  const { centre, size } = SCALP;
  return new Vector3(
    centre.x + (size.x + off) * Math.cos(e) * Math.sin(a),
    centre.y + (size.y + off) * Math.sin(e),
    centre.z + (size.z + off) * Math.cos(e) * Math.cos(a),
  );
}
const outwards = (place: Vector3) => place.clone().sub(SCALP.centre).normalize();

/** Lowest degree of hair at each way round: forehead, temple, sideburn, over the ear, nape. */
type Hairline = readonly (readonly [round: number, high: number])[];
const lineAt = (line: Hairline, round: number) => {
  const way = Math.abs(((round + 180) % 360) - 180);
  const next = line.findIndex(([at]) => at >= way);
  const [b, a] = [line[next < 0 ? line.length - 1 : next], line[Math.max(0, next - 1)]];
  if (!a || !b) return 0;
  return a[1] + (b[1] - a[1]) * step(a[0], Math.max(a[0] + 0.01, b[0]), way);
};

/** One colour, a little lighter and darker from strand to strand. */
function tint(geometry: BufferGeometry, colour: Color): BufferGeometry {
  const count = geometry.getAttribute('position').count;
  geometry.setAttribute(
    'color',
    new Float32BufferAttribute(Array.from({ length: count }, () => colour.toArray()).flat(), 3),
  );
  return geometry;
}

interface Cap {
  line: Hairline;
  colour: string;
  /** How far it stands off, at the edge and at the crown */
  off: readonly [number, number];
}

function capOf({ line, colour, off }: Cap): BufferGeometry {
  const rings = Array.from({ length: 15 }, (_, ring) =>
    Array.from({ length: 72 }, (__, at) => {
      const round = at * 5;
      const from = lineAt(line, round);
      const share = ring / 14;
      return onScalp(-round, from + (89.5 - from) * share, off[0] + (off[1] - off[0]) * step(0, 0.25, share));
    }),
  );
  return tint(skinOver(rings), new Color(colour).multiplyScalar(0.8));
}

interface Strand {
  /** Where it begins and ends, and how far off the scalp in its middle */
  from: readonly [round: number, high: number];
  to: readonly [round: number, high: number];
  lift: number;
  width: number;
  /** How much of its width is left where it is cut off */
  blunt?: number;
}

function strandOf({ from, to, lift, width, blunt = 0 }: Strand, colour: Color): BufferGeometry {
  const path = [0, 0.25, 0.5, 0.75, 1].map((at) =>
    onScalp(
      from[0] + (to[0] - from[0]) * at,
      from[1] + (to[1] - from[1]) * at,
      0.25 + lift * Math.sin(Math.PI * (0.12 + 0.8 * at)),
    ),
  );
  const taper = (at: number) =>
    Math.max(0.04, at > 0.5 ? blunt : 0, Math.sin(Math.PI * (0.16 + 0.83 * at)) ** 0.7);
  const { geometry } = lockOf({
    path,
    up: outwards,
    width: (at) => width * taper(at),
    thick: (at) => width * 0.5 * taper(at),
  });
  return tint(geometry, colour);
}

export type HairStyle = (colour: string) => BufferGeometry;

const shadeOf = (colour: string, random: () => number) => {
  const shade = new Color(colour);
  return shade.multiplyScalar(0.82 + 0.42 * random());
};

/** Short at the sides, longer on top and combed to one side */
export const crop: HairStyle = (colour) => {
  const random = chance(11);
  const line: Hairline = [
    [0, 45],
    [30, 42],
    [48, 26],
    [62, 12],
    [78, -12],
    [90, -8],
    [102, 8],
    [125, -20],
    [180, -50],
  ];
  const strands: BufferGeometry[] = [];
  for (let row = 0; row < 9; row++) {
    for (let at = 0; at < 11; at++) {
      const round = -66 + at * 13 + random() * 6;
      // Lower at the sides, where it lies close and runs out into what is shorn.
      const aside = step(25, 70, Math.abs(round));
      const high = 44 - 12 * aside + row * (5.5 + 1.4 * aside) + random() * 3;
      strands.push(
        strandOf(
          {
            from: [round, high],
            to: [round + 26 + random() * 14, Math.max(41 - 10 * aside, high - 12 + random() * 6)],
            lift: (0.7 + 0.9 * step(20, 60, high) * (1 - row / 12)) * (1 - 0.7 * aside),
            width: 0.75 + random() * 0.3,
          },
          shadeOf(colour, random),
        ),
      );
    }
  }
  return mergeGeometries([capOf({ line, colour, off: [0.3, 0.8] }), ...strands]);
};

const FULL: Hairline = [
  [0, 44],
  [35, 40],
  [55, 24],
  [75, 2],
  [95, -12],
  [125, -34],
  [180, -60],
];

interface Fall {
  /** Where it parts, and where it passes the ear */
  part: number;
  round: number;
  /** Height of its end */
  end: number;
  wave: number;
  /** How far the end turns inwards */
  curl: number;
  width: number;
}

/** From the parting over the side of the head, and down */
function fallOf({ part, round, end, wave, curl, width }: Fall, colour: Color): BufferGeometry {
  const side = Math.sign(round);
  const ear = onScalp(round, 0, 1.2);
  const path = [
    onScalp(part, 86, 0.5),
    onScalp(part + (round - part) * 0.45, 62, 1.1),
    onScalp(part + (round - part) * 0.85, 30, 1.25),
    ear,
  ];
  const drop = ear.y - end;
  for (const at of [0.25, 0.5, 0.75, 1]) {
    path.push(
      new Vector3(
        ear.x + side * (wave * Math.sin(at * 7 + round) * 0.6 - curl * at ** 2.5),
        ear.y - drop * at,
        ear.z + wave * Math.cos(at * 6 + round) * 0.5 + (ear.z > -2 ? 0.6 : 0.2) * at,
      ),
    );
  }
  const taper = (at: number) => Math.min(1, 0.35 + at * 3, 0.06 + (1 - at) * 2.6);
  const { geometry } = lockOf({
    path,
    up: (place) => (place.y > 0 ? outwards(place) : new Vector3(place.x, 0, place.z + 3).normalize()),
    width: (at) => width * taper(at),
    thick: (at) => width * 0.42 * taper(at),
    steps: 22,
  });
  return tint(geometry, colour);
}

/** Long, with waves, and parted at one side */
export const waves: HairStyle = (colour) => {
  const random = chance('waves');
  const strands: BufferGeometry[] = [];
  for (const side of [-1, 1]) {
    for (let at = 0; at < 20; at++) {
      const round = side * (58 + at * 6.4);
      strands.push(
        fallOf(
          {
            part: 24,
            round,
            end: -15.5 - random() * 2 + (at < 3 ? 3 - at : 0),
            wave: 1 + random() * 0.8,
            curl: 0.4,
            width: 1.25 + random() * 0.5,
          },
          shadeOf(colour, random),
        ),
      );
    }
    // From the parting along the forehead
    for (let at = 0; at < 8; at++) {
      strands.push(
        strandOf(
          {
            from: [24 + side * 4, 87 - at * 5.5],
            to: [side * (60 + at * 3), 34 - at * 2 + random() * 4],
            lift: 0.7 + 0.05 * at,
            width: 1.15 + random() * 0.3,
          },
          shadeOf(colour, random),
        ),
      );
    }
  }
  return mergeGeometries([capOf({ line: FULL, colour, off: [0.2, 0.6] }), ...strands]);
};

const FRINGE: Hairline = [[0, 30], [35, 27], [52, 23], ...FULL.slice(3)];

/** To the chin, with a fringe */
export const bob: HairStyle = (colour) => {
  const random = chance('bob');
  const strands: BufferGeometry[] = [];
  for (const side of [-1, 1]) {
    for (let at = 0; at < 20; at++) {
      const round = side * (57 + at * 6.4);
      strands.push(
        fallOf(
          { part: 0, round, end: -8.2 - random() * 0.5, wave: 0.1, curl: 1.5, width: 1.35 + random() * 0.3 },
          shadeOf(colour, random),
        ),
      );
    }
  }
  for (let at = 0; at < 15; at++) {
    const round = -49 + at * 7;
    const to = 27 - 5 * (Math.abs(round) / 49) ** 2 + random() * 1.5;
    strands.push(
      strandOf(
        { from: [round * 0.45, 84], to: [round, to], lift: 0.9, width: 0.95 + random() * 0.2, blunt: 0.55 },
        shadeOf(colour, random),
      ),
    );
  }
  return mergeGeometries([capOf({ line: FRINGE, colour, off: [0.2, 0.6] }), ...strands]);
};
