import { createElement } from '../../kit/kit.ts';
import type { Figure, Point } from './figures.ts';
import type { PullerMotion } from './motion.ts';

export interface TeamLook {
  color: string;
  figure: Figure;
  pictures: { pull: string; win: string };
  isMirrored: boolean;
  filter: string;
}

export interface Puller {
  element: HTMLElement;
  figure: Figure;
  /** The box around the figure in a tie, in px of the scene. */
  size: { left: number; top: number; width: number; height: number };
  /** Where the box is now, in px of the scene. */
  position: { x: number; y: number };
  applySize(): void;
  /**
   * `ropePosition`: how far the rope has moved, in px from the center. `sceneWidth`: the figure never leaves
   * this width.
   */
  draw(motion: PullerMotion, ropePosition: number, sceneWidth: number): void;
  setWinPose(state: 'won' | 'settled' | ''): void;
}

const createImage = (className: string, url: string): HTMLImageElement => {
  const image = new Image();
  image.alt = '';
  image.className = className;
  image.src = url;
  return image;
};

const rotatePoint = ([x, y]: Point, [centerX, centerY]: Point, degrees: number): Point => {
  const cos = Math.cos((degrees * Math.PI) / 180);
  const sin = Math.sin((degrees * Math.PI) / 180);
  return [
    centerX + (x - centerX) * cos - (y - centerY) * sin,
    centerY + (x - centerX) * sin + (y - centerY) * cos,
  ];
};

/**
 * Returns how far a figure must be moved while it falls, in px. Without this, its lowest point would sink
 * into the ground or float above it.
 */
export const getOffsetToStayOnGround = (
  { outline }: Figure,
  { width, height }: { width: number; height: number },
  degrees: number,
): Point => {
  if (degrees === 0) return [0, 0];
  const center: Point = [width / 2, height / 2];
  const getLowestY = (angle: number): number =>
    Math.max(...outline.map(([x, y]) => rotatePoint([x * width, y * height], center, angle)[1]));
  return [
    Math.sign(degrees) * 0.16 * width * Math.min(1, Math.abs(degrees) / 80),
    getLowestY(0) - getLowestY(degrees),
  ];
};

/** Returns how far a leaning figure sticks out of its box at the side to which it leans, in px. */
export const getWidthOutsideBox = (
  { figure, size: { width, height } }: Pick<Puller, 'figure' | 'size'>,
  leanDegrees: number,
): number => {
  const pivot: Point = [figure.pivot[0] * width, figure.pivot[1] * height];
  const leaningOutlineX = figure.outline.map(
    ([x, y]) => rotatePoint([x * width, y * height], pivot, leanDegrees)[0],
  );
  return Math.max(0, leanDegrees < 0 ? -Math.min(...leaningOutlineX) : Math.max(...leaningOutlineX) - width);
};

/** Converts a point of the figure's picture into px of the scene, however the figure leans, jumps or lies. */
export const convertToScenePoint = (
  { figure, size, position }: Puller,
  { lean, fall }: PullerMotion,
  figurePoint: Point,
): Point => {
  const { width, height } = size;
  const fallOffset = getOffsetToStayOnGround(figure, size, fall.value);
  const [x, y] = rotatePoint(
    [figurePoint[0] * width, figurePoint[1] * height],
    [width / 2, height / 2],
    fall.value,
  );
  const pivot: Point = [figure.pivot[0] * width, figure.pivot[1] * height];
  const [leantX, leantY] = rotatePoint([x + fallOffset[0], y + fallOffset[1]], pivot, lean.value);
  return [position.x + leantX, position.y + leantY];
};

/** Creates a team's figure. It consists of four nested elements, because each has a movement of its own. */
export const createPuller = ({ figure, pictures, isMirrored, filter }: TeamLook, side: 'a' | 'b'): Puller => {
  const pullImage = createImage(isMirrored ? 'pull mirrored' : 'pull', pictures.pull);
  const winImage = createImage('win', pictures.win);
  const fallElement = createElement('div', 'fall', createElement('div', 'breath', pullImage, winImage));
  const leanElement = createElement('div', 'lean', fallElement);
  const element = createElement('div', `puller ${side}`, createElement('i', 'shadow'), leanElement);
  element.style.setProperty('--tint', filter);
  element.style.setProperty('--body', String(figure.body));
  element.style.setProperty('--feet', String(figure.feet));
  leanElement.style.transformOrigin = figure.pivot.map((share) => `${(share * 100).toFixed(1)}%`).join(' ');
  const size = { left: 0, top: 0, width: 0, height: 0 };
  const position = { x: 0, y: 0 };

  return {
    element,
    figure,
    size,
    position,
    applySize() {
      element.style.width = `${size.width.toFixed(1)}px`;
      element.style.height = `${size.height.toFixed(1)}px`;
      element.style.setProperty('--win', `${(1.02 * size.height * figure.winAspect).toFixed(1)}px`);
    },
    draw(motion, ropePosition, sceneWidth) {
      const overhang = getWidthOutsideBox({ figure, size }, motion.lean.value);
      const x = size.left + ropePosition + motion.offsetX;
      position.x =
        motion.lean.value < 0 ? Math.max(overhang, x) : Math.min(sceneWidth - size.width - overhang, x);
      position.y = size.top + motion.hop.value;
      element.style.transform = `translate(${position.x.toFixed(1)}px, ${position.y.toFixed(1)}px)`;
      leanElement.style.transform = `rotate(${motion.lean.value.toFixed(2)}deg)`;
      const [fallX, fallY] = getOffsetToStayOnGround(figure, size, motion.fall.value);
      fallElement.style.transform =
        motion.fall.value === 0
          ? ''
          : `translate(${fallX.toFixed(1)}px, ${fallY.toFixed(1)}px) rotate(${motion.fall.value.toFixed(1)}deg)`;
    },
    setWinPose(state) {
      element.classList.toggle('won', state !== '');
      element.classList.toggle('settled', state === 'settled');
    },
  };
};
