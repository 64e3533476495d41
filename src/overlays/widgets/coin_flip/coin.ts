import { find, replay, createElement } from '../../kit/kit.ts';
import type { CoinPose, Side } from './toss.ts';

/**
 * The fill and the outline of each disc between the two faces. They are gold near heads, steel near tails,
 * and dark right beside the faces.
 */
const EDGE_COLORS = [
  ['#6b4708', '#3a2604'],
  ['#e8ad2e', '#9c6c10'],
  ['#b47f16', '#7a560c'],
  ['#9a8a6a', '#5c5446'],
  ['#a2a8b2', '#6c727c'],
  ['#7a808a', '#4c5058'],
  ['#3b3e44', '#22242a'],
] as const;
/** In design pixels. */
const HALF_THICKNESS = 7;

/** Creates the coin as a 3D object: a pile of discs, so that its edge is visible while it turns. */
export const createCoin = () => {
  const tossLayer = find('.coin');
  const squashLayer = find('.squash');
  const body = find('.body');
  const shadow = find('.shadow');

  const heads = createElement('i', 'face');
  heads.style.transform = `translateZ(${HALF_THICKNESS}px)`;
  const edge = EDGE_COLORS.map(([fill, ring], i) => {
    const disc = createElement('i', '');
    disc.style.cssText = `transform: translateZ(${HALF_THICKNESS - 1 - 2 * i}px); background: ${fill}; border: 2px solid ${ring}`;
    return disc;
  });
  const tails = createElement('i', 'face tails');
  tails.style.transform = `rotateX(180deg) translateZ(${HALF_THICKNESS}px)`;
  body.append(heads, ...edge, tails);
  const faces = [heads, tails] as const;

  return {
    setPose({
      y,
      scale,
      stretchX,
      stretchY,
      tilt,
      wobble,
      wobbleDirection,
      spin: angle,
      shadow: shadowShare,
    }: CoinPose): void {
      const formatRotation = (axis: string, degrees: number): string =>
        `rotate${axis}(${degrees.toFixed(2)}deg)`;
      const wobbleTransform =
        wobble > 0.01
          ? `${formatRotation('Z', wobbleDirection)} ${formatRotation('X', wobble)} ${formatRotation('Z', -wobbleDirection)}`
          : '';
      tossLayer.style.transform = `translateY(${y.toFixed(2)}px) scale(${scale.toFixed(4)})`;
      squashLayer.style.transform =
        stretchX === 1 && stretchY === 1 ? '' : `scale(${stretchX.toFixed(3)}, ${stretchY.toFixed(3)})`;
      body.style.transform = `${formatRotation('X', tilt)} ${wobbleTransform} ${formatRotation('X', angle)}`;
      shadow.style.transform = `scale(${(0.42 + 0.58 * shadowShare).toFixed(3)})`;
      shadow.style.opacity = (0.25 + 0.75 * shadowShare).toFixed(3);
    },
    playGloss: (side: Side): void => replay(faces[side], 'gloss'),
    removeGloss(): void {
      for (const face of faces) face.classList.remove('gloss');
    },
  };
};
