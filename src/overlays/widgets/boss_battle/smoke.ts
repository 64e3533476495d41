import { animate, prefersReducedMotion, createElement } from '../../kit/kit.ts';

export interface Cloud {
  puffs?: number;
  /** One more in the middle */
  hasCore?: boolean;
  /** Design pixels: of a puff, and how far they are flung */
  size: number;
  fling: number;
  /** Mean direction and width of the fan, radians; up and all round by default */
  angle?: number;
  arc?: number;
  /** Presses it to the ground */
  flat?: number;
  lift?: number;
  ms: number;
  color: string;
}

/** A cloud of round puffs with one outline around it: the ink of all lies below every color. */
export const smoke = (
  host: HTMLElement,
  x: number,
  y: number,
  {
    puffs = 6,
    hasCore,
    size,
    fling,
    angle = -Math.PI / 2,
    arc = 2 * Math.PI,
    flat = 1,
    lift = 16,
    ms,
    color,
  }: Cloud,
): void => {
  if (prefersReducedMotion()) return;
  const flights = Array.from({ length: puffs + (hasCore ? 1 : 0) }, (_, i) => {
    const direction = angle + ((i + Math.random()) / puffs - 0.5) * arc;
    const way = i === puffs ? 0 : fling * (0.65 + 0.5 * Math.random());
    const [dx, dy] = [Math.cos(direction) * way, Math.sin(direction) * way * flat];
    const at = (share: number, up: number, scale: number): string =>
      `translate(-50%, -50%) translate(${dx * share}px, ${dy * share - up}px) scale(${scale})`;
    return {
      width: size * (0.75 + 0.5 * Math.random()),
      delay: 70 * Math.random(),
      keyframes: [
        { transform: at(0, 0, 0.2), opacity: 1 },
        { transform: at(1, 0, 1), opacity: 1, offset: 0.42, easing: 'ease-in' },
        { opacity: 1, offset: 0.85 },
        { transform: at(1.3, lift, 0.18), opacity: 0 },
      ],
    };
  });
  const layer = (grown: number, background: string): HTMLElement[] =>
    flights.map(({ width, delay, keyframes }) => {
      const puff = createElement('i', '');
      const side = `${width + grown}px`;
      Object.assign(puff.style, { left: `${x}px`, top: `${y}px`, width: side, height: side, background });
      host.append(puff);
      animate(puff, keyframes, { duration: ms, delay, easing: 'cubic-bezier(.15, .7, .4, 1)' });
      return puff;
    });
  const drawn = [...layer(10, '#0a0810'), ...layer(0, color)];
  setTimeout(() => {
    for (const puff of drawn) puff.remove();
  }, ms + 140);
};
