import {
  Box3,
  type BufferAttribute,
  type Bone,
  Color,
  Euler,
  Group,
  type Material,
  Mesh,
  MeshBasicMaterial,
  MeshLambertMaterial,
  MeshStandardMaterial,
  type Object3D,
  Quaternion,
  DoubleSide,
  SkinnedMesh,
  Sphere,
} from 'three';
import { clamp, damp, type HostCharacter, type CharacterOptions, smoothstep } from './character.ts';
import {
  type Feeling,
  FEELINGS,
  type FeelingName,
  GESTURES,
  type GestureName,
  gesturePose,
  LIP_KEYS,
  type Morph,
  MORPHS,
  VISEMES,
} from './personMoves.ts';
import { createSpeechPlayer } from './speechPlayer.ts';

const MS_PER_LETTER = 62;
const LIPS_AHEAD_SECONDS = 0.04;
/** How long an emotion is shown before the face returns to a slight smile, in seconds. */
const EMOTE_SECONDS = 7;
/** How much weaker a smile or a frown is while the person speaks, as a share. */
const TALK_CALM = 0.55;
/** How far the jaw opens for a spoken "ah", in radians. The lips are then about 7 mm apart. */
const JAW_MAX = 0.085;
const HEAD_LIMIT = { yaw: 0.3, pitch: 0.18, roll: 0.15 };
const EYE_LIMIT = { yaw: 0.4, pitch: 0.25 };
const EYES = ['eye_L', 'eye_R'];

/** How strongly skin reflects the light of the room. At full strength, it would look like wax. */
const SKIN_REFLECTION = 0.4;
const isSkin = ({ name }: Material) => /skin|^lip_inner/i.test(name);

/**
 * Prepares the 3D model of a person: changes its materials, so that they look natural, and sets the bounds of
 * its meshes. Call it once, before the model is copied.
 */
export function tuneMaterials(model: Object3D): void {
  const naturalMaterials = new Map<Material, Material>();
  const getNaturalMaterial = (material: Material): Material => {
    const naturalMaterial = naturalMaterials.get(material) ?? makeMaterialLookNatural(material);
    naturalMaterials.set(material, naturalMaterial);
    return naturalMaterial;
  };
  model.traverse((part) => {
    if (!(part instanceof Mesh)) return;
    if (part instanceof SkinnedMesh) setRestingBounds(part);
    const { material } = part as { material: Material | Material[] };
    part.material = Array.isArray(material) ? material.map(getNaturalMaterial) : getNaturalMaterial(material);
  });
}

/**
 * Sets the bounds of a mesh in its resting pose. Otherwise, three.js calculates them from the position of
 * every point, which takes a tenth of a second.
 */
function setRestingBounds(part: SkinnedMesh): void {
  part.boundingBox = new Box3().setFromBufferAttribute(
    part.geometry.getAttribute('position') as BufferAttribute,
  );
  part.boundingSphere = part.boundingBox.getBoundingSphere(new Sphere());
}

function makeMaterialLookNatural(material: Material): Material {
  if (!(material instanceof MeshStandardMaterial)) return material;
  if (isSkin(material)) {
    material.roughnessMap = null;
    material.roughness = 0.74;
    material.metalness = 0;
    material.envMapIntensity = SKIN_REFLECTION;
    const { r, g } = material.color;
    if (material.name === 'lip_inner' && r > 0.95 && g > 0.95) material.color.setRGB(0.5, 0.33, 0.33);
    return material;
  }
  const { name, color } = material;
  const replacements = {
    mouth_cavity: () => new MeshBasicMaterial({ color: new Color('#1b0c0e'), side: DoubleSide }),
    // With a glossy material, the tongue would reflect the room at flat angles, and look pale.
    tongue: () =>
      new MeshLambertMaterial({
        color,
        map: material.map,
        vertexColors: material.vertexColors,
        side: DoubleSide,
      }),
    teeth: () =>
      new MeshLambertMaterial({
        color: color.clone().multiplyScalar(0.72),
        map: material.map,
        vertexColors: material.vertexColors,
        side: DoubleSide,
      }),
  };
  if (!Object.hasOwn(replacements, name)) return material;
  const replacement = replacements[name as keyof typeof replacements]();
  replacement.name = name;
  material.dispose();
  return replacement;
}

/** Returns slow noise between -1 and 1, which doesn't seem to repeat. */
const getNoise = (t: number, seed: number) =>
  0.6 * Math.sin(0.31 * t + seed) +
  0.3 * Math.sin(0.73 * t + 2.1 * seed) +
  0.1 * Math.sin(1.37 * t + 3.7 * seed);
const clamp01 = (value: number) => clamp(value, 0, 1);

const hasKey = <Table extends object>(table: Table, name: string): name is keyof Table & string =>
  Object.hasOwn(table, name);

