import { glow, metal } from '../studio/paint.ts';
import { ball, group, pill, type Where } from '../studio/solids.ts';

/** A ball of little mirrors, one unit in radius; `thread` is what it hangs on. */
export const mirrorBall = (thread = 4, where: Where = {}) => {
  const tiles = Array.from({ length: 110 }, (_, i) => {
    const up = 1 - ((i + 0.5) / 110) * 2;
    const flat = Math.sqrt(1 - up * up);
    const angle = i * 2.39996;
    return ball(
      glow(['#ffffff', '#ffd9f0', '#bff4ff', '#fff0b0'][i % 4] ?? '#ffffff', i % 5 ? 0.15 : 0.9),
      0.13,
      { at: [Math.cos(angle) * flat * 0.95, up * 0.95, Math.sin(angle) * flat * 0.95] },
    );
  });
  return group(
    [ball(metal('#c9d0e8'), 0.95), ...tiles, pill(metal(), 0.06, thread, { at: [0, 0.8 + thread / 2, 0] })],
    where,
  );
};
