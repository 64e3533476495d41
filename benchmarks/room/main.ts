import {
  DirectionalLight,
  Group,
  HemisphereLight,
  OrthographicCamera,
  Scene,
  type WebGLRenderer,
} from 'three';
import type { View } from '../../src/models/modelRenderer.ts';
import type { RoomSlot } from '../../src/renderer/src/data/account/room.ts';
import { createRoomView } from '../../src/renderer/src/pages/room/view/createRoomView3d.ts';
import { loadRoomModel, placeItem } from '../../src/renderer/src/pages/room/view/roomItems3d.ts';
import { modelRenderer } from '../../src/renderer/src/ui/modelRenderer3d.ts';

const LAYOUT = {
  rug: 'room:rug-round',
  desk: 'room:desk-gaming',
  pc: 'room:pc-rig',
  chair: 'room:chair-gaming',
  light: 'room:light-ring',
  wall: 'room:light-neon',
  plant: 'room:plant-monstera',
  plush: 'room:plush-puddle',
} satisfies Record<RoomSlot, string>;

const FRAME = { width: 48, height: 32, seconds: 1 / 30 };

/** The same models and pictures in the same light, and nothing else. */
async function openBareScene(): Promise<(renderer: WebGLRenderer) => void> {
  const things = await Promise.all(
    Object.entries(LAYOUT).map(([slot, item]) => placeItem(slot as RoomSlot, item)),
  );
  const puddle = await loadRoomModel('puddle', 'h', 1.25);
  const models = things.flatMap((thing) => thing?.group.children[0] ?? []);
  const scene = new Scene().add(
    new Group().add(...models, puddle!.group),
    new DirectionalLight('#ffffff', 1.6),
    new HemisphereLight('#ffffff', '#b9a48a', 1.6),
  );
  const camera = new OrthographicCamera(-4, 4, 2.65, -2.65);
  camera.position.set(9, 7.6, 9);
  camera.lookAt(0, 1.15, 0);
  return (renderer) => renderer.render(scene, camera);
}

/** Puts on the window what draws so many frames of a full room, and of a bare render of what stands in it. */
async function openRoom() {
  const stage = modelRenderer!;
  const { show } = stage;
  let view: View | undefined;
  stage.show = (place, shown) => show(place, (view = shown));
  const room = createRoomView(document.querySelector<HTMLElement>('#room')!)!;
  room.setLevel('penthouse');
  room.setLayout(LAYOUT);
  room.setLive(true);
  await room.ready();
  const drawRoom = view!.draw.bind(view);
  const renderer = await new Promise<WebGLRenderer>((found) => {
    // From now on frames are drawn by hand.
    view!.draw = (own) => (found(own), false);
    room.setLive(true);
  });
  const drawBare = await openBareScene();
  // Without a graphics card its work would fall to the processor, and hold the script.
  Object.assign(renderer.getContext(), { drawElements() {}, drawArrays() {} });
  const repeat = (draw: () => void) => (frames: number) => {
    for (let frame = 0; frame < frames; frame++) draw();
  };
  Object.assign(window, {
    drawRoom: repeat(() => drawRoom(renderer, FRAME)),
    drawBare: repeat(() => drawBare(renderer)),
  });
}

void openRoom();
