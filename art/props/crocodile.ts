/*
 * Builds a floating crocodile whose eyes are open or shut by count. The eyelid balls are there in
 * each case: a face drawn on them supplies the shut eyes, and separate balls in front supply the
 * open ones.
 */
import { face } from '../studio/face.ts';
import { gloss } from '../studio/paint.ts';
import { ball, box, group, post, type Placement } from '../studio/solids.ts';

/**
 * The spikes and nostrils have colours of their own and do not follow a change here.
 */
export const GREEN = '#5fae5a';
/** A crocodile in the water up to its eyes, its snout to +z, its back at height 0.5. */
export const crocodile = (openEyeCount: 0 | 1 | 2, where: Placement = {}) => {
  const skin = gloss(GREEN);
  // The pair forms a group because `face` takes it as the surface for the shut eyes.
  const eyelids = group([
    ball(skin, 0.5, { at: [-0.62, 0.72, 0] }),
    ball(skin, 0.5, { at: [0.62, 0.72, 0] }),
  ]);
  // With a count of 0 both eyes are shut. With 1 the shut face is still drawn, and the open eye at
  // +x stands in front of its lid: it reaches z 0.56, the lid 0.5. With 2 the face is dropped and
  // the eye at -x is added. The spikes alternate sides and step back in pairs: i = 0 and 1 are at
  // z -0.9, 2 and 3 at -1.8.
  return group(
    [
      ball(skin, [1.25, 0.7, 1.2], { at: [0, 0.2, -0.2] }),
      box(skin, 1.7, 0.62, 3, { at: [0, 0.2, 1.7], edgeRadius: 0.3 }),
      ball(skin, [0.9, 0.42, 0.5], { at: [0, 0.3, 3.1] }),
      ...[-1, 1].flatMap((side) => [
        ball('#2f5a38', 0.1, { at: [side * 0.34, 0.66, 3.3] }),
        ...[0, 1, 2, 3].map((i) =>
          post('#ffffff', 0.13, 0.02, 0.26, {
            at: [side * 0.82, 0.12, 1.1 + i * 0.6],
            turn: [180, 0, 0],
            edgeRadius: 0.03,
          }),
        ),
      ]),
      eyelids,
      openEyeCount < 2
        ? face(eyelids, {
            eyes: 'shut',
            mouth: 'none',
            eyesCentre: [0, 0.72],
            eyeGap: 1.72,
            size: 1,
            cheeks: false,
          })
        : undefined,
      openEyeCount > 0
        ? group(
            [ball('#fff0a0', [0.36, 0.36, 0.16]), ball('#1c1426', [0.09, 0.26, 0.1], { at: [0, 0, 0.1] })],
            { at: [0.62, 0.76, 0.4] },
          )
        : undefined,
      openEyeCount > 1
        ? group(
            [ball('#fff0a0', [0.36, 0.36, 0.16]), ball('#1c1426', [0.09, 0.26, 0.1], { at: [0, 0, 0.1] })],
            { at: [-0.62, 0.76, 0.4] },
          )
        : undefined,
      ...Array.from({ length: 7 }, (_, i) =>
        post(gloss('#4a9450'), 0.28, 0.05, 0.45, {
          at: [i % 2 ? 0.3 : -0.3, 0.62 - i * 0.05, -0.9 - Math.floor(i / 2) * 0.9],
          edgeRadius: 0.07,
        }),
      ),
      ball(skin, [0.95, 0.5, 2.4], { at: [0, 0.1, -2.4] }),
    ],
    where,
  );
};
