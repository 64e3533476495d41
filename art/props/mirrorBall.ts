import { glow, metal } from '../studio/paint.ts';
import { ball, group, pill, type Placement } from '../studio/solids.ts';

/** A mirror ball with a radius of one unit. It hangs on a thread that is `threadLength` units long. */
export const mirrorBall = (threadLength = 4, where: Placement = {}) => {
  const tiles = Array.from({ length: 110 }, (_, i) => {
    const y = 1 - ((i + 0.5) / 110) * 2;
    const ringRadius = Math.sqrt(1 - y * y);
    const angle = i * 2.39996;
    return ball(
      glow(['#ffffff', '#ffd9f0', '#bff4ff', '#fff0b0'][i % 4] ?? '#ffffff', i % 5 ? 0.15 : 0.9),
      0.13,
      { at: [Math.cos(angle) * ringRadius * 0.95, y * 0.95, Math.sin(angle) * ringRadius * 0.95] },
    );
  });
  return group(
    [
      ball(metal('#c9d0e8'), 0.95),
      ...tiles,
      pill(metal(), 0.06, threadLength, { at: [0, 0.8 + threadLength / 2, 0] }),
    ],
    where,
  );
};
