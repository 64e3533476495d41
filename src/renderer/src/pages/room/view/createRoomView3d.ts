import {
  AmbientLight,
  Color,
  DirectionalLight,
  Group,
  HemisphereLight,
  Mesh,
  MeshBasicMaterial,
  OrthographicCamera,
  PlaneGeometry,
  RingGeometry,
  Scene,
} from 'three';
import { disposeModel } from '../../../../../models/disposeModel.ts';
import type { View } from '../../../../../models/modelRenderer.ts';
import {
  ROOM_SLOTS,
  type RoomLayout,
  type RoomLevel,
  type RoomSlot,
} from '../../../data/account/virtualRoom.ts';
import { modelRenderer } from '../../../ui/modelRenderer3d.ts';
import { createFloorLighting } from './floorLighting3d.ts';
import { loadRoomModel, placeItem, type PlacedItem } from './roomItems3d.ts';
import { FLOOR_SIZE, ROOM_PALETTES, ROOM_SLOT_PLACEMENTS } from './roomDesign.ts';
import { cloneRoomShell } from './roomShell3d.ts';
import { onAirTexture, SIGN_SIZE } from './roomTextures3d.ts';

export interface RoomViewOptions {
  /** Whether animations are off. */
  isMotionReduced?: boolean;
  /** Whether the streamer can turn the room by dragging it. */
  isInteractive?: boolean;
}

export interface RoomViewController {
  setLevel(level: RoomLevel): void;
  setLayout(layout: RoomLayout): void;
  setLive(isLive: boolean): void;
  /** Draws a ring around a position on the floor. Null removes the ring. */
  setHighlight(slot: RoomSlot | null): void;
  /** Resolves when all items of the room have been loaded, or have failed to load. */
  ready(): Promise<void>;
  dispose(): void;
}

const LIGHT_INTENSITY = 1.6;
/** The height of the visible part of the scene, in its units. */
const VIEW_HEIGHT = 5.3;
const MASCOT = { x: 1.05, z: 0.75, yaw: -Math.PI / 4, height: 1.25 };
/**
 * The position of the "ON AIR" sign. There it covers no window, and the upper edge of the picture doesn't cut
 * it off.
 */
const SIGN_POSITION = [-1.45, 2.1, -2.96] as const;
/** How far the room can be turned to either side, in radians. */
const MAX_TURN = 0.6;
const TURN_PER_PIXEL = 0.008;
/** How long a new item takes to grow to its size, in seconds. */
const GROW_SECONDS = 0.35;

/** The outer radius of the ring around the highlighted position, before it is scaled. */
const RING_RADIUS = 0.56;
/** The scale of the ring for large items. */
const RING_SCALES: Readonly<Partial<Record<RoomSlot, number>>> = { rug: 3, desk: 2.6 };

const signPlane = new PlaneGeometry(...SIGN_SIZE).translate(...SIGN_POSITION);
const [onAirSignOff, onAirSignOn] = [false, true].map(
  (isLive) => new MeshBasicMaterial({ map: onAirTexture(isLive), transparent: true, depthWrite: false }),
) as [MeshBasicMaterial, MeshBasicMaterial];

/**
 * The scale of a new item while it grows. `progress` goes from 0 to 1. Shortly before the end, the item is a
 * little too large.
 */
const getGrowScale = (progress: number) => 1 + 2.2 * (progress - 1) ** 3 + 1.2 * (progress - 1) ** 2;

