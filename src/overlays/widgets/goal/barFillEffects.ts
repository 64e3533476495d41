import {
  type ParticleField,
  createRateLimit,
  find,
  createAnimationLoop,
  mixHex,
  replay,
  soundOn,
  createElement,
  tick,
  burstPresets,
} from '../../kit/kit.ts';
import { MIN_GLOW_SHARE, type BarMoveType } from '../goal_rounds/goalBar.ts';
import { type BarMovement, edgeAt, getMovementEndTime } from './barEdge.ts';

const QUARTERS = [0.25, 0.5, 0.75] as const;

/**
 * Effects at the edge, which is where the filled part of the bar ends: sparks fly there while it moves, and
 * marks light up at each quarter of the bar when it passes them.
 */
export const createBarFillEffects = (particleField: ParticleField, accent: string) => {
  const barArea = find('.lane');
  const quarterMarks = QUARTERS.map((position, i) => {
    const element = createElement('i', 'tick');
    element.style.left = `${position * 100}%`;
    return { position, element, clickFrequency: 360 + 70 * i };
  });
  barArea.prepend(...quarterMarks.map(({ element }) => element));
  const lightColor = mixHex(accent, '#ffffff', 0.45);
  const colors = ['#ffffff', lightColor, '#ffe7a1'];
  const canThrowSparks = createRateLimit(90);
  const canPlayClick = createRateLimit(110);
  let movement: BarMovement = { fromShare: 0, toShare: 0, startedAt: 0, type: 'snap', shareAddedByEvent: 0 };

  const getPoint = (share: number) => {
    const box = barArea.getBoundingClientRect();
    return { x: box.left + share * box.width, y: box.top + box.height / 2, h: box.height };
  };

  const throwSparks = (filledShare: number): void => {
    const { shareAddedByEvent } = movement;
    if (!canThrowSparks(90 - 54 * Math.min(1, shareAddedByEvent / 0.3))) return;
    const { x, y, h } = getPoint(filledShare);
    particleField.burst(x, y - h * 0.1, {
      kind: 'star',
      count: shareAddedByEvent > 0.15 ? 2 : 1,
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
    particleField.burst(x, y, {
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

  const lightUpQuarter = ({ position, element, clickFrequency }: (typeof quarterMarks)[number]): void => {
    replay(element, 'ping');
    const { x, y, h } = getPoint(position);
    particleField.burst(x, y, {
      kind: 'star',
      count: 7,
      colors,
      speed: [70, 170],
      gravity: 240,
      size: [h * 0.18, h * 0.3],
      life: [380, 620],
    });
    particleField.burst(x, y, {
      ...burstPresets.ring,
      size: h * 0.3,
      grow: h * 4.2,
      life: 420,
      lineWidth: 3,
      fade: 0.6,
    });
    // Limit the click sounds: a large gift may pass several quarter marks at once, and their clicks together
    // would sound like a chime.
    if (soundOn() && canPlayClick())
      tick(0.7, { type: 'triangle', freq: clickFrequency, len: 0.07, vol: 0.8 });
  };

  const updateQuarters = (filledShare: number): void => {
    for (const quarter of quarterMarks) {
      const isLit = filledShare >= quarter.position - 0.00001;
      if (isLit === quarter.element.classList.contains('lit')) continue;
      quarter.element.classList.toggle('lit', isLit);
      if (isLit && movement.shareAddedByEvent > 0 && movement.toShare > movement.fromShare)
        lightUpQuarter(quarter);
    }
  };

  const loop = createAnimationLoop(() => {
    const now = performance.now();
    const filledShare = edgeAt(movement, now);
    updateQuarters(filledShare);
    if (now >= getMovementEndTime(movement)) return false;
    if (movement.toShare > movement.fromShare && movement.shareAddedByEvent >= MIN_GLOW_SHARE)
      throwSparks(filledShare);
    return true;
  });

  return {
    /**
     * Call this when the bar starts to move. `toShare`: where the bar's edge will stop. `shareAddedByEvent`:
     * how much the event has added. Both are shares of the target.
     */
    startMovement(toShare: number, type: BarMoveType, shareAddedByEvent: number): void {
      if (toShare === movement.toShare && type !== 'snap') return;
      const now = performance.now();
      movement = { fromShare: edgeAt(movement, now), toShare, startedAt: now, type, shareAddedByEvent };
      if (type === 'snap') updateQuarters(toShare);
      else loop.wake();
    },
    /** Returns how long the bar will still move, in ms. */
    getRemainingMs: () => Math.max(0, getMovementEndTime(movement) - performance.now()),
  };
};
