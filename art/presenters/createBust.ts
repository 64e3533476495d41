import { addBlush } from './blush.ts';
import { buildBody } from './body.ts';
import { addBrows } from './brows.ts';
import { addEyes } from './eyes.ts';
import { addGlasses } from './glasses.ts';
import { addSkin, buildSkin } from './skinMesh.ts';
import { addHair, buildHair } from './hair.ts';
import { loadHuman, type Vector, type Points } from './human.ts';
import { addLashes } from './lashes.ts';
import { createModelWithBones } from './model.ts';
import type { PresenterAppearance } from './people.ts';
import { computeAmbientLight } from './ambientLight.ts';
import { addGarment, buildGarment, createNecklineHeightFunction } from './garment.ts';
import { addMouth } from './mouth.ts';

/**
 * The distance from the eyes to the model's lower edge, in decimetres. The page's camera never shows this
 * edge.
 */
const EYES_TO_EDGE = 3.6;
/**
 * The finished model's origin lies this far in front of the base model's origin, in decimetres.
 */
const FORWARD_OFFSET = 0.35;

let humanPromise: ReturnType<typeof loadHuman> | undefined;
const getHighest = (points: Points) =>
  points.reduce((most, value, i) => (i % 3 === 1 ? Math.max(most, value) : most), -Infinity);

/**
 * Creates a person from the chest upwards, who looks at the camera. Returns a `.glb` file. The model is one
 * unit high.
 */
export async function createBust(appearance: PresenterAppearance): Promise<Uint8Array<ArrayBuffer>> {
  const baseModel = await (humanPromise ??= loadHuman());
  const body = buildBody(baseModel, appearance);
  const { joints } = body;
  const eyeHeight = joints['eye.L'][1];
  const bottom = eyeHeight - EYES_TO_EDGE;

  const hair = buildHair(baseModel, body, appearance.hair.style);
  const skin = buildSkin(
    baseModel,
    body,
    createNecklineHeightFunction(body, appearance.garment.innerNeckline),
  );
  const garment = buildGarment(baseModel, body, appearance.garment, bottom + 0.95);

  const scale = 1 / (Math.max(getHighest(hair.points), getHighest(skin.points)) - bottom);
  const toModel = ([x, y, z]: Vector): Vector => [
    x * scale,
    (y - bottom) * scale,
    (z - FORWARD_OFFSET) * scale,
  ];
  const presenterModel = createModelWithBones(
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

  await addSkin(presenterModel, baseModel, body, appearance, skin, {
    withoutHairShadow: lightWithoutHair,
    withHairShadow: lightUnderHair,
  });
  await addBlush(presenterModel, baseModel, body, appearance);
  await addMouth(presenterModel, baseModel, body, appearance);
  await addLashes(presenterModel, body, skin, appearance);
  await addBrows(presenterModel, body, skin, appearance);
  await addGarment(presenterModel, body, appearance.garment, garment, garmentLight);
  await addHair(presenterModel, hair, appearance.hair, hairLight);
  await addEyes(presenterModel, baseModel, body, appearance);
  if (appearance.glasses) await addGlasses(presenterModel, body, appearance.glasses);
  return presenterModel.finish();
}