/** Draws a streamer's room into an element. Returns null if the computer can't draw 3D graphics. */
export function createRoomView(
  container: HTMLElement,
  { isMotionReduced = false, isInteractive = false }: RoomViewOptions = {},
): RoomViewController | null {
  if (!modelRenderer) return null;
  const sky = new HemisphereLight('#ffffff', '#b9a48a', LIGHT_INTENSITY);
  const sun = new DirectionalLight('#fff4e0', LIGHT_INTENSITY);
  sun.position.set(4, 8, 6);
  const camera = new OrthographicCamera();
  camera.position.set(9, 7.6, 9);
  camera.lookAt(0, 1.15, 0);

  const floorLighting = createFloorLighting();
  const ring = new Mesh(
    new RingGeometry(0.5, RING_RADIUS, 48).rotateX(-Math.PI / 2),
    new MeshBasicMaterial({ transparent: true, opacity: 0.85, depthWrite: false }),
  );
  ring.visible = false;
  ring.renderOrder = 3;
  const onAirSign = new Mesh(signPlane, onAirSignOff);
  const mascot = new Group();
  mascot.position.set(MASCOT.x, 0, MASCOT.z);
  mascot.rotation.y = MASCOT.yaw;

  /** Everything that turns when the streamer drags the room. */
  const turntable = new Group().add(floorLighting.mesh, ring, onAirSign, mascot);
  const scene = new Scene().add(turntable, sky, sun, new AmbientLight('#fff0dc', 0.55));
  scene.matrixWorldAutoUpdate = false;

  let isDisposed = false;
  let level: RoomLevel = 'bedroom';
  let shell: Group | null = null;
  let isLive = false;
  let time = 0;
  let angle = 0;
  let targetAngle = 0;
  let hasLayout = false;
  /** The ids of the room's items, by position. Some of them may still be loading. */
  const itemIds = new Map<RoomSlot, string>();
  const placedItems = new Map<RoomSlot, PlacedItem>();
  /** The items that are growing to their size, each with the time at which this began. */
  const growingItems = new Map<Group, number>();
  /** Whether anything but the mascot has moved since the last frame. */
  let hasMoved = true;
  /** Whether the light and shadows on the floor must be drawn again. */
  let isFloorOutdated = true;
  const pendingLoads = new Set<Promise<void>>();

  function animate(seconds: number) {
    time += seconds;
    const [height, speed] = isLive ? [0.07, 5] : [0.035, 2.2];
    mascot.position.y = Math.abs(Math.sin(time * speed)) * height;
    mascot.rotation.y = MASCOT.yaw + 0.12 * Math.sin(0.7 * time);
    ring.material.opacity = 0.55 + 0.3 * Math.sin(4 * time);
    for (const [group, startedAt] of growingItems) {
      const progress = Math.min(1, (time - startedAt) / GROW_SECONDS);
      group.scale.setScalar(getGrowScale(progress));
      if (progress === 1) growingItems.delete(group);
      placeComputer();
      hasMoved = true;
    }
  }

  /**
   * Updates the matrices of the parts that have moved. Updating all of them would take most of the time of a
   * frame.
   */
  function updateMatrices(isTurning: boolean) {
    if (isFloorOutdated) drawFloor();
    if (hasMoved || isTurning) scene.updateMatrixWorld();
    else mascot.updateMatrixWorld();
    hasMoved = isFloorOutdated = false;
  }

  const view: View = {
    fps: 30,
    maxPixelRatio: 1.5,
    draw(renderer, { width, height, seconds }) {
      const viewWidth = VIEW_HEIGHT * (width / height);
      Object.assign(camera, {
        left: -viewWidth / 2,
        right: viewWidth / 2,
        top: VIEW_HEIGHT / 2,
        bottom: -VIEW_HEIGHT / 2,
      });
      camera.updateProjectionMatrix();
      if (!isMotionReduced) animate(seconds);
      const isTurning = Math.abs(targetAngle - angle) > 0.0005;
      angle += (targetAngle - angle) * (1 - Math.exp(-6 * seconds));
      turntable.rotation.y = angle;
      updateMatrices(isTurning);
      renderer.render(scene, camera);
      return !isMotionReduced || isTurning;
    },
  };
  const shownView = modelRenderer.show(container, view);

  const redraw = () => {
    hasMoved = true;
    shownView.redraw();
  };

  /**
   * Puts the computer on top of the desk, also while the desk is growing. Without a desk, the computer stands
   * on the floor.
   */
  function placeComputer() {
    const desk = placedItems.get('desk');
    placedItems.get('pc')?.group.position.setY(desk ? desk.height * desk.group.scale.y - 0.02 : 0);
  }

  function updateFurniture() {
    placeComputer();
    isFloorOutdated = true;
    redraw();
  }

  function drawFloor() {
    const footprints = [...placedItems]
      .filter(([slot]) => slot !== 'pc' || !placedItems.has('desk'))
      .flatMap(([, { footprint }]) => (footprint ? [footprint] : []));
    floorLighting.draw(level, [...footprints, { ...MASCOT, width: 0.9, depth: 0.7 }]);
  }

  function trackLoading(loading: Promise<void>) {
    pendingLoads.add(loading);
    void loading.finally(() => pendingLoads.delete(loading));
  }

  function removeItem(slot: RoomSlot) {
    placedItems.get(slot)?.group.removeFromParent();
    placedItems.delete(slot);
  }

  /** Loads an item and puts it into its position. Until then, the previous item stays there. */
  async function replaceItem(slot: RoomSlot, item: string, isAnimated: boolean) {
    const placedItem = await placeItem(slot, item);
    if (isDisposed || itemIds.get(slot) !== item) return;
    removeItem(slot);
    if (placedItem) {
      placedItems.set(slot, placedItem);
      turntable.add(placedItem.group);
      if (isAnimated && !isMotionReduced) growingItems.set(placedItem.group, time);
    }
    updateFurniture();
  }

  async function loadMascot() {
    const model = await loadRoomModel('puddle', 'h', MASCOT.height);
    if (model) mascot.add(model.group);
    redraw();
  }
  trackLoading(loadMascot());

  const abortController = new AbortController();
  if (isInteractive) {
    const { signal } = abortController;
    let lastX = 0;
    const startDrag = (event: PointerEvent) => {
      if (event.button !== 0) return;
      lastX = event.clientX;
      container.setPointerCapture(event.pointerId);
    };
    const drag = ({ pointerId, clientX }: PointerEvent) => {
      if (!container.hasPointerCapture(pointerId)) return;
      const newAngle = targetAngle + (clientX - lastX) * TURN_PER_PIXEL;
      targetAngle = Math.min(MAX_TURN, Math.max(-MAX_TURN, newAngle));
      lastX = clientX;
      redraw();
    };
    container.addEventListener('pointerdown', startDrag, { signal });
    container.addEventListener('pointermove', drag, { signal });
  }

  return {
    setLevel(newLevel) {
      if (shell && newLevel === level) return;
      level = newLevel;
      shell?.removeFromParent();
      shell = cloneRoomShell(newLevel);
      turntable.add(shell);
      const { background, light } = ROOM_PALETTES[newLevel];
      scene.background = new Color(background);
      sky.intensity = sun.intensity = LIGHT_INTENSITY * light;
      updateFurniture();
    },
    setLayout(layout) {
      // Animate new items only if the room was visible before.
      const isAnimated = hasLayout;
      hasLayout = true;
      for (const slot of ROOM_SLOTS) {
        const item = layout[slot];
        if (itemIds.get(slot) === item) continue;
        if (item) {
          itemIds.set(slot, item);
          trackLoading(replaceItem(slot, item, isAnimated));
        } else {
          itemIds.delete(slot);
          removeItem(slot);
          updateFurniture();
        }
      }
    },
    setLive(isNowLive) {
      isLive = isNowLive;
      onAirSign.material = isNowLive ? onAirSignOn : onAirSignOff;
      redraw();
    },
    setHighlight(slot) {
      ring.visible = slot !== null && slot !== 'wall';
      if (slot) {
        const [x, , z] = ROOM_SLOT_PLACEMENTS[slot].position;
        const scale = RING_SCALES[slot] ?? 1.6;
        // Keep the ring from reaching through the walls.
        const limitScale = (coordinate: number) =>
          Math.min(scale, (coordinate + FLOOR_SIZE / 2) / RING_RADIUS);
        ring.position.set(x, 0.025, z);
        ring.scale.set(limitScale(x), 1, limitScale(z));
      }
      redraw();
    },
    async ready() {
      while (pendingLoads.size > 0) await Promise.all(pendingLoads);
    },
    dispose() {
      isDisposed = true;
      abortController.abort();
      shownView.remove();
      disposeModel(new Group().add(floorLighting.mesh, ring));
    },
  };
}
