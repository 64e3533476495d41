import { addBlush } from './blush.ts';
import { buildBody } from './body.ts';
import { addBrows } from './brows.ts';
import { addEyes } from './eyes.ts';
import { addGlasses } from './glasses.ts';
import { addSkin, buildSkin } from './skinMesh.ts';
import { addHair, buildHair } from './hair.ts';
import { loadHuman, type Vector, type Points } from './human.ts';
import { addLashes } from './lashes.ts';
import { createModel } from './model.ts';
import type { Person } from './people.ts';
import { computeAmbientLight } from './ambientLight.ts';
import { addGarment, buildGarment, createNeckline } from './garment.ts';
import { addMouth } from './mouth.ts';

/**
 * The distance from the eyes to the model's lower edge, in decimetres. The page's camera never shows this
 * edge.
 */
const EYES_TO_EDGE = 3.6;
/** How far the model's centre lies in front of the free model's centre, in decimetres. */
const FORWARD_OFFSET = 0.35;

let humanPromise: ReturnType<typeof loadHuman> | undefined;
const getHighest = (points: Points) =>
  points.reduce((most, value, i) => (i % 3 === 1 ? Math.max(most, value) : most), -Infinity);

/**
 * Creates a person from the chest upwards, who looks at the camera. Returns a `.glb` file. The model is one
 * unit high.
 */
export async function createBust(person: Person): Promise<Uint8Array<ArrayBuffer>> {
  const human = await (humanPromise ??= loadHuman());
  const body = buildBody(human, person);
  const { joints } = body;
  const eyeHeight = joints['eye.L'][1];
  const bottom = eyeHeight - EYES_TO_EDGE;

  const hair = buildHair(human, body, person.hair.style);
  const skin = buildSkin(human, body, createNeckline(body, person.garment.innerNeckline));
  const garment = buildGarment(human, body, person.garment, bottom + 0.95);

  const scale = 1 / (Math.max(getHighest(hair.points), getHighest(skin.points)) - bottom);
  const toModel = ([x, y, z]: Vector): Vector => [
    x * scale,
    (y - bottom) * scale,
    (z - FORWARD_OFFSET) * scale,
  ];
  const model = createModel(
    { toModel, scale },
    { root: [0, bottom + 0.4, 0], neck: joints.neck02, head: joints.head, jaw: body.jawHinge },
  );

  // The page draws no shadows. So compute them here and store them in the colours.
  const view = { centre: [0, eyeHeight - 1.2, 0.2] as const, radius: 4.2 };
  const [lightUnderHair, garmentLight, hairLight] = computeAmbientLight(
    [skin, garment, hair],
    [skin, garment, hair],
    view,
  );
  const [lightWithoutHair] = computeAmbientLight([skin], [skin, garment], view);

  await addSkin(model, human, body, person, skin, {
    withoutHair: lightWithoutHair,
    withHair: lightUnderHair,
  });
  await addBlush(model, human, body, person);
  await addMouth(model, human, body, person);
  await addLashes(model, body, skin, person);
  await addBrows(model, body, skin, person);
  await addGarment(model, body, person.garment, garment, garmentLight);
  await addHair(model, hair, person.hair, hairLight);
  await addEyes(model, human, body, person);
  if (person.glasses) await addGlasses(model, body, person.glasses);
  return model.finish();
}
