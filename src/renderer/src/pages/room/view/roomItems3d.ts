import {
  AdditiveBlending,
  Box3,
  Color,
  Group,
  Mesh,
  MeshBasicMaterial,
  MeshLambertMaterial,
  MeshStandardMaterial,
  type Object3D,
  PlaneGeometry,
  SRGBColorSpace,
  TextureLoader,
  Vector3,
} from 'three';
import { createModelCache } from '../../../../../models/modelCache.ts';
import type { RoomSlot } from '../../../data/account/room.ts';
import type { Footprint } from './floorLight3d.ts';
import { FLAT_ROOM_ITEMS, type FlatRoomItem, MODEL_YAW_FIXES, ROOM_SLOT_PLACEMENTS } from './roomLooks.ts';
import { glowTexture } from './roomTextures3d.ts';

/*
 * Whatever is loaded or made here stays for all rooms of the page: there is little of it, and a room stands at once when
 * its page comes back. So nobody gives anything back.
 */

/** Something in its place in the room. */
export interface RoomThing {
  group: Group;
  /** How high it rises above the floor. */
  top: number;
  /** Of what throws a shadow. */
  print?: Footprint;
}

/** Light and cheap: the room keeps only a material's colour, picture and glow. */
function simplify(model: Object3D) {
  model.traverse((part) => {
    if (!(part instanceof Mesh) || !(part.material instanceof MeshStandardMaterial)) return;
    const { map, color, emissive, emissiveMap } = part.material;
    part.material.dispose();
    part.material = new MeshLambertMaterial({ map, color, emissive, emissiveMap });
  });
}

const shelf = createModelCache({ prepare: simplify });

/** Stands on 0, turns round its middle, and is as large as wanted. Null when it can't be had. */
export async function loadRoomModel(
  name: string,
  fit: 'w' | 'h',
  wanted: number,
): Promise<{ thing: Group; size: Vector3 } | null> {
  const taken = await shelf.load(`room3d/${name}.glb`);
  if (!taken) return null;
  const box = new Box3().setFromObject(taken.object);
  const size = box.getSize(new Vector3());
  const scale = wanted / Math.max(0.001, fit === 'h' ? size.y : Math.max(size.x, size.z));
  taken.object.position.sub(box.getCenter(new Vector3()).setY(box.min.y));
  const thing = new Group().add(taken.object);
  thing.scale.setScalar(scale);
  thing.rotation.y = MODEL_YAW_FIXES.get(name) ?? 0;
  return { thing, size: size.multiplyScalar(scale) };
}

const plane = new PlaneGeometry();
const glow = glowTexture();
const glows = new Map<string, MeshBasicMaterial>();

/** Light around a lamp. */
export function createGlow(colour: string, size: readonly [number, number], opacity: number): Mesh {
  const material =
    glows.get(colour) ??
    new MeshBasicMaterial({
      map: glow,
      color: colour,
      opacity,
      transparent: true,
      depthWrite: false,
      blending: AdditiveBlending,
    });
  glows.set(colour, material);
  const light = new Mesh(plane, material);
  light.scale.set(...size, 1);
  light.renderOrder = 3;
  return light;
}

const pictures = new Map<string, Promise<MeshLambertMaterial | MeshBasicMaterial>>();

async function loadPicture(name: string, { isGround, glow: isLamp }: FlatRoomItem) {
  const map = await new TextureLoader().loadAsync(`room/${name}.webp`);
  map.colorSpace = SRGBColorSpace;
  map.anisotropy = 4;
  const look = { map, transparent: true, depthWrite: !isGround, alphaTest: 0.02 };
  if (isLamp) return new MeshBasicMaterial(look);
  // What hangs on the left wall gets the least light.
  return new MeshLambertMaterial({ ...look, color: new Color().setScalar(isGround ? 1 : 1.2) });
}

async function hangPicture(name: string, flat: FlatRoomItem, size: number): Promise<Group | null> {
  const loading = pictures.get(name) ?? loadPicture(name, flat);
  pictures.set(name, loading);
  const material = await loading.catch(() => null);
  if (!material) {
    pictures.delete(name);
    return null;
  }
  const picture = new Mesh(plane, material);
  const [width, height] = flat.aspect > 1 ? [size, size / flat.aspect] : [size * flat.aspect, size];
  picture.scale.set(width, height, 1);
  if (flat.isGround) picture.rotation.x = -Math.PI / 2;
  const group = new Group().add(picture);
  if (flat.glow) {
    const light = createGlow(flat.glow, [width * 2.4, height * 2.9], 0.5);
    // On the wall: in one plane with the picture it would flicker.
    light.position.z = -0.02;
    group.add(light);
  }
  return group;
}

/** Null when it can't be had: its place stays empty. */
export async function placeItem(slot: RoomSlot, item: string): Promise<RoomThing | null> {
  const name = item.replace(/^room:/, '');
  const { at, yaw, fit, size } = ROOM_SLOT_PLACEMENTS[slot];
  const stand = (thing: Object3D) => {
    const group = new Group().add(thing);
    group.position.set(...at);
    group.rotation.y = yaw;
    return group;
  };
  const flat = FLAT_ROOM_ITEMS.get(name);
  if (flat) {
    const picture = await hangPicture(name, flat, size);
    return picture && { group: stand(picture), top: 0 };
  }
  const model = await loadRoomModel(name, fit, size);
  if (!model) return null;
  const group = stand(model.thing);
  if (name === 'light-ring') {
    const light = createGlow('#ffe9c0', [2, 2], 0.34);
    light.position.set(0, size * 0.8, 0.12);
    light.rotation.y = Math.PI / 4 - yaw;
    group.add(light);
  }
  const [x, , z] = at;
  return {
    group,
    top: model.size.y,
    print: { x, z, yaw: yaw + model.thing.rotation.y, width: model.size.x, depth: model.size.z },
  };
}
