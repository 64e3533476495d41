/*
 * Keeps a three.js scene in step with a game file and draws it, both while the game is edited and
 * while a round of it is played. `show` matches bodies to the game's objects by id and rebuilds
 * only what has changed; `draw` then places them, the hero and the camera for one frame. In the
 * editor the camera circles a target that `frame` and `slide` move, and during a round it trails
 * the hero. Without a round, `draw` does nothing until `isOutdated` is set, as `show`, `setSky`
 * and the methods that move the camera do. `pick`, `pointOnGround` and `project` use the camera as
 * it was last placed.
 */
import {
  Box3,
  Box3Helper,
  CanvasTexture,
  Color,
  DirectionalLight,
  Fog,
  type Group,
  HemisphereLight,
  Mesh,
  MeshStandardMaterial,
  type Object3D,
  PerspectiveCamera,
  Plane,
  PlaneGeometry,
  Raycaster,
  RepeatWrapping,
  Scene,
  SRGBColorSpace,
  Vector2,
  Vector3,
  WebGLRenderer,
} from 'three';
import type { Vec3 } from '../../../src/shared/playground/documentSchemas.ts';
import type { WorldSettings } from '../../../src/shared/playground/settingsSchemas.ts';
import type { GameFile, Placed } from '../model/gameFile.ts';
import { type Piece, piecesOf, slideOf } from '../play/pieces.ts';
import type { Round, SpawnedPiece } from '../play/round.ts';
import { drawObject } from './figures.ts';

export type Angle = 'current' | 'overview' | 'top' | 'side' | 'player';
/** The hero turns to whoever looks from there. */
export interface Portrait {
  from: Vec3;
  at: Vec3;
}

/** Sky, then horizon and haze, then the colour of the light. */
const SKIES: Readonly<Record<string, readonly [sky: string, haze: string, light: string]>> = {
  day: ['#6cc5ff', '#d8f1ff', '#fff6e0'],
  sunset: ['#ff8e6b', '#ffd9a0', '#ffd0a0'],
  night: ['#141a3c', '#2b3566', '#9fb4ff'],
  space: ['#08060f', '#1b1230', '#c9c2ff'],
  dawn: ['#a9b8ff', '#ffd9d2', '#ffe6d0'],
  overcast: ['#a9b4c0', '#d3dae0', '#e8eef4'],
  storm: ['#48525f', '#77828f', '#c4d0de'],
  candy: ['#ffb3e6', '#ffe9c9', '#fff0f8'],
  inferno: ['#3a0d0d', '#c4442a', '#ff9a6b'],
};
const GROUNDS: Readonly<Record<string, string>> = {
  plain: '#9aa2b8',
  grass: '#7ccb4f',
  sand: '#eacb86',
  snow: '#f1f6ff',
  stone: '#a29fae',
  checker: '#8d86ff',
  water: '#3fb3e6',
  lava: '#f0562e',
};

const GROUND_SIZE = 2_000;

/** Squares of a metre give the eye something to measure by. */
function groundTexture(): CanvasTexture {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 64;
  const paint = canvas.getContext('2d');
  if (paint) {
    paint.fillStyle = '#ffffff';
    paint.fillRect(0, 0, 64, 64);
    // The squares are nearly white because the material's colour is multiplied with them: `show`
    // sets one colour, and it tints both kinds of square.
    paint.fillStyle = '#f1f1f1';
    paint.fillRect(0, 0, 32, 32);
    paint.fillRect(32, 32, 32, 32);
  }
  const texture = new CanvasTexture(canvas);
  texture.wrapS = texture.wrapT = RepeatWrapping;
  // 2,000 / 4 = 500 repeats, so one copy of the picture covers 4 units and each of its squares 2.
  texture.repeat.set(GROUND_SIZE / 4, GROUND_SIZE / 4);
  // Without this the renderer would take the painted colours for linear ones and show them too
  // bright.
  texture.colorSpace = SRGBColorSpace;
  return texture;
}

