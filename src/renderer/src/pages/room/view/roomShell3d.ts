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
import type { RoomLevel } from '../../../data/account/virtualRoom.ts';
import { FLOOR_SIZE, ROOM_PALETTES, type RoomPalette, WALL_POSITION, WALL_HEIGHT } from './roomDesign.ts';
import { floorTexture, skyTexture } from './roomTextures3d.ts';

type Triple = readonly [x: number, y: number, z: number];

/** The height of the panelling at the bottom of the walls. */
const PANEL_HEIGHT = 1.15;
/**
 * The distance between the vertices of large surfaces. Each vertex has its own brightness, so a larger
 * distance would make the shading coarse.
 */
const VERTEX_DISTANCE = 0.3;

const getSegmentCount = (length: number) => Math.max(1, Math.round(length / VERTEX_DISTANCE));

/**
 * Stores the colour of a part in its vertices. All parts can then be merged into one mesh, which is drawn
 * faster.
 */
function setVertexColour(geometry: BufferGeometry, colour: string): BufferGeometry {
  const vertices = geometry.index ? geometry.toNonIndexed() : geometry;
  const { r, g, b } = new Color(colour);
  const colours = Array.from({ length: vertices.getAttribute('position').count }, () => [r, g, b]);
  return vertices.setAttribute('color', new Float32BufferAttribute(colours.flat(), 3));
}

const createBox = ([w, h, d]: Triple, position: Triple, colour: string) =>
  setVertexColour(
    new BoxGeometry(w, h, d, getSegmentCount(w), getSegmentCount(h), getSegmentCount(d)).translate(
      ...position,
    ),
    colour,
  );

/** Like `createBox`, with rounded edges. */
const createRoundedBox = ([w, h, d]: Triple, position: Triple, colour: string) =>
  setVertexColour(
    new RoundedBoxGeometry(w, h, d, 2, Math.min(0.03, w / 2, h / 2, d / 2)).translate(...position),
    colour,
  );

const createWall = ({ wall: wallColour, wainscot, trim }: RoomPalette, width: number): BufferGeometry[] => [
  createBox([width, WALL_HEIGHT - PANEL_HEIGHT, 0.12], [0, (WALL_HEIGHT + PANEL_HEIGHT) / 2, 0], wallColour),
  createBox([width, PANEL_HEIGHT, 0.14], [0, PANEL_HEIGHT / 2, 0], wainscot),
  ...Array.from({ length: 6 }, (_, i) => createRoundedBox([0.84, 0.72, 0.18], [i - 2.5, 0.64, 0], wainscot)),
  createRoundedBox([width, 0.16, 0.2], [0, 0.08, 0], trim),
  createRoundedBox([width, 0.08, 0.2], [0, PANEL_HEIGHT, 0], trim),
  createRoundedBox([width, 0.1, 0.2], [0, WALL_HEIGHT, 0], trim),
];

const WINDOWS = {
  day: { width: 1.4, height: 1.1, x: 1.6, y: 2, frame: '#a06b3c' },
  night: { width: 3.4, height: 1.75, x: 1.2, y: 2.15, frame: '#3b3226' },
};

function createWindowFrame(sky: 'day' | 'night'): BufferGeometry[] {
  const { width, height, x, y, frame } = WINDOWS[sky];
  const outerFrame = createRoundedBox([width + 0.14, height + 0.14, 0.04], [x, y, -2.995], frame);
  if (sky === 'night') return [outerFrame];
  return [
    outerFrame,
    createRoundedBox([0.05, height, 0.03], [x, y, -2.95], frame),
    createRoundedBox([width, 0.05, 0.03], [x, y, -2.95], frame),
  ];
}

/** The panels of acoustic foam on the left wall: the height and the z coordinate of each. */
const FOAM_POSITIONS = [
  [2.2, 0.9],
  [2.2, 1.35],
  [2.6, 1.12],
  [1.8, 1.12],
  [2.6, 1.57],
  [1.8, 1.57],
] as const;

