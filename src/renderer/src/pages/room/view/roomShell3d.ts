import {
  BoxGeometry,
  type BufferGeometry,
  Color,
  CylinderGeometry,
  Float32BufferAttribute,
  Group,
  Mesh,
  MeshBasicMaterial,
  MeshLambertMaterial,
  PlaneGeometry,
  Vector3,
} from 'three';
import { RoundedBoxGeometry } from 'three/addons/geometries/RoundedBoxGeometry.js';
import { mergeGeometries } from 'three/addons/utils/BufferGeometryUtils.js';
import type { RoomLevel } from '../../../data/account/room.ts';
import { FLOOR, ROOM_PALETTES, type RoomPalette, WALL_AT, WALL_HEIGHT } from './roomLooks.ts';
import { floorTexture, skyTexture } from './roomTextures3d.ts';

type Triple = readonly [x: number, y: number, z: number];

/** Up to here the wall is panelled. */
const PANELLED = 1.15;
/** Corners of large faces lie this far apart: they carry the shade. */
const GRAIN = 0.3;

const steps = (length: number) => Math.max(1, Math.round(length / GRAIN));

/** Every part gets a colour of its own, so that all of them make one mesh. */
function paint(shape: BufferGeometry, colour: string): BufferGeometry {
  const plain = shape.index ? shape.toNonIndexed() : shape;
  const { r, g, b } = new Color(colour);
  const colours = Array.from({ length: plain.getAttribute('position').count }, () => [r, g, b]);
  return plain.setAttribute('color', new Float32BufferAttribute(colours.flat(), 3));
}

const plainBox = ([w, h, d]: Triple, at: Triple, colour: string) =>
  paint(new BoxGeometry(w, h, d, steps(w), steps(h), steps(d)).translate(...at), colour);

/** With edges that catch the light. */
const softBox = ([w, h, d]: Triple, at: Triple, colour: string) =>
  paint(new RoundedBoxGeometry(w, h, d, 2, Math.min(0.03, w / 2, h / 2, d / 2)).translate(...at), colour);

const wall = ({ wall: face, wainscot, trim }: RoomPalette, width: number): BufferGeometry[] => [
  plainBox([width, WALL_HEIGHT - PANELLED, 0.12], [0, (WALL_HEIGHT + PANELLED) / 2, 0], face),
  plainBox([width, PANELLED, 0.14], [0, PANELLED / 2, 0], wainscot),
  ...Array.from({ length: 6 }, (_, i) => softBox([0.84, 0.72, 0.18], [i - 2.5, 0.64, 0], wainscot)),
  softBox([width, 0.16, 0.2], [0, 0.08, 0], trim),
  softBox([width, 0.08, 0.2], [0, PANELLED, 0], trim),
  softBox([width, 0.1, 0.2], [0, WALL_HEIGHT, 0], trim),
];

const WINDOWS = {
  day: { width: 1.4, height: 1.1, x: 1.6, y: 2, frame: '#a06b3c' },
  night: { width: 3.4, height: 1.75, x: 1.2, y: 2.15, frame: '#3b3226' },
};

function windowFrame(sky: 'day' | 'night'): BufferGeometry[] {
  const { width, height, x, y, frame } = WINDOWS[sky];
  const around = softBox([width + 0.14, height + 0.14, 0.04], [x, y, -2.995], frame);
  if (sky === 'night') return [around];
  return [
    around,
    softBox([0.05, height, 0.03], [x, y, -2.95], frame),
    softBox([width, 0.05, 0.03], [x, y, -2.95], frame),
  ];
}

/** Of foam, against the echo: how high they hang, and how far along the left wall. */
const FOAM = [
  [2.2, 0.9],
  [2.2, 1.35],
  [2.6, 1.12],
  [1.8, 1.12],
  [2.6, 1.57],
  [1.8, 1.57],
] as const;

