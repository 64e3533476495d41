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
import type { RoomSlot } from '../../../data/account/virtualRoom.ts';
import type { RoomItemFootprint } from './floorLighting3d.ts';
import { FLAT_ROOM_ITEMS, type FlatRoomItem, MODEL_YAW_FIXES, ROOM_SLOT_PLACEMENTS } from './roomDesign.ts';
import { glowTexture } from './roomTextures3d.ts';

/*
 * The models and textures that are loaded in this file are shared by all rooms and never disposed. There are
 * only a few of them, and the next room appears at once.
 */

/** An item in its position in the room. */
export interface PlacedItem {
  group: Group;
  /** The height of the item, for what stands on it. */
  height: number;
  /** The area that the item covers on the floor. Undefined if the item casts no shadow. */
  footprint?: RoomItemFootprint;
}

/**
 * Replaces the materials of a model by simpler ones that are drawn faster. These have only a colour, a
 * texture and a glow.
 */
function simplifyMaterials(model: Object3D) {
  model.traverse((part) => {
    if (!(part instanceof Mesh) || !(part.material instanceof MeshStandardMaterial)) return;
    const { map, color, emissive, emissiveMap } = part.material;
    part.material.dispose();
    part.material = new MeshLambertMaterial({ map, color, emissive, emissiveMap });
  });
}

const modelCache = createModelCache({ prepare: simplifyMaterials });

/**
 * Loads a model and scales it: its height ("h"), or the longer side of its base ("w"), gets the size
 * `targetSize`. The model stands at height 0 and turns around its centre. Null if it can't be loaded.
 */
export async function loadRoomModel(
  name: string,
  measuredSide: 'w' | 'h',
  targetSize: number,
): Promise<{ group: Group; size: Vector3 } | null> {
  const model = await modelCache.load(`room3d/${name}.glb`);
  if (!model) return null;
  const box = new Box3().setFromObject(model.object);
  const size = box.getSize(new Vector3());
  const scale = targetSize / Math.max(0.001, measuredSide === 'h' ? size.y : Math.max(size.x, size.z));
  model.object.position.sub(box.getCenter(new Vector3()).setY(box.min.y));
  const group = new Group().add(model.object);
  group.scale.setScalar(scale);
  group.rotation.y = MODEL_YAW_FIXES.get(name) ?? 0;
  return { group, size: size.multiplyScalar(scale) };
}

const unitPlane = new PlaneGeometry();
const glowMap = glowTexture();
const glowMaterialByColour = new Map<string, MeshBasicMaterial>();

/** Creates the glow around a lamp. */
export function createGlow(colour: string, size: readonly [number, number], opacity: number): Mesh {
  const material =
    glowMaterialByColour.get(colour) ??
    new MeshBasicMaterial({
      map: glowMap,
      color: colour,
      opacity,
      transparent: true,
      depthWrite: false,
      blending: AdditiveBlending,
    });
  glowMaterialByColour.set(colour, material);
  const mesh = new Mesh(unitPlane, material);
  mesh.scale.set(...size, 1);
  mesh.renderOrder = 3;
  return mesh;
}

const pictureMaterials = new Map<string, Promise<MeshLambertMaterial | MeshBasicMaterial>>();

async function loadPictureMaterial(name: string, { isOnFloor, glowColour }: FlatRoomItem) {
  const map = await new TextureLoader().loadAsync(`room/${name}.webp`);
  map.colorSpace = SRGBColorSpace;
  map.anisotropy = 4;
  const options = { map, transparent: true, depthWrite: !isOnFloor, alphaTest: 0.02 };
  if (glowColour) return new MeshBasicMaterial(options);
  // Pictures on the walls get less light than those on the floor, so they are made a little brighter.
  return new MeshLambertMaterial({ ...options, color: new Color().setScalar(isOnFloor ? 1 : 1.2) });
}

async function createPicture(name: string, flatItem: FlatRoomItem, size: number): Promise<Group | null> {
  const loading = pictureMaterials.get(name) ?? loadPictureMaterial(name, flatItem);
  pictureMaterials.set(name, loading);
  const material = await loading.catch(() => null);
  if (!material) {
    pictureMaterials.delete(name);
    return null;
  }
  const picture = new Mesh(unitPlane, material);
  const [width, height] =
    flatItem.aspectRatio > 1 ? [size, size / flatItem.aspectRatio] : [size * flatItem.aspectRatio, size];
  picture.scale.set(width, height, 1);
  if (flatItem.isOnFloor) picture.rotation.x = -Math.PI / 2;
  const group = new Group().add(picture);
  if (flatItem.glowColour) {
    const light = createGlow(flatItem.glowColour, [width * 2.4, height * 2.9], 0.5);
    // Place the glow just behind the picture: in the same plane, the two would flicker.
    light.position.z = -0.02;
    group.add(light);
  }
  return group;
}

/** Loads an item and puts it into its position. Null if it can't be loaded: the position stays empty then. */
export async function placeItem(slot: RoomSlot, item: string): Promise<PlacedItem | null> {
  const name = item.replace(/^room:/, '');
  const { position, yaw, measuredSide, size } = ROOM_SLOT_PLACEMENTS[slot];
  const moveToSlot = (object: Object3D) => {
    const group = new Group().add(object);
    group.position.set(...position);
    group.rotation.y = yaw;
    return group;
  };
  const flatItem = FLAT_ROOM_ITEMS.get(name);
  if (flatItem) {
    const picture = await createPicture(name, flatItem, size);
    return picture && { group: moveToSlot(picture), height: 0 };
  }
  const model = await loadRoomModel(name, measuredSide, size);
  if (!model) return null;
  const group = moveToSlot(model.group);
  if (name === 'light-ring') {
    const light = createGlow('#ffe9c0', [2, 2], 0.34);
    light.position.set(0, size * 0.8, 0.12);
    light.rotation.y = Math.PI / 4 - yaw;
    group.add(light);
  }
  const [x, , z] = position;
  return {
    group,
    height: model.size.y,
    footprint: { x, z, yaw: yaw + model.group.rotation.y, width: model.size.x, depth: model.size.z },
  };
}
