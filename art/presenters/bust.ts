import { addBlush } from './blush.ts';
import { buildBody } from './body.ts';
import { addBrows } from './brows.ts';
import { addEyes } from './eyes.ts';
import { addGlasses } from './glasses.ts';
import { addSkin, buildSkin } from './face.ts';
import { addHair, buildHair } from './hair.ts';
import { openHuman, type Place, type Points } from './human.ts';
import { addLashes } from './lashes.ts';
import { createModel } from './model.ts';
import type { Person } from './people.ts';
import { lightOn } from './shade.ts';
import { addTop, buildTop, necklineOf } from './top.ts';
import { addMouth } from './worn.ts';

/** From the eyes down to the model's lower edge, which no camera sees; in decimetres */
const BELOW_EYES = 3.6;
/** The model's middle, before that of the free one */
const FORWARD = 0.35;

let opened: ReturnType<typeof openHuman> | undefined;
const highest = (points: Points) =>
  points.reduce((most, value, i) => (i % 3 === 1 ? Math.max(most, value) : most), -Infinity);

/** A person from the chest up, one unit tall, who looks at the camera: the bytes of a `.glb` file. */
export async function bust(person: Person): Promise<Uint8Array<ArrayBuffer>> {
  const human = await (opened ??= openHuman());
  const body = buildBody(human, person);
  const { joints } = body;
  const eyes = joints['eye.L'][1];
  const bottom = eyes - BELOW_EYES;

  const hair = buildHair(human, body, person.hair.style);
  const skin = buildSkin(human, body, necklineOf(body, person.top.neck));
  const top = buildTop(human, body, person.top, bottom + 0.95);

  const scale = 1 / (Math.max(highest(hair.points), highest(skin.points)) - bottom);
  const place = ([x, y, z]: Place): Place => [x * scale, (y - bottom) * scale, (z - FORWARD) * scale];
  const model = createModel(
    { place, scale },
    { root: [0, bottom + 0.4, 0], neck: joints.neck02, head: joints.head, jaw: body.hinge },
  );

  // The page draws no shadows: they are in the colours.
  const view = { centre: [0, eyes - 1.2, 0.2] as const, reach: 4.2 };
  const [hairy, topLight, hairLight] = lightOn([skin, top, hair], [skin, top, hair], view);
  const [bare] = lightOn([skin], [skin, top], view);

  await addSkin(model, human, body, person, skin, { bare, hairy });
  await addBlush(model, human, body, person);
  await addMouth(model, human, body, person);
  await addLashes(model, body, skin, person);
  await addBrows(model, body, skin, person);
  await addTop(model, body, person.top, top, topLight);
  await addHair(model, hair, person.hair, hairLight);
  await addEyes(model, human, body, person);
  if (person.glasses) await addGlasses(model, body, person.glasses);
  return model.finish();
}