const createFoam = () =>
  FOAM_POSITIONS.map(([y, z]) =>
    setVertexColour(
      new CylinderGeometry(0.22, 0.22, 0.05, 6)
        .rotateZ(Math.PI / 2)
        .rotateX(Math.PI / 6)
        .translate(-2.97, y, z),
      '#1f5f63',
    ),
  );

/**
 * Darkens the corners of the room, and adds the light of the LED strips. This is calculated only once and
 * stored in the vertices, so it costs no time in the frames.
 */
function applyShading(geometry: BufferGeometry, { led }: RoomPalette) {
  const positions = geometry.getAttribute('position');
  const colours = geometry.getAttribute('color');
  const [leftLight, backLight] = (led ?? []).map((colour) => new Color(colour));
  const [vertex, colour, stripLight] = [new Vector3(), new Color(), new Color()];
  for (let i = 0; i < positions.count; i++) {
    vertex.fromBufferAttribute(positions, i);
    // Points below 0 belong to the sides of the floor slab. They get no shading.
    if (vertex.y < 0) continue;
    const [leftDistance, backDistance] = [vertex.x - WALL_POSITION, vertex.z - WALL_POSITION];
    const brightness =
      (1 - 0.3 * Math.exp(-Math.max(leftDistance, backDistance) / 0.6)) *
      (1 - 0.2 * Math.exp(-vertex.y / 0.35));
    // Make dark parts warmer: red is reduced less than blue.
    colour.fromBufferAttribute(colours, i);
    colour.setRGB(
      colour.r * 1.2 * (0.2 + 0.8 * brightness),
      colour.g * 1.16 * brightness,
      colour.b * 1.1 * (brightness * 1.05 - 0.05),
    );
    const stripBrightness = 0.42 * Math.exp((vertex.y - WALL_HEIGHT) / 0.9);
    if (leftLight)
      colour.add(stripLight.copy(leftLight).multiplyScalar(stripBrightness * Math.exp(-leftDistance / 0.8)));
    if (backLight)
      colour.add(stripLight.copy(backLight).multiplyScalar(stripBrightness * Math.exp(-backDistance / 0.8)));
    colours.setXYZ(i, colour.r, colour.g, colour.b);
  }
}

/** Builds the room without its items: the floor, the walls, the window and the LED strips. */
function buildRoomShell(level: RoomLevel): Group {
  const palette = ROOM_PALETTES[level];
  const { trim, sky, led } = palette;
  const solid = mergeGeometries([
    // The base of the room. It lies just below the textured floor and reaches to the outer sides of the
    // walls.
    createBox([FLOOR_SIZE + 0.16, 0.2, FLOOR_SIZE + 0.16], [-0.08, -0.101, -0.08], trim),
    ...createWall(palette, FLOOR_SIZE + 0.12).map((part) => part.translate(-0.06, 0, WALL_POSITION)),
    ...createWall(palette, FLOOR_SIZE).map((part) =>
      part.rotateY(Math.PI / 2).translate(WALL_POSITION, 0, 0),
    ),
    ...(sky ? createWindowFrame(sky) : []),
    ...(led ? createFoam() : []),
  ]);
  applyShading(solid, palette);
  const shell = new Group().add(
    new Mesh(solid, new MeshLambertMaterial({ vertexColors: true })),
    new Mesh(
      new PlaneGeometry(FLOOR_SIZE, FLOOR_SIZE).rotateX(-Math.PI / 2),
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
      createBox([0.04, 0.05, FLOOR_SIZE], [-2.97, 3.08, 0], led[0]),
      createBox([FLOOR_SIZE, 0.05, 0.04], [0, 3.08, -2.97], led[1]),
    ]);
    shell.add(new Mesh(strips, new MeshBasicMaterial({ vertexColors: true })));
  }
  return shell;
}

const shells = new Map<RoomLevel, Group>();

/**
 * Returns a copy of the room without its items. Each level is built only once. Its copies share their
 * geometries and textures.
 */
export function cloneRoomShell(level: RoomLevel): Group {
  const shell = shells.get(level) ?? buildRoomShell(level);
  shells.set(level, shell);
  return shell.clone();
}
