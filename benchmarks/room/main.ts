import {
  DirectionalLight,
  Group,
  HemisphereLight,
  OrthographicCamera,
  Scene,
  type WebGLRenderer,
} from 'three';
import type { View } from '../../src/models/modelRenderer.ts';
import type { RoomSlot } from '../../src/renderer/src/data/account/virtualRoom.ts';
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

/** The baseline: the same models and pictures in the same light. */
async function createBaselineScene(): Promise<(renderer: WebGLRenderer) => void> {
  const items = await Promise.all(
    Object.entries(LAYOUT).map(([slot, item]) => placeItem(slot as RoomSlot, item)),
  );
  const puddle = await loadRoomModel('puddle', 'h', 1.25);
  const models = items.flatMap((item) => item?.group.children[0] ?? []);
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

/** Adds the global functions `drawRoom` and `drawBaseline`, which draw a number of frames. */
async function prepareRoom() {
  const sharedRenderer = modelRenderer!;
  const { show: showView } = sharedRenderer;
  let view: View | undefined;
  sharedRenderer.show = (container, newView) => showView(container, (view = newView));
  const room = createRoomView(document.querySelector<HTMLElement>('#room')!)!;
  room.setLevel('penthouse');
  room.setLayout(LAYOUT);
  room.setLive(true);
  await room.ready();
  const drawRoom = view!.draw.bind(view);
  const renderer = await new Promise<WebGLRenderer>((resolve) => {
    // Get the renderer when the room is drawn the next time. `false` means that nothing moves, so no further
    // frames are drawn automatically.
    view!.draw = (foundRenderer) => (resolve(foundRenderer), false);
    room.setLive(true);
  });
  const drawBaseline = await createBaselineScene();
  // Don't let WebGL draw anything. On a computer without a graphics card, the processor would draw, and this
  // time would be counted as time of the scripts.
  Object.assign(renderer.getContext(), { drawElements() {}, drawArrays() {} });
  const drawFrames = (draw: () => void) => (frames: number) => {
    for (let frame = 0; frame < frames; frame++) draw();
  };
  Object.assign(window, {
    drawRoom: drawFrames(() => drawRoom(renderer, FRAME)),
    drawBaseline: drawFrames(() => drawBaseline(renderer)),
  });
}

void prepareRoom();
