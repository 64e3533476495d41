import { find, replay, createElement } from '../../kit/kit.ts';
import type { CoinPose, Side } from './toss.ts';

/** Between the faces, from heads to tails: gold, then steel, and dark where the rim begins */
const EDGE = [
  ['#6b4708', '#3a2604'],
  ['#e8ad2e', '#9c6c10'],
  ['#b47f16', '#7a560c'],
  ['#9a8a6a', '#5c5446'],
  ['#a2a8b2', '#6c727c'],
  ['#7a808a', '#4c5058'],
  ['#3b3e44', '#22242a'],
] as const;
const HALF = 7;

/** A real body in space, so that its edge shows as it turns. */
export const coin = () => {
  const tossed = find('.coin');
  const squashed = find('.squash');
  const body = find('.body');
  const shadow = find('.shadow');

  const heads = createElement('i', 'face');
  heads.style.transform = `translateZ(${HALF}px)`;
  const edge = EDGE.map(([fill, ring], i) => {
    const disc = createElement('i', '');
    disc.style.cssText = `transform: translateZ(${HALF - 1 - 2 * i}px); background: ${fill}; border: 2px solid ${ring}`;
    return disc;
  });
  const tails = createElement('i', 'face tails');
  tails.style.transform = `rotateX(180deg) translateZ(${HALF}px)`;
  body.append(heads, ...edge, tails);
  const faces = [heads, tails] as const;

  return {
    put({ y, scale, wide, high, tilt, wobble, lean, spin, shadow: share }: CoinPose): void {
      const turn = (axis: string, degrees: number): string => `rotate${axis}(${degrees.toFixed(2)}deg)`;
      const rattle = wobble > 0.01 ? `${turn('Z', lean)} ${turn('X', wobble)} ${turn('Z', -lean)}` : '';
      tossed.style.transform = `translateY(${y.toFixed(2)}px) scale(${scale.toFixed(4)})`;
      squashed.style.transform =
        wide === 1 && high === 1 ? '' : `scale(${wide.toFixed(3)}, ${high.toFixed(3)})`;
      body.style.transform = `${turn('X', tilt)} ${rattle} ${turn('X', spin)}`;
      shadow.style.transform = `scale(${(0.42 + 0.58 * share).toFixed(3)})`;
      shadow.style.opacity = (0.25 + 0.75 * share).toFixed(3);
    },
    shine: (side: Side): void => replay(faces[side], 'gloss'),
    dull(): void {
      for (const face of faces) face.classList.remove('gloss');
    },
  };
};
