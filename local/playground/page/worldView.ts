/*
 * Draws a game with three.js, as a still scene in the editor or as a moving one during a game run.
 * `setGame` compares the new version with the models already drawn and replaces only those that
 * differ; `render` positions everything for one frame and is where the picture appears. The
 * editor's camera is worked out anew from a target, two angles and a distance, which
 * `lookAtObjects`, `orbit`, `zoom` and `pan` change. Those methods only set `needsRender`, and
 * without a game run `render` skips frames until it is set. Functions that convert between the
 * window and the world depend on the camera's latest position.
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
import type { GameFile, PlacedObject } from '../model/gameFile.ts';
import {
  type PlacedObjectInstance,
  getPlacedObjectInstances,
  getMovementOffset,
} from '../play/objectInstances.ts';
import type { GameRun, SpawnedInstance } from '../play/gameRun.ts';
import { createObjectModel } from './objectModels.ts';

export type Angle = 'current' | 'overview' | 'top' | 'side' | 'player';
/** The camera's position for a template's picture, and the point at which the camera looks. */
export interface CameraPosition {
  from: Vec3;
  target: Vec3;
}

/** The colors of the sky, the horizon and the light. */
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
const GROUND_COLORS: Readonly<Record<string, string>> = {
  plain: '#9aa2b8',
  grass: '#7ccb4f',
  sand: '#eacb86',
  snow: '#f1f6ff',
  stone: '#a29fae',
  checker: '#8d86ff',
  water: '#3fb3e6',
  lava: '#f0562e',
};

/**
 * The ground reaches 1,000 units from the origin in each direction, far beyond the 260 at which
 * the fog becomes solid.
 */
const GROUND_SIZE = 2_000;

/** Draws a checkered ground, so that distances are visible. Each square is two metres wide. */
function createGroundTexture(): CanvasTexture {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 64;
  const canvasContext = canvas.getContext('2d');
  // The 64 pixels hold two by two squares. Both shades are close to white, since the texture is
  // multiplied by the ground colour that `setGame` chooses.
  if (canvasContext) {
    canvasContext.fillStyle = '#ffffff';
    canvasContext.fillRect(0, 0, 64, 64);
    canvasContext.fillStyle = '#f1f1f1';
    canvasContext.fillRect(0, 0, 32, 32);
    canvasContext.fillRect(32, 32, 32, 32);
  }
  const texture = new CanvasTexture(canvas);
  texture.wrapS = texture.wrapT = RepeatWrapping;
  // Gives 500 repeats in each direction, one for every 4 units of ground.
  texture.repeat.set(GROUND_SIZE / 4, GROUND_SIZE / 4);
  // Marks the painted colors as sRGB, which is what a canvas holds. Otherwise they would come out
  // too bright.
  texture.colorSpace = SRGBColorSpace;
  return texture;
}

/** The 3D picture of the game, in the editor and while it is played. */
export interface WorldView {
  /** Shows this version of the game, and marks the selected objects. */
  setGame(game: GameFile, selectedIds: readonly string[]): void;
  /** Draws the next frame. If the game is being played, the camera follows the hero. */
  render(gameRun: GameRun | null, seconds: number): void;
  /** Replaces the game's sky. Null restores it. */
  setSky(sky: string | null): void;
  /**
   * Starts a shake of this length. A new call replaces the time that is left and doesn't add to
   * it.
   */
  shake(seconds: number): void;
  /** Points the camera at these objects, or at all objects if `ids` is empty. */
  lookAtObjects(ids: readonly string[]): void;
  /** Turns the camera around the point at which it looks, by these angles in radians. */
  orbit(yaw: number, pitch: number): void;
  /** Multiplies the distance of the camera by this factor. */
  zoom(factor: number): void;
  /** Moves the camera along the ground. */
  pan(right: number, ahead: number): void;
  /** Returns the id of the object at this point of the window. `x` and `y` are from 0 to 1. */
  findObjectAt(x: number, y: number): string | null;
  /** Returns the point of the world that has this height and is visible at this point of the window. */
  getGroundPoint(x: number, y: number, height: number): Vec3 | null;
  /**
   * The picture is always 16 to 9, and `data` is base64 without the prefix of a data URL.
   */
  takeScreenshot(angle: Angle | CameraPosition, width: number): { mimeType: string; data: string };
  /** Returns where a point of the world is in the window, from 0 to 1. Null if it is behind the camera. */
  toWindowPosition(point: Vec3): [x: number, y: number] | null;
}

