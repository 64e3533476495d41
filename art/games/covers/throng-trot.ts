/*
 * Builds the wide and tall covers of a crowd running along a white road above a sea of clouds.
 * Near runners are full characters, while the many distant ones are simple three-part shapes. The
 * wide picture uses a straight road with rails; the tall one bends everything along a single path
 * function, so road, crowd, boulder and ring stay lined up. Each picture makes its own seeded
 * generator when called.
 */
import { bananaSkin } from '../../props/bananaSkin.ts';
import { cloud } from '../../props/outdoors.ts';
import { crowdRunner, VIOLET } from '../../props/crowdRunner.ts';
import { withoutShadow } from '../../studio/mergeScene.ts';
import { createRandom } from '../../studio/random.ts';
import { face } from '../../studio/face.ts';
import { gloss, gold, matte, paint } from '../../studio/paint.ts';
import { ball, box, group, type Point, post, ring } from '../../studio/solids.ts';
import { type Cover, WIDE } from '../Cover.ts';

/** Distant runners are only a head on a body: more wouldn't be visible. */
export const distantRunner = (at: Point, size: number) =>
  group(
    [
      ball(gloss(VIOLET), 0.2, { at: [0, 1.55, 0], size: 3.1 }),
      ball(VIOLET, [0.13, 0.2, 0.13], { at: [0, 0.62, 0], size: 3 }),
      post('#ffd21f', 0.64, 0.62, 0.22, { at: [0, 1.68, 0], sides: 16 }),
    ],
    { at, size },
  );
/**
 * The clouds go back in steps of 2.6, from z -6 to -34.6, at heights between -6 and -4, below the
 * road. Every third one, starting with the first, is the darker pink.
 */
export const cloudSea = () => {
  const random = createRandom('sea');
  return Array.from({ length: 12 }, (_, i) =>
    withoutShadow(
      cloud(`t${i}`, i % 3 ? '#fff0ea' : '#ffd9cc', {
        at: [random(-16, 16), -5 + random(-1, 1), -6 - i * 2.6],
        size: random(2, 3.4),
      }),
    ),
  );
};

export const cover: Cover = {
  landscape: () => {
    // Made inside the function so that each call starts the sequence again, rather than carrying
    // on from an earlier call.
    const random = createRandom('throng');
    // The road's upper face is at 0, where most of the runners stand. The 70 distant ones form ten
    // rows of seven, 1.5 apart from z -3.6 to -17.1; the jitter of 0.4 is too small for rows to
    // swap places. Their x stays within 4.6, inside the rails' inner edges at 5.05.
    return {
      view: { ...WIDE, from: [0.6, 3, 14], at: [0, 2.3, 0], lens: 25 },
      things: [
        ...cloudSea(),
        box(paint('#ffffff'), 11, 0.8, 60, { at: [0, -0.4, -20], edgeRadius: 0.2 }),
        ...[-5.3, 5.3].map((x) => box('#ff8a6a', 0.5, 0.6, 60, { at: [x, 0.15, -20], edgeRadius: 0.2 })),
        ...Array.from({ length: 70 }, (_, i) =>
          distantRunner(
            [random(-4.6, 4.6), random(0, 0.3), -3.6 - Math.floor(i / 7) * 1.5 + random(-0.4, 0.4)],
            0.95,
          ),
        ),
        ...(
          [
            [-3.9, -1.4, 'glad'],
            [-1.5, -2, 'happy'],
            [1.2, -1.8, 'wow'],
            [3.8, -1.5, 'laugh'],
          ] as const
        ).map(([x, z, mood], i) =>
          crowdRunner(mood, 'run', { at: [x, 0, z], turn: [0, i * 6 - 9, 0], size: 0.96 }),
        ),
        crowdRunner('scared', 'run', { at: [3.2, 0, 1.5], turn: [0, -12, 0], size: 1.12 }),
        crowdRunner('glad', 'run', { at: [-3.4, 0, 1.4], turn: [0, 12, 0], size: 1.12 }),
        crowdRunner('wow', 'jump', { at: [0, 0.75, 2.8], turn: [0, 6, -5], size: 1.2 }),
        bananaSkin({ at: [0.2, 0, 4.6], size: 0.85 }),
      ],
    };
  },
  portrait: () => {
    const random = createRandom('throng2');
    // Centre line of the road, for t from 0 at the near end to 1 at the far end; t is not clamped.
    // The sine swings it sideways, a little less with distance, while it climbs 7.2 over a depth
    // of 16. At t 1 it is at about [-1.48, 7.2, -16].
    const path = (t: number): Point => [Math.sin(t * 5.2) * 2.1 * (1 - t * 0.2), t * 7.2, -t * 16];
    // Held in a variable because the same ball is both drawn and handed to face.
    const round = group([ball(matte('#a8756a'), 1.45)]);
    // The climb of 7.2 over 16 is a slope of about 24 degrees, which the slabs' turn matches.
    // Dividing by 29 makes the last of the 30 slabs land exactly on t 1. They are 1.9 long but
    // only about 0.6 apart, so they overlap into an unbroken road.
    return {
      view: { from: [0, 5.4, 17], at: [0, 2.7, 0], lens: 30 },
      things: [
        ...cloudSea(),
        ...Array.from({ length: 30 }, (_, i) =>
          box(paint('#ffffff'), 4.6, 0.6, 1.9, {
            at: [path(i / 29)[0], path(i / 29)[1] - 1.4, path(i / 29)[2] + 2.2],
            turn: [24, 0, 0],
            edgeRadius: 0.16,
          }),
        ),
        ...Array.from({ length: 60 }, (_, i) => {
          // The crowd covers t from 0.12 to 0.71, which leaves the road free before the boulder at
          // 0.85 and the ring at 1.
          const [x, y, z] = path(0.12 + (i / 60) * 0.6);
          // The sideways jitter of 1.7 keeps runners on the slabs, which reach 2.3 from the centre
          // line. The offsets in y and z go with those of the slabs, so change them together.
          return distantRunner([x + random(-1.7, 1.7), y - 1, z + 2.4], 0.66);
        }),
        group([round, face(round, { mood: 'angry', size: 1.3, cheeks: false })], {
          at: [path(0.85)[0], path(0.85)[1] + 0.7, path(0.85)[2] + 2.6],
          size: 1.25,
        }),
        ring(gold(), 1.7, 0.3, { at: [path(1)[0], path(1)[1] + 0.2, path(1)[2] + 1], arc: 180 }),
        crowdRunner('scared', 'run', { at: [-1.5, -0.9, 2.6], turn: [0, 8, 0], size: 1.02 }),
        crowdRunner('wow', 'run', { at: [1.5, -0.9, 2.9], turn: [0, -8, 0], size: 1.05 }),
        crowdRunner('glad', 'jump', { at: [0, -0.6, 4.2], size: 1.08 }),
      ],
    };
  },
};
