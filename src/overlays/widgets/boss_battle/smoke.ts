import { animate, prefersReducedMotion, createElement } from '../../kit/kit.ts';

export interface SmokeOptions {
  puffCount?: number;
  /** Whether there is one more puff in the middle. */
  hasCenterPuff?: boolean;
  /** The diameter of a puff, and how far puffs fly, in design pixels. */
  size: number;
  distance: number;
  /**
   * The middle direction, and the angle between the outermost ones, in radians. By default, puffs fly to all
   * sides.
   */
  angle?: number;
  spread?: number;
  /** Below 1, puffs fly less far up and down, as if along the ground. */
  heightRatio?: number;
  rise?: number;
  duration: number;
  color: string;
}

/**
 * Shows a cloud of round puffs with a common outline. For this, each puff has a dark copy that is a little
 * larger. All dark copies lie behind all colored ones.
 */
export const showSmoke = (
  container: HTMLElement,
  x: number,
  y: number,
  {
    puffCount = 6,
    hasCenterPuff,
    size,
    distance,
    angle = -Math.PI / 2,
    spread = 2 * Math.PI,
    heightRatio = 1,
    rise = 16,
    duration,
    color,
  }: SmokeOptions,
): void => {
  if (prefersReducedMotion()) return;
  const puffs = Array.from({ length: puffCount + (hasCenterPuff ? 1 : 0) }, (_, i) => {
    const direction = angle + ((i + Math.random()) / puffCount - 0.5) * spread;
    const puffDistance = i === puffCount ? 0 : distance * (0.65 + 0.5 * Math.random());
    const [dx, dy] = [Math.cos(direction) * puffDistance, Math.sin(direction) * puffDistance * heightRatio];
    const createTransform = (share: number, up: number, scale: number): string =>
      `translate(-50%, -50%) translate(${dx * share}px, ${dy * share - up}px) scale(${scale})`;
    return {
      width: size * (0.75 + 0.5 * Math.random()),
      delay: 70 * Math.random(),
      keyframes: [
        { transform: createTransform(0, 0, 0.2), opacity: 1 },
        { transform: createTransform(1, 0, 1), opacity: 1, offset: 0.42, easing: 'ease-in' },
        { opacity: 1, offset: 0.85 },
        { transform: createTransform(1.3, rise, 0.18), opacity: 0 },
      ],
    };
  });
  const addPuffs = (extraWidth: number, background: string): HTMLElement[] =>
    puffs.map(({ width, delay, keyframes }) => {
      const puff = createElement('i', '');
      const diameter = `${width + extraWidth}px`;
      Object.assign(puff.style, {
        left: `${x}px`,
        top: `${y}px`,
        width: diameter,
        height: diameter,
        background,
      });
      container.append(puff);
      animate(puff, keyframes, { duration, delay, easing: 'cubic-bezier(.15, .7, .4, 1)' });
      return puff;
    });
  const elements = [...addPuffs(10, '#0a0810'), ...addPuffs(0, color)];
  setTimeout(() => {
    for (const puff of elements) puff.remove();
  }, duration + 140);
};