export function createWorldView(canvas: HTMLCanvasElement): WorldView {
  const renderer = new WebGLRenderer({ canvas, antialias: true });
  renderer.shadowMap.enabled = true;
  const scene = new Scene();
  const camera = new PerspectiveCamera(50, 1, 0.1, 1_500);
  const skyLight = new HemisphereLight('#ffffff', '#8d8ab0', 1.5);
  const sunLight = new DirectionalLight('#ffffff', 2.2);
  sunLight.castShadow = true;
  sunLight.shadow.mapSize.set(2048, 2048);
  // Limits the shadows to 45 units on each side of the point at which the sun is aimed. A larger
  // box would spread the same 2048 pixels over more ground and make the shadows coarser.
  for (const side of ['left', 'bottom'] as const) sunLight.shadow.camera[side] = -45;
  for (const side of ['right', 'top'] as const) sunLight.shadow.camera[side] = 45;
  sunLight.shadow.camera.far = 160;
  // Shifts the shadow lookup slightly along the surface normal, so that surfaces don't cast
  // striped shadows on themselves.
  sunLight.shadow.normalBias = 0.05;
  const ground = new Mesh(
    new PlaneGeometry(GROUND_SIZE, GROUND_SIZE).rotateX(-Math.PI / 2),
    new MeshStandardMaterial({ map: createGroundTexture(), roughness: 0.95 }),
  );
  ground.receiveShadow = true;
  // `sunLight.target` is added too, because three.js only updates the world position of what is in
  // the scene.
  scene.add(skyLight, sunLight, sunLight.target, ground);

  // There is one hero model for the view's whole life. It isn't in `drawnObjects`, so clicks,
  // bounds and `setGame`'s clean-up pass it by.
  const hero = createObjectModel({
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

  /** The 3D models of each object. They are only replaced if the object has changed. */
  const drawnObjects = new Map<
    string,
    { object: PlacedObject; instances: [PlacedObjectInstance, Group][] }
  >();
  // Spawned instances are kept apart from the game's own objects, because they exist only as long
  // as the game run lists them.
  const spawnedModels = new Map<SpawnedInstance, Group>();
  const selectionBoxes: Object3D[] = [];
  let world: WorldSettings = {};
  let view = 'third';
  // Kept apart from `world`, so a new version of the game doesn't end a sky that was set during
  // play.
  let temporarySky: string | null = null;
  let spawn: Vec3 = [0, 0, 0];
  const cameraTarget = new Vector3(0, 1, 8);
  // 0.85 of a half turn puts the camera on the -z side of its target, a little to one side,
  // looking roughly along +z.
  let cameraYaw = Math.PI * 0.85;
  let cameraPitch = 0.5;
  let cameraDistance = 24;
  let shakeSeconds = 0;

  // Calculates the pose from the elapsed time and not from the previous frame, so no error builds
  // up and skipped frames do no harm. A spin with no speed given turns 90 degrees a second: after
  // half a second, an instance with a yaw of 30 stands at 75.
  const placeModel = (model: Group, instance: PlacedObjectInstance, seconds: number) => {
    const { behaviors } = instance.object;
    const [x, y, z] = getMovementOffset(instance.object, seconds);
    const spin = (behaviors.spin?.speed ?? (behaviors.spin ? 90 : 0)) * seconds;
    model.position.set(instance.position[0] + x, instance.position[1] + y, instance.position[2] + z);
    model.rotation.y = ((instance.yaw + spin) * Math.PI) / 180;
  };
  const paintSky = () => {
    // Falls back step by step: a temporary sky, the game's sky, then day. Names that the table
    // doesn't know also end at day.
    const [sky, haze, light] = SKIES[temporarySky ?? world.sky ?? 'day'] ??
      SKIES.day ?? ['#fff', '#fff', '#fff'];
    // The background is a single color, a little under halfway from the sky's color to that of the
    // horizon.
    scene.background = new Color(sky).lerp(new Color(haze), 0.45);
    scene.fog = new Fog(haze, 60, 260);
    sunLight.color.set(light);
    skyLight.color.set(light);
  };

  /** Whether something has changed since the last frame. */
  let needsRender = true;
  // The browser can take the WebGL context away and give it back empty. The editor wouldn't redraw
  // by itself, as nothing in the game has changed.
  canvas.addEventListener('webglcontextrestored', () => (needsRender = true));

  // One vector is reused, so that checking the size on each frame creates no garbage.
  const size = new Vector2();
  const fitCanvas = () => {
    const { clientWidth: width, clientHeight: height } = canvas;
    renderer.getSize(size);
    // Setting the size clears the canvas, so it is done only when the size differs, and
    // `needsRender` makes sure that a new picture follows.
    if (size.x === width && size.y === height) return;
    needsRender = true;
    // Above a ratio of 2 the extra pixels cost much and show little.
    renderer.setPixelRatio(Math.min(2, devicePixelRatio));
    renderer.setSize(width, height, false);
    // `Math.max` avoids dividing by zero when the canvas has no height.
    camera.aspect = width / Math.max(1, height);
    camera.updateProjectionMatrix();
  };
  // Moves the sun and its target together. The direction of the light stays the same, while the
  // area with shadows follows the given point.
  const aimSun = (point: Vector3) => {
    sunLight.position.set(point.x - 25, point.y + 50, point.z - 30);
    sunLight.target.position.copy(point);
  };
  // Converts the two angles and the distance into a position. At a distance of 10 and a pitch of
  // 0.5, the camera is about 4.8 above its target and 8.8 away horizontally. Since it starts from
  // the target each time, an earlier shake or screenshot leaves no trace in the editor's camera.
  const orbitTarget = () => {
    const horizontalDistance = Math.cos(cameraPitch) * cameraDistance;
    camera.position.set(
      cameraTarget.x + Math.sin(cameraYaw) * horizontalDistance,
      cameraTarget.y + Math.sin(cameraPitch) * cameraDistance,
      cameraTarget.z + Math.cos(cameraYaw) * horizontalDistance,
    );
    camera.lookAt(cameraTarget);
    aimSun(cameraTarget);
  };
  const followHero = ({ hero: { position } }: GameRun) => {
    const heroPosition = new Vector3(...position);
    // The tiny -0.01 keeps the top view from pointing exactly along the camera's up axis, where
    // its rotation would be undefined. `third`, `first` and unknown views use the offset behind
    // and above the hero.
    const offset = { side: [-16, 4, 0], top: [0, 22, -0.01] }[view] ?? [0, 5.5, -9];
    const cameraPosition = heroPosition.clone().add(new Vector3(...(offset as Vec3)));
    // Moves 18% of the remaining way in each frame, which smooths the hero's jumps and turns.
    camera.position.lerp(cameraPosition, 0.18);
    // Checked after the step above: a gap of 40 shrinks to 32.8, is still over 30, and is closed
    // at once. A gap of 36 shrinks to 29.5 and is closed gradually.
    if (camera.position.distanceTo(cameraPosition) > 30) camera.position.copy(cameraPosition);
    camera.lookAt(
      heroPosition.x,
      heroPosition.y + 1,
      heroPosition.z + (view === 'third' || view === 'first' ? 3 : 0),
    );
    aimSun(heroPosition);
  };
  // Removes models whose instance is gone before it adds the new ones. Deleting from a `Map`
  // during its own loop is allowed. With null, the list counts as empty and all spawned models go.
  const drawSpawned = (gameRun: GameRun | null) => {
    for (const [instance, model] of spawnedModels) {
      if (gameRun?.spawnedInstances.includes(instance)) continue;
      model.removeFromParent();
      spawnedModels.delete(instance);
    }
    for (const instance of gameRun?.spawnedInstances ?? []) {
      if (spawnedModels.has(instance)) continue;
      const model = createObjectModel(instance.object);
      // A spawned model is placed here once, when it first appears; later calls skip it.
      placeModel(model, instance, 0);
      scene.add(model);
      spawnedModels.set(instance, model);
    }
  };

  // Measures the models as they stand in the scene, not the numbers in the game file. An empty
  // list of ids selects everything, and if no model matches, a default box of 8 by 3 by 12 units
  // is returned.
  const getBounds = (ids: readonly string[]) => {
    const bounds = new Box3();
    for (const [id, { instances }] of drawnObjects) {
      if (ids.length === 0 || ids.includes(id))
        for (const [, model] of instances) bounds.expandByObject(model);
    }
    return bounds.isEmpty() ? new Box3(new Vector3(-4, 0, -4), new Vector3(4, 3, 8)) : bounds;
  };
  const createRay = (x: number, y: number) => {
    const ray = new Raycaster();
    // The window counts y downwards and three.js upwards, hence the swapped sign: (1, 0), the top
    // right corner, becomes (1, 1).
    ray.setFromCamera(new Vector2(x * 2 - 1, 1 - y * 2), camera);
    return ray;
  };

  // Places the camera for a screenshot only. The editor's own angles and target aren't touched, so
  // its next frame returns to the view from before.
  const aimCamera = (angle: Angle | CameraPosition) => {
    if (typeof angle === 'object') {
      const { from, target: lookAt } = angle;
      hero.position.set(...spawn);
      // Turns the hero around the vertical axis to face the camera. From a spawn at the origin, a
      // camera at x = 3, z = 3 gives an eighth of a turn.
      hero.rotation.y = Math.atan2(from[0] - spawn[0], from[2] - spawn[2]);
      hero.scale.setScalar(1);
      camera.position.set(...from);
      camera.lookAt(...lookAt);
      aimSun(hero.position);
      return;
    }
    if (angle === 'player') {
      camera.position.set(spawn[0], spawn[1] + 2.5, spawn[2] - 5);
      camera.lookAt(spawn[0], spawn[1] + 1.5, spawn[2] + 8);
      return;
    }
    const bounds = getBounds([]);
    const center = bounds.getCenter(new Vector3());
    // At least 8 units, so that a single small object doesn't fill the whole picture. With a
    // diagonal of 40 it is 30, and the top view is taken from a height of 36 above the center.
    const distanceToCenter = Math.max(8, bounds.getSize(new Vector3()).length() * 0.75);
    const from = {
      top: [0, distanceToCenter * 1.2, -0.01],
      side: [-distanceToCenter, distanceToCenter * 0.25, 0],
      overview: [distanceToCenter * 0.6, distanceToCenter * 0.6, -distanceToCenter * 0.7],
    }[angle as 'top'];
    camera.position.copy(center).add(new Vector3(...(from as Vec3)));
    camera.lookAt(center);
    aimSun(center);
  };

  // Gives the scene a sky before the first `setGame`.
  paintSky();
  return {
    setGame(game, selectedIds) {
      needsRender = true;
      world = game.world;
      view = game.player.view ?? 'third';
      spawn = game.player.spawn ?? [0, 0, 0];
      const groundColor = (ground.material as MeshStandardMaterial).color;
      groundColor.set(world.groundColor ?? GROUND_COLORS[world.groundStyle ?? 'grass'] ?? '#7ccb4f');
      // Only an explicit `false` hides the ground; a game that doesn't mention it has one.
      ground.visible = world.ground !== false;
      paintSky();
      const ids = new Set(game.objects.map(({ id }) => id));
      for (const [id, { instances }] of drawnObjects) {
        if (ids.has(id)) continue;
        for (const [, model] of instances) model.removeFromParent();
        drawnObjects.delete(id);
      }
      for (const object of game.objects) {
        const drawn = drawnObjects.get(object.id);
        // The same JavaScript object means that nothing has changed. An object edited in place
        // would therefore not be redrawn.
        if (drawn?.object === object) continue;
        const canReuseModels = drawn !== undefined && hasSameModel(object, drawn.object);
        const models = (drawn?.instances ?? []).map(([, model]) => model);
        const instances = getPlacedObjectInstances(object).map((instance): [PlacedObjectInstance, Group] => {
          // Takes an old model if the looks are the same, and builds one when they run out: going
          // from two instances to five moves two models and creates three.
          const model = (canReuseModels && models.pop()) || createObjectModel(object);
          // `findObjectAt` gets from a hit model back to its object through this id.
          model.userData.objectId = object.id;
          placeModel(model, instance, 0);
          scene.add(model);
          return [instance, model];
        });
        // What wasn't reused is left in `models`. If the looks changed, that is the whole old set.
        for (const model of models) model.removeFromParent();
        drawnObjects.set(object.id, { object, instances });
      }
      // `splice(0)` empties the list and hands over the old boxes in one step. The new ones are
      // measured only after the models above have been placed.
      for (const selectionBox of selectionBoxes.splice(0)) selectionBox.removeFromParent();
      for (const id of selectedIds) {
        const bounds = getBounds([id]);
        // The margin of 0.08 keeps the lines from flickering against the object's own surfaces.
        selectionBoxes.push(new Box3Helper(bounds.expandByScalar(0.08), '#b8ff3c'));
      }
      // Calling `add` with nothing would make three.js log an error.
      if (selectionBoxes.length > 0) scene.add(...selectionBoxes);
    },
    render(gameRun, seconds) {
      // While the canvas is hidden nothing is drawn, and `needsRender` keeps its value, so the
      // change appears as soon as the canvas has a width again.
      if (canvas.clientWidth === 0) return;
      // Has to run before the next check, since a resized canvas needs a frame even when the game
      // is unchanged.
      fitCanvas();
      if (!gameRun && !needsRender) return;
      // Keep this true while a game runs. So the editor is drawn once after the game has ended.
      needsRender = gameRun !== null;
      for (const { instances } of drawnObjects.values()) {
        for (const [instance, model] of instances) {
          if (gameRun) placeModel(model, instance, gameRun.elapsedSeconds);
          // Hide templates and hidden objects only in a running game. The editor shows them.
          const { template } = instance.object.behaviors;
          model.visible = !gameRun || (!template && gameRun.isVisible(instance));
        }
      }
      drawSpawned(gameRun);
      for (const selectionBox of selectionBoxes) selectionBox.visible = gameRun === null;
      // Without a game run the hero waits at the spawn point in its normal size.
      const { position, yaw, size: heroSize } = gameRun?.hero ?? { position: spawn, yaw: 0, size: 1 };
      // Lets a walking hero bounce. The absolute sine gives 11 / π ≈ 3.5 hops a second, and at a
      // speed of 10 they reach 0.12 units. In the air or at rest the hero doesn't hop.
      const hop = gameRun?.hero.isOnGround
        ? Math.abs(Math.sin(gameRun.elapsedSeconds * 11)) * getGroundSpeed(gameRun) * 0.012
        : 0;
      hero.position.set(position[0], position[1] + hop, position[2]);
      hero.rotation.y = (yaw * Math.PI) / 180;
      hero.scale.setScalar(heroSize);
      if (gameRun) followHero(gameRun);
      else orbitTarget();
      // The shake is added last, on top of the finished position, and changes neither the target
      // nor the angles.
      if (shakeSeconds > 0) {
        shakeSeconds -= seconds;
        camera.position.x += (Math.random() - 0.5) * 0.5;
        camera.position.y += (Math.random() - 0.5) * 0.5;
      }
      renderer.render(scene, camera);
    },
    setSky(sky) {
      needsRender = true;
      temporarySky = sky;
      paintSky();
    },
    shake: (seconds) => void (shakeSeconds = seconds),
    lookAtObjects(ids) {
      needsRender = true;
      const bounds = getBounds(ids);
      // Writes the center straight into the target. The angles stay, so the camera keeps its
      // direction while it moves.
      bounds.getCenter(cameraTarget);
      cameraDistance = Math.min(160, Math.max(9, bounds.getSize(new Vector3()).length() * 1.1));
    },
    orbit(yaw, pitch) {
      needsRender = true;
      cameraYaw += yaw;
      // Between 0.08 and 1.5 radians the camera is always above its target and never quite
      // overhead, where turning it would flip the picture.
      cameraPitch = Math.min(1.5, Math.max(0.08, cameraPitch + pitch));
    },
    zoom(factor) {
      needsRender = true;
      // Multiplying makes each step feel equal at any distance: a factor of 1.1 turns 10 into 11
      // and 100 into 110. The limits of 3 and 300 are wider than those of `lookAtObjects`.
      cameraDistance = Math.min(300, Math.max(3, cameraDistance * factor));
    },
    // Rotates the movement by the camera's yaw, so that `right` and `ahead` fit what is on the
    // screen. At a yaw of half a turn the camera looks towards +z, and `ahead` raises z.
    // Multiplying by the distance makes far views move faster.
    pan(right, ahead) {
      needsRender = true;
      const sine = Math.sin(cameraYaw);
      const cosine = Math.cos(cameraYaw);
      cameraTarget.x += (right * cosine - ahead * sine) * cameraDistance;
      cameraTarget.z += (-right * sine - ahead * cosine) * cameraDistance;
    },
    findObjectAt(x, y) {
      const models = [...drawnObjects.values()].flatMap(({ instances }) =>
        instances.map(([, model]) => model),
      );
      // `true` also searches the children, which is needed because a group has no surface itself.
      // The nearest hit comes first.
      const [hit] = createRay(x, y).intersectObjects(models, true);
      // Looks exactly one level up, so a mesh has to be a direct child of its model's group to be
      // found.
      return (hit?.object.parent?.userData.objectId as string | undefined) ?? null;
    },
    getGroundPoint(x, y, height) {
      // The plane's constant is the negative height, because three.js describes a plane by normal
      // · point + constant = 0. There is no point if the ray runs parallel to the plane or away
      // from it.
      const point = createRay(x, y).ray.intersectPlane(
        new Plane(new Vector3(0, 1, 0), -height),
        new Vector3(),
      );
      // Returns the given height itself, so that rounding in the intersection can't shift an
      // object up or down. Points over 400 units away count as missed.
      return point && point.distanceTo(camera.position) < 400 ? [point.x, height, point.z] : null;
    },
    takeScreenshot(angle, width) {
      // A width of 1,280 gives a height of 720.
      const height = Math.round((width * 9) / 16);
      renderer.setPixelRatio(1);
      renderer.setSize(width, height, false);
      camera.aspect = width / height;
      camera.updateProjectionMatrix();
      if (angle !== 'current') aimCamera(angle);
      renderer.render(scene, camera);
      // Reading must follow rendering without a pause, as the browser may discard the WebGL
      // picture after showing it.
      const [, data = ''] = canvas.toDataURL('image/jpeg', 0.85).split(',');
      // Draw the next frame even if nothing has changed: it restores the canvas's size.
      needsRender = true;
      return { mimeType: 'image/jpeg', data };
    },
    toWindowPosition(point) {
      const projected = new Vector3(...point).project(camera);
      // The reverse of the conversion in `createRay`. Points outside the window give values below
      // 0 or above 1. Behind the camera, and beyond its range of 1,500, the depth is above 1 and
      // the result is null.
      return projected.z < 1 ? [(projected.x + 1) / 2, (1 - projected.y) / 2] : null;
    },
  };
}

/**
 * Whether both versions of an object have the same 3D model. Comparing sizes and looks with `===` is enough,
 * because an edit keeps the same JavaScript objects for everything that it doesn't change.
 */
const hasSameModel = (first: PlacedObject, second: PlacedObject) =>
  (['shape', 'model', 'size', 'color', 'look'] as const).every((field) => first[field] === second[field]);

/**
 * Uses only x and z, so a fall or jump doesn't make the hop higher.
 */
const getGroundSpeed = ({ hero: { speed } }: GameRun) => Math.hypot(speed[0], speed[2]);
