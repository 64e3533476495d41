/*
 * Builds the toy-like pictures for Studio's pages and lists them by page name, which is also part
 * of the file name. Each model is made only when its picture is drawn. All pages share one view,
 * so a model that should be seen from another side is turned by its own outer group.
 */
import type { Object3D } from 'three';
import { puddleMascot } from '../brand/puddle.ts';
import { bolt, heart, star } from '../props/shapes.ts';
import { gift } from '../props/treasures.ts';
import { face } from '../studio/face.ts';
import { glow, gloss, gold, matte, paint } from '../studio/paint.ts';
import type { Picture, Pictures } from '../studio/shot.ts';
import { ball, box, group, lathe, pill, post, ring } from '../studio/solids.ts';

/** The pictures of Studio's pages, each in the colour that the page has in the launcher. */
const page = (name: string, make: () => Object3D): [string, Picture] => [
  name,
  {
    file: `src/renderer/public/studio/nav-${name}.webp`,
    size: [320, 320],
    quality: 0.88,
    draw: () => ({ things: [make()], fill: 0.96, view: { from: [1.5, 2, 16], at: [0, 0, 0], lens: 18 } }),
  },
];

/** A stream with widgets floating in front of it. */
function overlay() {
  // The parts are stacked along z: the screen's front is at 0.3, and the bar, heart and star float
  // at 1 to 1.2. The turn of 22 around y makes these gaps visible. The pink pill is 1.2 shorter
  // than the dark one and centred 0.45 further left, so the free part of the bar is mostly on the
  // right.
  return group(
    [
      box(gloss('#3f8cff'), 4.6, 3.1, 0.5, { edgeRadius: 0.24 }),
      box(glow('#bfe2ff', 0.25), 4, 2.5, 0.2, { at: [0, 0, 0.2], edgeRadius: 0.09 }),
      ball(matte('#7ad66a'), [1.5, 0.7, 0.12], { at: [-0.6, -0.95, 0.26] }),
      pill(paint('#2b2350', { lacquer: 0.6 }), 0.36, 3.1, { at: [-0.5, -1.3, 1], turn: [0, 0, 90] }),
      pill(glow(gloss('#ff4d7b'), 0.15), 0.25, 1.9, { at: [-0.95, -1.3, 1.2], turn: [0, 0, 90] }),
      heart(gloss('#ff2e54'), { at: [-1.5, 0.95, 1], size: 0.72, turn: [0, 10, 12] }),
      star(gold(), { at: [1.6, 0.15, 1.2], size: 0.95, turn: [0, -14, -12] }),
    ],
    { turn: [0, 22, 5] },
  );
}

/** A gift that triggers an action, shown as lightning. */
function actions() {
  return group([
    gift(gloss('#ff4d5e'), gold('#ffe27a'), { at: [-0.55, -0.75, 0], turn: [6, 26, 6], size: 1.25 }),
    bolt(gloss('#ffc21f'), { at: [0.95, 0.85, 1.2], turn: [0, -14, -14], size: 1.7 }),
  ]);
}

function sounds() {
  const violet = gloss('#8f5cff');
  // The horn's outline, given as radius and height, climbs to the rim at 1.95 and comes back down
  // inside to 0.8, which makes it hollow. It starts and ends at radius 0, so it has no hole. The
  // gold ring's radius of 1.52 lies between the rim's edges at 1.4 and 1.62. Everything is built
  // upright, and the last turn tips the mouth to the right.
  return group(
    [
      lathe(violet, [
        [0, -0.3],
        [0.62, -0.28],
        [0.7, 0.5],
        [1.5, 1.75],
        [1.62, 1.95],
        [1.4, 1.95],
        [0.5, 0.9],
        [0, 0.8],
      ]),
      ring(gold('#ffd34d'), 1.52, 0.14, { at: [0, 1.92, 0], turn: [90, 0, 0] }),
      ball(glow('#ffe9a8', 0.2), 0.5, { at: [0, 1.15, 0] }),
      post(matte('#3a2a66'), 0.62, 0.5, 0.5, { at: [0, -0.75, 0] }),
      pill(gloss('#ff6fb0'), 0.24, 1.4, { at: [0.1, 0.1, 0.95], turn: [62, 0, 0] }),
      ...[0, 1].map((i) =>
        ring(glow(['#ff8ac4', '#6fe0ff'][i] ?? '', 0.35), 0.95 + i * 0.5, 0.17, {
          at: [0, 2.5 + i * 0.55, 0],
          turn: [90, 0, 0],
          size: [1, 1, 1],
        }),
      ),
    ],
    { turn: [24, 0, -52] },
  );
}

/** A phone that streams live. */
function live() {
  const toy = group([box(gloss('#ff3f78'), 2.1, 3.6, 0.6, { edgeRadius: 0.29 })]);
  // A group of its own, because the face is fitted to the screen and not to the phone's case. Its
  // front is at z 0.36, a little ahead of the case at 0.3.
  const screen = group([box(glow('#ffe0ec', 0.3), 1.75, 3, 0.2, { at: [0, 0, 0.26], edgeRadius: 0.09 })]);
  // The face is added next to the screen, so both must stay in the same group without a placement
  // of their own between them. Each arc covers 70 degrees: starting at -35 it is centred on the
  // right, and starting at 145 it is centred on 180, the left.
  return group(
    [
      toy,
      screen,
      face(screen, { mood: 'laugh', eyesCentre: [0, 0.25], size: 1.15, cheeks: '#ff7aa8' }),
      ...[-1, 1].flatMap((side) =>
        [0, 1].map((i) =>
          ring(gloss(i ? '#ffb23f' : '#ff5a8a'), 1.75 + i * 0.62, 0.19, {
            arc: 70,
            at: [0, 0.3, -0.1],
            turn: [0, 0, side === 1 ? -35 : 145],
          }),
        ),
      ),
      heart(gloss('#ff1f45'), { at: [1, -1.5, 0.9], size: 0.75, turn: [0, -10, -12] }),
    ],
    { turn: [0, -10, 8] },
  );
}

/**
 * The key must match the page's name, since the file name is made from it.
 */
export const pictures: Pictures = Object.fromEntries([
  page('overlay', overlay),
  page('actions', actions),
  page('sounds', sounds),
  page('live', live),
  page('puddle', () =>
    group([
      puddleMascot({
        face: { mood: 'laugh' },
        rightHand: [1.72, 2.1, 0.35],
        leftHand: [-1.5, 0.9, 0.5],
        hasHeadset: true,
        lean: 6,
      }),
      star(gold(), { at: [-1.5, 3, 0.3], size: 0.42, turn: [0, 0, 16] }),
    ]),
  ),
]);
