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
import { ROOM_SLOTS, type RoomLayout, type RoomLevel, type RoomSlot } from '../../../data/account/room.ts';
import { modelRenderer } from '../../../ui/modelRenderer3d.ts';
import { createFloorLight } from './floorLight3d.ts';
import { loadRoomModel, placeItem, type RoomThing } from './roomItems3d.ts';
import { FLOOR, ROOM_PALETTES, ROOM_SLOT_PLACEMENTS } from './roomLooks.ts';
import { takeRoomShell } from './roomShell3d.ts';
import { onAirTexture, SIGN_SIZE } from './roomTextures3d.ts';

export interface RoomViewOptions {
  /** Nothing moves by itself. */
  isStill?: boolean;
  /** Dragging turns the room. */
  isInteractive?: boolean;
}

export interface RoomViewController {
  setLevel(level: RoomLevel): void;
  setLayout(layout: RoomLayout): void;
  setLive(isLive: boolean): void;
  /** Marks a place on the floor. */
  setHighlight(slot: RoomSlot | null): void;
  /** Once all that belongs into the room stands there, or can't be had. */
  ready(): Promise<void>;
  dispose(): void;
}

const LIGHT = 1.6;
/** How much of the room a picture shows from top to bottom. */
const VIEW_HEIGHT = 5.3;
const MASCOT = { x: 1.05, z: 0.75, yaw: -Math.PI / 4, height: 1.25 };
/** Clear of every window, and of the picture's upper edge. */
const SIGN_AT = [-1.45, 2.1, -2.96] as const;
const MOST_TURN = 0.6;
const TURN_PER_PIXEL = 0.008;
/** Things that are put into the room jump in, in seconds. */
const JUMP = 0.35;

const RING = 0.56;
const RING_SIZES: Readonly<Partial<Record<RoomSlot, number>>> = { rug: 3, desk: 2.6 };

const signPlane = new PlaneGeometry(...SIGN_SIZE).translate(...SIGN_AT);
const [signOff, signOn] = [false, true].map(
  (isLive) => new MeshBasicMaterial({ map: onAirTexture(isLive), transparent: true, depthWrite: false }),
) as [MeshBasicMaterial, MeshBasicMaterial];

/** A little beyond its size, and back. */
const jumpAt = (share: number) => 1 + 2.2 * (share - 1) ** 3 + 1.2 * (share - 1) ** 2;