export interface World {
  /** Draws what has changed anew. */
  show(game: GameFile, selected: readonly string[]): void;
  /** `round`: the game is played, and the camera follows its hero. */
  draw(round: Round | null, seconds: number): void;
  /** Sky of a rule's making, until it is told null. */
  setSky(sky: string | null): void;
  shake(seconds: number): void;
  /** Looks at these objects, or at all there are. */
  frame(ids: readonly string[]): void;
  orbit(turn: number, lift: number): void;
  zoom(by: number): void;
  slide(right: number, ahead: number): void;
  /** Positions in the window, from 0 to 1. */
  pick(x: number, y: number): string | null;
  pointOnGround(x: number, y: number, height: number): Vec3 | null;
  shoot(angle: Angle | Portrait, width: number): { mimeType: string; data: string };
  /** A point of the world in the window, from 0 to 1; null behind the camera. */
  project(point: Vec3): [x: number, y: number] | null;
}

export function createWorld(canvas: HTMLCanvasElement): World {
  const renderer = new WebGLRenderer({ canvas, antialias: true });
  renderer.shadowMap.enabled = true;
  const scene = new Scene();
  const camera = new PerspectiveCamera(50, 1, 0.1, 1_500);
  const above = new HemisphereLight('#ffffff', '#8d8ab0', 1.5);
  const sun = new DirectionalLight('#ffffff', 2.2);
  sun.castShadow = true;
  sun.shadow.mapSize.set(2048, 2048);
  // Shadows are drawn only within this box of 90 by 90 units around the light's target, so the
  // target has to move along with what is looked at.
  for (const side of ['left', 'bottom'] as const) sun.shadow.camera[side] = -45;
  for (const side of ['right', 'top'] as const) sun.shadow.camera[side] = 45;
  // The light stands about 63 units from its target (25, 50 and 30 along the axes), so the ground
  // there is well within reach.
  sun.shadow.camera.far = 160;
  sun.shadow.normalBias = 0.05;
  const ground = new Mesh(
    new PlaneGeometry(GROUND_SIZE, GROUND_SIZE).rotateX(-Math.PI / 2),
    new MeshStandardMaterial({ map: groundTexture(), roughness: 0.95 }),
  );
  ground.receiveShadow = true;
  // The sun's target has to be in the scene as well, or three.js wouldn't update its position when
  // it moves.
  scene.add(above, sun, sun.target, ground);

  // The hero is drawn once and kept out of `shown`. So `show` never removes it, `pick` doesn't
  // find it, and it doesn't count towards the bounds.
  const hero = drawObject({
    id: 'hero',
    shape: 'model',
    model: 'playground.puddle',
    name: '',
    position: [0, 0, 0],
    rotation: 0,
    size: [1, 1.2, 1],
    color: '#8ee53f',
    look: {},
    tags: [],
    behaviors: {},
  });
  scene.add(hero);

  /** What stands for each object; one that hasn't changed stays. */
  const shown = new Map<string, { object: Placed; pieces: [Piece, Group][] }>();
  // The keys are the round's own piece objects, so a piece is recognised by identity and not by
  // its id.
  const spawnedBodies = new Map<SpawnedPiece, Group>();
  const marks: Object3D[] = [];
  let world: WorldSettings = {};
  let view = 'third';
  let skyNow: string | null = null;
  let spawn: Vec3 = [0, 0, 0];
  const target = new Vector3(0, 1, 8);
  let turn = Math.PI * 0.85;
  let lift = 0.5;
  let distance = 24;
  let shaking = 0;

  // Puts a body where its piece is after so many seconds: the piece's own place plus the slide,
  // and its yaw plus the spin. Angles are in degrees until the last line. A spin without a speed
  // turns 90 degrees a second, so after 2 seconds a piece with yaw 10 stands at 190.
  const place = (body: Group, piece: Piece, seconds: number) => {
    const { behaviors } = piece.object;
    const [x, y, z] = slideOf(piece.object, seconds);
    const spin = (behaviors.spin?.speed ?? (behaviors.spin ? 90 : 0)) * seconds;
    body.position.set(piece.at[0] + x, piece.at[1] + y, piece.at[2] + z);
    body.rotation.y = ((piece.yaw + spin) * Math.PI) / 180;
  };
  const paintSky = () => {
    // The sky of a rule goes before the game's own, and a name that isn't in the table gives the
    // day sky.
    const [sky, haze, light] = SKIES[skyNow ?? world.sky ?? 'day'] ?? SKIES.day ?? ['#fff', '#fff', '#fff'];
    scene.background = new Color(sky).lerp(new Color(haze), 0.45);
    // The fog has the colour of the haze, so the far ground fades into the horizon instead of
    // ending in an edge.
    scene.fog = new Fog(haze, 60, 260);
    sun.color.set(light);
    above.color.set(light);
  };

  /** What is shown differs from what was drawn last. */
  let isOutdated = true;
  // A restored context has lost its picture, and in an unchanged editor nothing else would ask for
  // a new one.
  canvas.addEventListener('webglcontextrestored', () => (isOutdated = true));

  const size = new Vector2();
  const fit = () => {
    const { clientWidth: width, clientHeight: height } = canvas;
    renderer.getSize(size);
    if (size.x === width && size.y === height) return;
    isOutdated = true;
    renderer.setPixelRatio(Math.min(2, devicePixelRatio));
    // `false` leaves the canvas's CSS size alone. The page decides that size, and it is what the
    // next call compares with.
    renderer.setSize(width, height, false);
    camera.aspect = width / Math.max(1, height);
    camera.updateProjectionMatrix();
  };
  // The offset is fixed, so the light falls from the same direction everywhere and only the shadow
  // box travels.
  const lightFrom = (at: Vector3) => {
    sun.position.set(at.x - 25, at.y + 50, at.z - 30);
    sun.target.position.copy(at);
  };
  // Places the camera on a sphere around the target. With the first values, a lift of 0.5 and a
  // distance of 24, it is 24 × sin 0.5 ≈ 11.5 above the target and 24 × cos 0.5 ≈ 21 away along
  // the ground.
  const lookFree = () => {
    const flat = Math.cos(lift) * distance;
    camera.position.set(
      target.x + Math.sin(turn) * flat,
      target.y + Math.sin(lift) * distance,
      target.z + Math.cos(turn) * flat,
    );
    camera.lookAt(target);
    lightFrom(target);
  };
  const follow = ({ hero: { at } }: Round) => {
    const eye = new Vector3(...at);
    // Looking exactly straight down would leave the camera without a clear upward direction, hence
    // the -0.01. Views that aren't listed, `third` and `first` among them, get the place behind
    // the hero.
    const offset = { side: [-16, 4, 0], top: [0, 22, -0.01] }[view] ?? [0, 5.5, -9];
    const wanted = eye.clone().add(new Vector3(...(offset as Vec3)));
    // Each frame closes 18% of the gap: 10 units become 8.2, then about 6.7. If more than 30
    // remain, as after a leap across the world, the camera jumps instead of flying there.
    camera.position.lerp(wanted, 0.18);
    if (camera.position.distanceTo(wanted) > 30) camera.position.copy(wanted);
    camera.lookAt(eye.x, eye.y + 1, eye.z + (view === 'third' || view === 'first' ? 3 : 0));
    lightFrom(eye);
  };
  // Brings the bodies in line with what the round has spawned. Without a round the first loop
  // removes them all, which clears the editor after a run.
  const drawSpawned = (round: Round | null) => {
    for (const [piece, body] of spawnedBodies) {
      if (round?.spawned.includes(piece)) continue;
      body.removeFromParent();
      spawnedBodies.delete(piece);
    }
    for (const piece of round?.spawned ?? []) {
      if (spawnedBodies.has(piece)) continue;
      const body = drawObject(piece.object);
      place(body, piece, 0);
      scene.add(body);
      spawnedBodies.set(piece, body);
    }
  };

  // No ids means all objects. Where nothing is found, a box near the origin stands in, so callers
  // always get a usable centre and size.
  const boundsOf = (ids: readonly string[]) => {
    const bounds = new Box3();
    for (const [id, { pieces }] of shown) {
      if (ids.length === 0 || ids.includes(id)) for (const [, body] of pieces) bounds.expandByObject(body);
    }
    return bounds.isEmpty() ? new Box3(new Vector3(-4, 0, -4), new Vector3(4, 3, 8)) : bounds;
  };
  const rayFrom = (x: number, y: number) => {
    const ray = new Raycaster();
    // Turns window positions from 0 to 1 into three.js's -1 to 1, where y points up: the top left
    // corner (0, 0) becomes (-1, 1), and the middle (0, 0).
    ray.setFromCamera(new Vector2(x * 2 - 1, 1 - y * 2), camera);
    return ray;
  };

  const aim = (angle: Angle | Portrait) => {
    if (typeof angle === 'object') {
      const { from, at } = angle;
      hero.position.set(...spawn);
      // The angle is measured from +z, so a camera straight ahead on that axis gives 0 and one on
      // the +x side a quarter turn.
      hero.rotation.y = Math.atan2(from[0] - spawn[0], from[2] - spawn[2]);
      hero.scale.setScalar(1);
      camera.position.set(...from);
      camera.lookAt(...at);
      lightFrom(hero.position);
      return;
    }
    if (angle === 'player') {
      camera.position.set(spawn[0], spawn[1] + 2.5, spawn[2] - 5);
      camera.lookAt(spawn[0], spawn[1] + 1.5, spawn[2] + 8);
      return;
    }
    const bounds = boundsOf([]);
    const middle = bounds.getCenter(new Vector3());
    // The distance grows with the diagonal of all objects. For the box that stands in for an empty
    // game, 8 by 3 by 12, the diagonal is about 14.7 and the distance about 11.
    const far = Math.max(8, bounds.getSize(new Vector3()).length() * 0.75);
    const from = {
      top: [0, far * 1.2, -0.01],
      side: [-far, far * 0.25, 0],
      overview: [far * 0.6, far * 0.6, -far * 0.7],
    }[angle as 'top'];
    camera.position.copy(middle).add(new Vector3(...(from as Vec3)));
    camera.lookAt(middle);
    lightFrom(middle);
  };

  paintSky();
  return {
    show(game, selected) {
      isOutdated = true;
      world = game.world;
      view = game.player.view ?? 'third';
      spawn = game.player.spawn ?? [0, 0, 0];
      const paint = (ground.material as MeshStandardMaterial).color;
      paint.set(world.groundColor ?? GROUNDS[world.groundStyle ?? 'grass'] ?? '#7ccb4f');
      ground.visible = world.ground !== false;
      paintSky();
      const ids = new Set(game.objects.map(({ id }) => id));
      for (const [id, { pieces }] of shown) {
        if (ids.has(id)) continue;
        for (const [, body] of pieces) body.removeFromParent();
        shown.delete(id);
      }
      for (const object of game.objects) {
        const before = shown.get(object.id);
        // Relies on edits making a new object for whatever they change. One changed in place would
        // keep its old picture.
        if (before?.object === object) continue;
        const isMoved = before !== undefined && looksLike(object, before.object);
        const bodies = (before?.pieces ?? []).map(([, body]) => body);
        const pieces = piecesOf(object).map((piece): [Piece, Group] => {
          // Bodies are reused while there are some left. If an object goes from three pieces to
          // two without changing its looks, two bodies are moved and the third is removed below.
          // If the looks have changed, none is reused.
          const body = (isMoved && bodies.pop()) || drawObject(object);
          // `pick` reads the object's id from here.
          body.userData.objectId = object.id;
          place(body, piece, 0);
          scene.add(body);
          return [piece, body];
        });
        for (const body of bodies) body.removeFromParent();
        shown.set(object.id, { object, pieces });
      }
      // The boxes are rebuilt after the objects, because they are measured from the bodies as they
      // now stand.
      for (const mark of marks.splice(0)) mark.removeFromParent();
      for (const id of selected) {
        const bounds = boundsOf([id]);
        marks.push(new Box3Helper(bounds.expandByScalar(0.08), '#b8ff3c'));
      }
      // three.js logs an error if `add` is called without an object.
      if (marks.length > 0) scene.add(...marks);
    },
    draw(round, seconds) {
      // A hidden canvas has no width. Returning before `isOutdated` is reset keeps the change for
      // when it is visible again.
      if (canvas.clientWidth === 0) return;
      // Comes before the check below, because a new size also makes the picture outdated.
      fit();
      if (!round && !isOutdated) return;
      // The editor comes after the last picture of a run.
      isOutdated = round !== null;
      for (const { pieces } of shown.values()) {
        for (const [piece, body] of pieces) {
          if (round) place(body, piece, round.seconds);
          // The editor shows also what is hidden at first.
          const { template } = piece.object.behaviors;
          body.visible = !round || (!template && round.isShown(piece));
        }
      }
      drawSpawned(round);
      for (const mark of marks) mark.visible = round === null;
      const { at, yaw, size: grown } = round?.hero ?? { at: spawn, yaw: 0, size: 1 };
      // A small bounce while walking: one hop takes π / 11 ≈ 0.29 seconds, and its height grows
      // with the speed, up to 0.06 units at a speed of 5. Standing still or in the air there is
      // none.
      const hop = round?.hero.isOnGround
        ? Math.abs(Math.sin(round.seconds * 11)) * speedOf(round) * 0.012
        : 0;
      hero.position.set(at[0], at[1] + hop, at[2]);
      hero.rotation.y = (yaw * Math.PI) / 180;
      hero.scale.setScalar(grown);
      if (round) follow(round);
      else lookFree();
      // Comes after the camera is placed, which would otherwise undo the shaking. Each frame
      // shifts it by at most 0.25 units sideways and up or down.
      if (shaking > 0) {
        shaking -= seconds;
        camera.position.x += (Math.random() - 0.5) * 0.5;
        camera.position.y += (Math.random() - 0.5) * 0.5;
      }
      renderer.render(scene, camera);
    },
    setSky(sky) {
      isOutdated = true;
      skyNow = sky;
      paintSky();
    },
    shake: (seconds) => void (shaking = seconds),
    frame(ids) {
      isOutdated = true;
      const bounds = boundsOf(ids);
      bounds.getCenter(target);
      // Keeps the direction of the view and changes only the distance, to 1.1 times the diagonal
      // but within 9 to 160.
      distance = Math.min(160, Math.max(9, bounds.getSize(new Vector3()).length() * 1.1));
    },
    orbit(by, up) {
      isOutdated = true;
      turn += by;
      // The upper limit stays just below a right angle (about 1.57), so the view never tips over
      // the top; the lower one keeps the camera above its target.
      lift = Math.min(1.5, Math.max(0.08, lift + up));
    },
    zoom(by) {
      isOutdated = true;
      distance = Math.min(300, Math.max(3, distance * by));
    },
    // Both steps are shares of the distance, so a drag feels the same near and far: 0.1 at a
    // distance of 24 moves 2.4 units. With `turn` at 0 the camera looks towards -z, so `ahead`
    // lowers z and `right` raises x.
    slide(right, ahead) {
      isOutdated = true;
      const sine = Math.sin(turn);
      const cosine = Math.cos(turn);
      target.x += (right * cosine - ahead * sine) * distance;
      target.z += (-right * sine - ahead * cosine) * distance;
    },
    pick(x, y) {
      const bodies = [...shown.values()].flatMap(({ pieces }) => pieces.map(([, body]) => body));
      // The hits are sorted by distance, so the first one is what is seen in front.
      const [hit] = rayFrom(x, y).intersectObjects(bodies, true);
      // The id is on the group, and the ray hits a mesh in it. This works for meshes that are
      // direct children of the body; a deeper one would give null.
      return (hit?.object.parent?.userData.objectId as string | undefined) ?? null;
    },
    pointOnGround(x, y, height) {
      const point = rayFrom(x, y).ray.intersectPlane(new Plane(new Vector3(0, 1, 0), -height), new Vector3());
      // Near the horizon the ray meets the plane very far away or not at all. Beyond 400 units the
      // answer is null as well.
      return point && point.distanceTo(camera.position) < 400 ? [point.x, height, point.z] : null;
    },
    shoot(angle, width) {
      const height = Math.round((width * 9) / 16);
      renderer.setPixelRatio(1);
      renderer.setSize(width, height, false);
      camera.aspect = width / height;
      camera.updateProjectionMatrix();
      if (angle !== 'current') aim(angle);
      renderer.render(scene, camera);
      // The picture has to be read right after it is rendered, since the browser may clear the
      // drawing buffer once the frame is shown. What follows the comma is the base64 data.
      const [, data = ''] = canvas.toDataURL('image/jpeg', 0.85).split(',');
      // The next frame finds its own size again.
      isOutdated = true;
      return { mimeType: 'image/jpeg', data };
    },
    project(point) {
      const seen = new Vector3(...point).project(camera);
      return seen.z < 1 ? [(seen.x + 1) / 2, (1 - seen.y) / 2] : null;
    },
  };
}

/** An edit leaves what it doesn't change as it is. */
const looksLike = (one: Placed, other: Placed) =>
  (['shape', 'model', 'size', 'color', 'look'] as const).every((part) => one[part] === other[part]);

/**
 * Leaves out the vertical part, so falling doesn't count as walking.
 */
const speedOf = ({ hero: { speed } }: Round) => Math.hypot(speed[0], speed[2]);
