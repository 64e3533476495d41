/*
 * Throws sparks at the moving end of a goal bar and lights a mark at each quarter of it. One
 * shared segment describes the current movement: move replaces it, and a frame loop computes the
 * edge from it until its end time. The bar itself reports nothing back, so a caller has to pass
 * the same share and move type here as to the bar, or the sparks drift away from its visible end.
 */
import {
  type ParticleField,
  createRateLimit,
  find,
  createFrameLoop,
  mixHex,
  replay,
  soundOn,
  createElement,
  tick,
  burstPresets,
} from '../../kit/kit.ts';
import { HOT_SHARE, type Move } from '../goal_rounds/goalBar.ts';
import { type Segment, edgeAt, endOf } from './edge.ts';

const QUARTERS = [0.25, 0.5, 0.75] as const;

/** Sparks fly where the bar is seen to end, and the quarters light as it passes. */
export const edgeEffects = (field: ParticleField, accent: string) => {
  const lane = find('.lane');
  const ticks = QUARTERS.map((at, i) => {
    const mark = createElement('i', 'tick');
    mark.style.left = `${at * 100}%`;
    // The clicks rise in pitch from left to right: 360, 430, 500.
    return { at, mark, freq: 360 + 70 * i };
  });
  lane.prepend(...ticks.map(({ mark }) => mark));
  const lit = mixHex(accent, '#ffffff', 0.45);
  const colors = ['#ffffff', lit, '#ffe7a1'];
  const maySpark = createRateLimit(90);
  const mayClick = createRateLimit(110);
  let segment: Segment = { from: 0, to: 0, startedAt: 0, move: 'snap', heat: 0 };

  const place = (share: number) => {
    const box = lane.getBoundingClientRect();
    return { x: box.left + share * box.width, y: box.top + box.height / 2, h: box.height };
  };

  const sparkle = (edge: number): void => {
    const { heat } = segment;
    // The more the event added, the smaller the value passed to the limit: 90 at heat 0, 63 at
    // 0.15, and 36 from 0.3 upwards.
    if (!maySpark(90 - 54 * Math.min(1, heat / 0.3))) return;
    const { x, y, h } = place(edge);
    field.burst(x, y - h * 0.1, {
      kind: 'star',
      count: heat > 0.15 ? 2 : 1,
      colors,
      angle: 1.12 * Math.PI,
      spread: 1.1,
      speed: [90, 210],
      gravity: 520,
      size: [h * 0.16, h * 0.26],
      life: [420, 700],
      spin: [4, 9],
      drag: 0.97,
    });
    field.burst(x, y, {
      kind: 'spark',
      count: 1,
      colors,
      angle: 1.08 * Math.PI,
      spread: 0.9,
      speed: [160, 320],
      gravity: 300,
      life: [180, 320],
      lineWidth: Math.max(1.5, h * 0.07),
    });
  };

  const cross = ({ at, mark, freq }: (typeof ticks)[number]): void => {
    replay(mark, 'ping');
    // The burst starts at the mark and not at the edge, which may already be past it when this
    // frame runs.
    const { x, y, h } = place(at);
    field.burst(x, y, {
      kind: 'star',
      count: 7,
      colors,
      speed: [70, 170],
      gravity: 240,
      size: [h * 0.18, h * 0.3],
      life: [380, 620],
    });
    field.burst(x, y, {
      ...burstPresets.ring,
      size: h * 0.3,
      grow: h * 4.2,
      life: 420,
      lineWidth: 3,
      fade: 0.6,
    });
    // A large gift that passes all three would stack them into a chime.
    if (soundOn() && mayClick()) tick(0.7, { type: 'triangle', freq, len: 0.07, vol: 0.8 });
  };

  // The `lit` class is the only record of a mark's state, so effects run once per change. The
  // tolerance lets a share that rounding left just under 0.75 still count. A falling bar, or a
  // movement without heat, changes the marks silently.
  const light = (edge: number): void => {
    for (const quarter of ticks) {
      const isLit = edge >= quarter.at - 0.00001;
      if (isLit === quarter.mark.classList.contains('lit')) continue;
      quarter.mark.classList.toggle('lit', isLit);
      if (isLit && segment.heat > 0 && segment.to > segment.from) cross(quarter);
    }
  };

  const follow = createFrameLoop(() => {
    const now = performance.now();
    const edge = edgeAt(segment, now);
    // This comes before the end check so that the last frame, where the edge equals the target,
    // can still light a mark lying exactly there.
    light(edge);
    if (now >= endOf(segment)) return false;
    if (segment.to > segment.from && segment.heat >= HOT_SHARE) sparkle(edge);
    return true;
  });

  return {
    /** The bar leaves for a new amount; all are shares of the target */
    move(to: number, move: Move, heat: number): void {
      // A repeated target must not restart a movement that is under way. A snap passes, because it
      // has to replace that movement.
      if (to === segment.to && move !== 'snap') return;
      const now = performance.now();
      // `from` is computed from the old segment before the assignment: if a move from 0.2 to 0.6
      // is interrupted at 0.5, the next starts at 0.5.
      segment = { from: edgeAt(segment, now), to, startedAt: now, move, heat };
      if (move === 'snap') light(to);
      else follow.wake();
    },
    /** ms until it is there */
    left: () => Math.max(0, endOf(segment) - performance.now()),
  };
};