/**
 * Creates a person from a 3D model of a head and shoulders. The person blinks, looks around, and speaks with
 * lips and brows.
 */
export function createHumanCohost(humanModel: Object3D, options: CharacterOptions = {}): HostCharacter {
  const { random = Math.random } = options;
  const randomSigned = () => random() * 2 - 1;
  const group = new Group();
  group.add(humanModel);
  const faceMeshes: Mesh[] = [];
  humanModel.traverse((part) => {
    if (!(part instanceof Mesh)) return;
    if (part.morphTargetDictionary) faceMeshes.push(part);
    const skins = ([part.material].flat() as Material[]).filter(
      (material): material is MeshStandardMaterial =>
        material instanceof MeshStandardMaterial && isSkin(material),
    );
    // three.js only uses `envMapIntensity` of materials that have an environment map of their own. So give
    // the skin that of the room.
    part.onBeforeRender = (_renderer, { environment }) => {
      for (const skin of skins) {
        if (skin.envMap === environment) continue;
        skin.envMap = environment;
        skin.needsUpdate = true;
      }
    };
  });
  const bones = (['root', 'neck', 'head', 'jaw'] as const).flatMap((name) => {
    const bone = humanModel.getObjectByName(name) as Bone | undefined;
    return bone ? [{ name, bone, rest: bone.quaternion.clone() }] : [];
  });
  const eyes = EYES.flatMap((name) => {
    const eye = humanModel.getObjectByName(name);
    return eye ? [{ eye, rest: eye.quaternion.clone() }] : [];
  });
  const speechPlayer = createSpeechPlayer({
    characterOptions: options,
    msPerLetter: MS_PER_LETTER,
    lipsAheadSeconds: LIPS_AHEAD_SECONDS,
  });

  let time = 100 * random();
  let feeling: FeelingName = 'happy';
  let emoteAge = 0;
  // The face as it looks now, on its way to the emotion in `feeling`.
  const face: Feeling = { ...FEELINGS.happy };
  const weights = Object.fromEntries(MORPHS.map((name) => [name, 0])) as Record<Morph, number>;
  let gesture: GestureName = 'none';
  let gestureAge = 0;
  const blink = { nextIn: 1 + 2 * random(), age: -1, isDouble: false };
  // Where the idle head is turned, and where it is turning to. `nextIn`: the seconds until it turns again.
  const attention = { yaw: 0, pitch: 0, roll: 0, toYaw: 0, toPitch: 0, toRoll: 0, nextIn: 2 };
  const gaze = { x: 0, y: 0 };
  const glance = { x: 0, y: 0, nextIn: 1 };
  const lips = { wide: 0, pucker: 0, upperLipUp: 0, lowerLipDown: 0 };
  const body = { yaw: 0, roll: 0 };
  const micro = { strength: 0, nextIn: 4 };
  // How loud the voice is at the moment, from 0 to 1.
  let loudness = 0;
  let averageLoudness = 0;
  let voiceLevel = 0;
  let jawOpening = 0;
  let stress = 0;
  // How far a stressed syllable has lifted the brows, from 0 to 1.
  let browPulse = 0;
  let nod = 0;
  let talkShare = 0;

  const blinkSoon = (seconds: number) => (blink.nextIn = Math.min(blink.nextIn, seconds));
  const setEmote = (name: string) => {
    const newFeeling = hasKey(FEELINGS, name) ? name : 'happy';
    if (newFeeling !== feeling) blinkSoon(0.08);
    feeling = newFeeling;
    emoteAge = 0;
  };
  const setGesture = (name: string) => {
    if (!hasKey(GESTURES, name) || name === 'none') return;
    gesture = name;
    gestureAge = 0;
  };

  const moveFeeling = (seconds: number) => {
    emoteAge += seconds;
    if (!speechPlayer.isSpeaking && emoteAge > EMOTE_SECONDS && feeling !== 'happy') setEmote('happy');
    const target = FEELINGS[feeling];
    for (const name of Object.keys(face) as (keyof Feeling)[]) {
      face[name] = damp(face[name], target[name], name.startsWith('head') ? 4 : 5, seconds);
    }
  };

  /** Returns how far the spoken line opens the jaw, from 0 to 1. */
  const moveLips = (seconds: number): number => {
    const mouthState = speechPlayer.readMouth();
    const shape = VISEMES[mouthState?.shape ?? '_'];
    let open = 0;
    if (mouthState) {
      const soundLevel = mouthState.loudness ?? shape.jaw * (0.75 + 0.25 * Math.sin(23 * time));
      loudness = damp(loudness, soundLevel, 30, seconds);
      open =
        mouthState.loudness === null
          ? shape.jaw
          : 0.55 * shape.jaw + 0.65 * loudness * (loudness > 0.04 ? 1 : 0.2);
    } else if (!speechPlayer.isSpeaking) {
      loudness = damp(loudness, 0, 10, seconds);
    }
    for (const key of LIP_KEYS) lips[key] = damp(lips[key], shape[key], 13, seconds);
    return open;
  };

  /** When a syllable is stressed, the brows rise and the head nods. */
  const moveStress = (seconds: number) => {
    const previousAverage = averageLoudness;
    averageLoudness = damp(averageLoudness, loudness, 3, seconds);
    if (speechPlayer.isSpeaking && loudness - previousAverage > 0.22 && stress <= 0) {
      stress = 0.35;
      browPulse = 1;
      nod = 1;
      if (random() < 0.15) blinkSoon(0.1);
    }
    stress -= seconds;
    browPulse = damp(browPulse, 0, 4, seconds);
    nod = damp(nod, 0, 6, seconds);
    voiceLevel = damp(voiceLevel, speechPlayer.isSpeaking ? loudness : 0, 18, seconds);
  };

  /** Returns how far the eyelids are closed, from 0 to 1. */
  const moveLids = (seconds: number): number => {
    blink.nextIn -= seconds;
    if (blink.age < 0 && blink.nextIn <= 0) {
      blink.age = 0;
      blink.isDouble = random() < 0.14;
      blink.nextIn = speechPlayer.isSpeaking ? 1.6 + 2.6 * random() : 2.4 + 3.8 * random();
    }
    if (blink.age < 0) return 0;
    blink.age += seconds;
    if (blink.age >= 0.21) {
      blink.age = -1;
      if (blink.isDouble) blink.nextIn = 0.09;
      return 0;
    }
    return smoothstep(0, 0.065, blink.age) * (1 - smoothstep(0.1, 0.21, blink.age));
  };

  const moveAttention = (seconds: number) => {
    attention.nextIn -= seconds;
    if (attention.nextIn <= 0) {
      const isBig = random() < 0.3;
      attention.toYaw = randomSigned() * (isBig ? 0.14 : 0.06);
      attention.toPitch = randomSigned() * (isBig ? 0.06 : 0.03);
      attention.toRoll = randomSigned() * 0.03;
      attention.nextIn = (speechPlayer.isSpeaking ? 1.6 : 2.5) + 4 * random();
      if (isBig) blinkSoon(0.02);
    }
    attention.yaw = damp(attention.yaw, attention.toYaw, 7, seconds);
    attention.pitch = damp(attention.pitch, attention.toPitch, 7, seconds);
    attention.roll = damp(attention.roll, attention.toRoll, 7, seconds);
    micro.nextIn -= seconds;
    if (micro.nextIn <= 0) {
      micro.strength = 1;
      micro.nextIn = 5 + 7 * random();
    }
    micro.strength = damp(micro.strength, 0, 1.2, seconds);
  };

  const setWeights = (seconds: number, targets: Record<Morph, number>) => {
    for (const name of MORPHS) {
      const isLid = name === 'blink_L' || name === 'blink_R';
      weights[name] = isLid ? targets[name] : damp(weights[name], targets[name], 14, seconds);
      for (const { morphTargetDictionary, morphTargetInfluences } of faceMeshes) {
        const index = morphTargetDictionary?.[name];
        if (index !== undefined && morphTargetInfluences) morphTargetInfluences[index] = weights[name];
      }
    }
  };

  const rotation = new Quaternion();
  const angles = new Euler();
  const pose = (turns: Record<(typeof bones)[number]['name'], [x: number, y: number, z: number]>) => {
    for (const { name, bone, rest } of bones) {
      bone.quaternion.copy(rest).multiply(rotation.setFromEuler(angles.set(...turns[name], 'XYZ')));
    }
  };

  /**
   * The eyes keep looking at the viewer while the head turns. From time to time they jump a little, as real
   * eyes do.
   */
  const turnEyes = (seconds: number, pitch: number, yaw: number) => {
    glance.nextIn -= seconds;
    if (glance.nextIn <= 0)
      Object.assign(glance, {
        x: 0.03 * randomSigned(),
        y: 0.02 * randomSigned(),
        nextIn: 0.7 + 2.2 * random(),
      });
    const pitchAngle = face.gazePitch - pitch - 0.2 * gaze.y + glance.y;
    const yawAngle = face.gazeYaw - yaw + 0.35 * gaze.x + glance.x;
    rotation.setFromEuler(
      angles.set(
        clamp(pitchAngle, -EYE_LIMIT.pitch, EYE_LIMIT.pitch),
        clamp(yawAngle, -EYE_LIMIT.yaw, EYE_LIMIT.yaw),
        0,
      ),
    );
    for (const { eye, rest } of eyes) eye.quaternion.copy(rotation).multiply(rest);
  };

  return {
    group,
    update(elapsed) {
      const seconds = clamp(elapsed, 0, 0.1);
      time += seconds;
      moveFeeling(seconds);
      const spokenOpening = moveLips(seconds);
      moveStress(seconds);

      // An emotion opens the mouth only for a moment.
      const fade = 1 - 0.85 * smoothstep(0.7, 1.9, emoteAge);
      const emoteOpening = face.jaw * fade * (speechPlayer.isSpeaking ? 0.4 : 1);
      const opening = clamp01(Math.max(spokenOpening, emoteOpening));
      jawOpening = damp(jawOpening, opening, opening > jawOpening ? 18 : 11, seconds);
      const lidsClosed = moveLids(seconds);
      moveAttention(seconds);
      gestureAge += seconds;
      if (gestureAge >= GESTURES[gesture]) gesture = 'none';
      const headMove = gesturePose(gesture, gestureAge);

      talkShare = damp(
        talkShare,
        speechPlayer.isSpeaking ? 1 : 0,
        speechPlayer.isSpeaking ? 9 : 3.5,
        seconds,
      );
      const calm = 1 - TALK_CALM * talkShare;
      const smile = clamp01(face.smile + headMove.smile + 0.08 * micro.strength) * calm;
      const squint = clamp01(face.squint + 0.25 * clamp01(face.smile + headMove.smile)) * (1 - lidsClosed);
      const wideEyes = clamp01(face.eyeWide) * (1 - lidsClosed);
      setWeights(seconds, {
        blink_L: lidsClosed,
        blink_R: lidsClosed,
        squint_L: squint,
        squint_R: squint,
        eyeWide_L: wideEyes,
        eyeWide_R: wideEyes,
        browUp: clamp01(face.browUp + 0.28 * browPulse + headMove.browUp + 0.05 * getNoise(0.6 * time, 7)),
        browDown: clamp01(face.browDown),
        browInnerUp: clamp01(face.browInnerUp),
        smile_L: clamp01(smile + face.smile_L * calm),
        smile_R: smile,
        frown: clamp01(face.frown + headMove.frown) * calm,
        wide: clamp01(lips.wide),
        pucker: clamp01(lips.pucker + face.pucker),
        upperLipUp: clamp01(lips.upperLipUp + face.upperLipUp),
        lowerLipDown: clamp01(lips.lowerLipDown + 0.3 * emoteOpening),
      });

      const isLaughing = feeling === 'laugh' && !speechPlayer.isSpeaking;
      const chuckle = isLaughing
        ? Math.max(0, Math.sin(13 * time)) * 0.25 * (1 - smoothstep(1.6, 3.4, emoteAge))
        : 0;
      const limit = (name: keyof typeof HEAD_LIMIT, sum: number) =>
        clamp(sum, -HEAD_LIMIT[name], HEAD_LIMIT[name]);
      const pitch = limit(
        'pitch',
        attention.pitch +
          face.headPitch +
          headMove.pitch -
          0.12 * gaze.y +
          0.035 * nod +
          0.012 * getNoise(time, 1) +
          0.01 * voiceLevel +
          0.05 * chuckle,
      );
      const yaw = limit(
        'yaw',
        attention.yaw + face.headYaw + headMove.yaw + 0.22 * gaze.x + 0.02 * getNoise(time, 3),
      );
      const roll = limit('roll', attention.roll + face.headRoll + headMove.roll + 0.012 * getNoise(time, 5));
      // The shoulders follow the head with a delay.
      body.yaw = damp(body.yaw, yaw, 2.2, seconds);
      body.roll = damp(body.roll, roll, 2.2, seconds);
      turnEyes(seconds, pitch, yaw);
      pose({
        jaw: [(jawOpening + chuckle) * JAW_MAX, 0, 0],
        head: [0.62 * pitch, 0.6 * yaw, 0.62 * roll],
        neck: [0.38 * pitch, 0.3 * yaw, 0.3 * roll],
        root: [0.006 * Math.sin(1.55 * time) + 0.012 * chuckle, 0.1 * body.yaw, 0.08 * body.roll],
      });
    },
    speak(line, audio) {
      if (line.emote) setEmote(line.emote);
      if (line.gesture) setGesture(line.gesture);
      emoteAge = 0;
      if (random() < 0.5) blinkSoon(0.05);
      return speechPlayer.speak(line, audio);
    },
    emote: setEmote,
    gesture: setGesture,
    lookAt(x, y) {
      gaze.x = clamp(x, -1, 1);
      gaze.y = clamp(y, -1, 1);
    },
    get speaking() {
      return speechPlayer.isSpeaking;
    },
    get level() {
      return voiceLevel;
    },
    /** The model isn't disposed of, because it belongs to the model cache. */
    dispose() {
      speechPlayer.stop();
      group.removeFromParent();
    },
  };
}