const foam = () =>
  FOAM.map(([y, z]) =>
    paint(
      new CylinderGeometry(0.22, 0.22, 0.05, 6)
        .rotateZ(Math.PI / 2)
        .rotateX(Math.PI / 6)
        .translate(-2.97, y, z),
      '#1f5f63',
    ),
  );

/** Corners are darker, and strips of light tint their walls. Worked out once, it costs no frame anything. */
function shade(shape: BufferGeometry, { led }: RoomPalette) {
  const places = shape.getAttribute('position');
  const colours = shape.getAttribute('color');
  const [onLeft, onBack] = (led ?? []).map((colour) => new Color(colour));
  const [at, colour, shine] = [new Vector3(), new Color(), new Color()];
  for (let i = 0; i < places.count; i++) {
    at.fromBufferAttribute(places, i);
    // The floor's own edge.
    if (at.y < 0) continue;
    const [left, back] = [at.x - WALL_AT, at.z - WALL_AT];
    const light = (1 - 0.3 * Math.exp(-Math.max(left, back) / 0.6)) * (1 - 0.2 * Math.exp(-at.y / 0.35));
    // Warmer where it is darker.
    colour.fromBufferAttribute(colours, i);
    colour.setRGB(
      colour.r * 1.2 * (0.2 + 0.8 * light),
      colour.g * 1.16 * light,
      colour.b * 1.1 * (light * 1.05 - 0.05),
    );
    const near = 0.42 * Math.exp((at.y - WALL_HEIGHT) / 0.9);
    if (onLeft) colour.add(shine.copy(onLeft).multiplyScalar(near * Math.exp(-left / 0.8)));
    if (onBack) colour.add(shine.copy(onBack).multiplyScalar(near * Math.exp(-back / 0.8)));
    colours.setXYZ(i, colour.r, colour.g, colour.b);
  }
}

/** Floor, walls and what belongs to them. */
function buildRoomShell(level: RoomLevel): Group {
  const palette = ROOM_PALETTES[level];
  const { trim, sky, led } = palette;
  const solid = mergeGeometries([
    // Just under the floor's picture, and as far as the walls' outer faces.
    plainBox([FLOOR + 0.16, 0.2, FLOOR + 0.16], [-0.08, -0.101, -0.08], trim),
    ...wall(palette, FLOOR + 0.12).map((part) => part.translate(-0.06, 0, WALL_AT)),
    ...wall(palette, FLOOR).map((part) => part.rotateY(Math.PI / 2).translate(WALL_AT, 0, 0)),
    ...(sky ? windowFrame(sky) : []),
    ...(led ? foam() : []),
  ]);
  shade(solid, palette);
  const shell = new Group().add(
    new Mesh(solid, new MeshLambertMaterial({ vertexColors: true })),
    new Mesh(
      new PlaneGeometry(FLOOR, FLOOR).rotateX(-Math.PI / 2),
      new MeshLambertMaterial({ map: floorTexture(level) }),
    ),
  );
  if (sky) {
    const { width, height, x, y } = WINDOWS[sky];
    const pane = new PlaneGeometry(width, height).translate(x, y, -2.965);
    shell.add(new Mesh(pane, new MeshBasicMaterial({ map: skyTexture(sky) })));
  }
  if (led) {
    const strips = mergeGeometries([
      plainBox([0.04, 0.05, FLOOR], [-2.97, 3.08, 0], led[0]),
      plainBox([FLOOR, 0.05, 0.04], [0, 3.08, -2.97], led[1]),
    ]);
    shell.add(new Mesh(strips, new MeshBasicMaterial({ vertexColors: true })));
  }
  return shell;
}

const shells = new Map<RoomLevel, Group>();

/** A copy: each level is built once, and all rooms share what it holds on the graphics card. */
export function takeRoomShell(level: RoomLevel): Group {
  const shell = shells.get(level) ?? buildRoomShell(level);
  shells.set(level, shell);
  return shell.clone();
}