/** Shows a streamer's room in an element; null where the computer can't draw it. */
export function createRoomView(
  place: HTMLElement,
  { isStill = false, isInteractive = false }: RoomViewOptions = {},
): RoomViewController | null {
  if (!modelRenderer) return null;
  const sky = new HemisphereLight('#ffffff', '#b9a48a', LIGHT);
  const sun = new DirectionalLight('#fff4e0', LIGHT);
  sun.position.set(4, 8, 6);
  const camera = new OrthographicCamera();
  camera.position.set(9, 7.6, 9);
  camera.lookAt(0, 1.15, 0);

  const floorLight = createFloorLight();
  const ring = new Mesh(
    new RingGeometry(0.5, RING, 48).rotateX(-Math.PI / 2),
    new MeshBasicMaterial({ transparent: true, opacity: 0.85, depthWrite: false }),
  );
  ring.visible = false;
  ring.renderOrder = 3;
  const sign = new Mesh(signPlane, signOff);
  const mascot = new Group();
  mascot.position.set(MASCOT.x, 0, MASCOT.z);
  mascot.rotation.y = MASCOT.yaw;

  /** All that turns. */
  const table = new Group().add(floorLight.thing, ring, sign, mascot);
  const scene = new Scene().add(table, sky, sun, new AmbientLight('#fff0dc', 0.55));
  scene.matrixWorldAutoUpdate = false;

  let isGone = false;
  let level: RoomLevel = 'bedroom';
  let shell: Group | null = null;
  let isLive = false;
  let time = 0;
  let turn = 0;
  let wantedTurn = 0;
  let isFurnished = false;
  const wanted = new Map<RoomSlot, string>();
  const things = new Map<RoomSlot, RoomThing>();
  const jumping = new Map<Group, number>();
  /** Something else stands there, or elsewhere. */
  let isChanged = true;
  let isFloorStale = true;
  const loading = new Set<Promise<void>>();

  function move(seconds: number) {
    time += seconds;
    const [height, pace] = isLive ? [0.07, 5] : [0.035, 2.2];
    mascot.position.y = Math.abs(Math.sin(time * pace)) * height;
    mascot.rotation.y = MASCOT.yaw + 0.12 * Math.sin(0.7 * time);
    ring.material.opacity = 0.55 + 0.3 * Math.sin(4 * time);
    for (const [group, since] of jumping) {
      const share = Math.min(1, (time - since) / JUMP);
      group.scale.setScalar(jumpAt(share));
      if (share === 1) jumping.delete(group);
      seatComputer();
      isChanged = true;
    }
  }

  /** Only what has moved is reckoned anew: that is most of a frame's script. */
  function settle(isTurning: boolean) {
    if (isFloorStale) drawFloor();
    if (isChanged || isTurning) scene.updateMatrixWorld();
    else mascot.updateMatrixWorld();
    isChanged = isFloorStale = false;
  }

  const view: View = {
    fps: 30,
    maxPixelRatio: 1.5,
    draw(renderer, { width, height, seconds }) {
      const wide = VIEW_HEIGHT * (width / height);
      Object.assign(camera, {
        left: -wide / 2,
        right: wide / 2,
        top: VIEW_HEIGHT / 2,
        bottom: -VIEW_HEIGHT / 2,
      });
      camera.updateProjectionMatrix();
      if (!isStill) move(seconds);
      const isTurning = Math.abs(wantedTurn - turn) > 0.0005;
      turn += (wantedTurn - turn) * (1 - Math.exp(-6 * seconds));
      table.rotation.y = turn;
      settle(isTurning);
      renderer.render(scene, camera);
      return !isStill || isTurning;
    },
  };
  const showing = modelRenderer.show(place, view);

  const change = () => {
    isChanged = true;
    showing.redraw();
  };

  /** Computers stand on desks, also on one that jumps in, or on the floor. */
  function seatComputer() {
    const desk = things.get('desk');
    things.get('pc')?.group.position.setY(desk ? desk.top * desk.group.scale.y - 0.02 : 0);
  }

  function arrange() {
    seatComputer();
    isFloorStale = true;
    change();
  }

  function drawFloor() {
    const prints = [...things]
      .filter(([slot]) => slot !== 'pc' || !things.has('desk'))
      .flatMap(([, { print }]) => (print ? [print] : []));
    floorLight.draw(level, [...prints, { ...MASCOT, width: 0.9, depth: 0.7 }]);
  }

  function wait(work: Promise<void>) {
    loading.add(work);
    void work.finally(() => loading.delete(work));
  }

  function remove(slot: RoomSlot) {
    things.get(slot)?.group.removeFromParent();
    things.delete(slot);
  }

  /** What stood there stays until the new thing has come. */
  async function replace(slot: RoomSlot, item: string, jumps: boolean) {
    const thing = await placeItem(slot, item);
    if (isGone || wanted.get(slot) !== item) return;
    remove(slot);
    if (thing) {
      things.set(slot, thing);
      table.add(thing.group);
      if (jumps && !isStill) jumping.set(thing.group, time);
    }
    arrange();
  }

  async function callMascot() {
    const puddle = await loadRoomModel('puddle', 'h', MASCOT.height);
    if (puddle) mascot.add(puddle.thing);
    change();
  }
  wait(callMascot());

  const listening = new AbortController();
  if (isInteractive) {
    const { signal } = listening;
    let last = 0;
    const press = (event: PointerEvent) => {
      if (event.button !== 0) return;
      last = event.clientX;
      place.setPointerCapture(event.pointerId);
    };
    const drag = ({ pointerId, clientX }: PointerEvent) => {
      if (!place.hasPointerCapture(pointerId)) return;
      const next = wantedTurn + (clientX - last) * TURN_PER_PIXEL;
      wantedTurn = Math.min(MOST_TURN, Math.max(-MOST_TURN, next));
      last = clientX;
      change();
    };
    place.addEventListener('pointerdown', press, { signal });
    place.addEventListener('pointermove', drag, { signal });
  }

  return {
    setLevel(next) {
      if (shell && next === level) return;
      level = next;
      shell?.removeFromParent();
      shell = takeRoomShell(next);
      table.add(shell);
      const { ground, light } = ROOM_PALETTES[next];
      scene.background = new Color(ground);
      sky.intensity = sun.intensity = LIGHT * light;
      arrange();
    },
    setLayout(layout) {
      // A room that is being looked at gets its things one by one; at first all of them are there.
      const jumps = isFurnished;
      isFurnished = true;
      for (const slot of ROOM_SLOTS) {
        const item = layout[slot];
        if (wanted.get(slot) === item) continue;
        if (item) {
          wanted.set(slot, item);
          wait(replace(slot, item, jumps));
        } else {
          wanted.delete(slot);
          remove(slot);
          arrange();
        }
      }
    },
    setLive(next) {
      isLive = next;
      sign.material = next ? signOn : signOff;
      change();
    },
    setHighlight(slot) {
      ring.visible = slot !== null && slot !== 'wall';
      if (slot) {
        const [x, , z] = ROOM_SLOT_PLACEMENTS[slot].at;
        const size = RING_SIZES[slot] ?? 1.6;
        // As far as the walls leave room.
        const upTo = (from: number) => Math.min(size, (from + FLOOR / 2) / RING);
        ring.position.set(x, 0.025, z);
        ring.scale.set(upTo(x), 1, upTo(z));
      }
      change();
    },
    async ready() {
      while (loading.size > 0) await Promise.all(loading);
    },
    dispose() {
      isGone = true;
      listening.abort();
      showing.remove();
      disposeModel(new Group().add(floorLight.thing, ring));
    },
  };
}
