import { reducedMotion } from './reducedMotion.ts';

export const PARTY_COLORS: readonly string[] = [
  '#ff5a8a',
  '#ffc45e',
  '#58cc02',
  '#1cb0f6',
  '#b18bff',
  '#ffffff',
];

/** The longest flight of a piece, ms */
const CONFETTI_MS = 2100;

export interface ConfettiOptions {
  count?: number;
  /** px */
  spread?: number;
  colors?: readonly string[];
  /** The fan's width in radians around straight up */
  arc?: number;
}

/** One burst of paper in a `wk-confetti` layer, flown by the stylesheet: nothing runs per frame. */
export const confetti = (
  host: HTMLElement | null | undefined,
  { count = 28, spread = 260, colors = PARTY_COLORS, arc = 2.5 }: ConfettiOptions = {},
): void => {
  if (!host || reducedMotion()) return;
  const pieces = Array.from({ length: count }, (_, i) => {
    const piece = document.createElement('i');
    const direction = -Math.PI / 2 + (Math.random() - 0.5) * arc;
    const speed = spread * (0.45 + Math.random() * 0.75);
    const set = (name: string, value: string) => piece.style.setProperty(name, value);
    set('--dx', `${Math.round(Math.cos(direction) * speed)}px`);
    // Gravity: the end lies lower, instead of a curve that somebody would have to animate.
    set('--dy', `${Math.round(Math.sin(direction) * speed + spread * 0.65)}px`);
    set('--rot', `${Math.round(Math.random() * 900 - 450)}deg`);
    set('--col', colors[i % colors.length] ?? '#fff');
    set('--dur', `${Math.round(1100 + Math.random() * 800)}ms`);
    if (Math.random() < 0.35) piece.style.borderRadius = '50%';
    return piece;
  });
  host.append(...pieces);
  setTimeout(() => {
    for (const piece of pieces) piece.remove();
  }, CONFETTI_MS);
};

export interface PopTextOptions {
  x?: number;
  y?: number;
  unit?: string;
  color?: string;
  /** px */
  size?: number;
  /** How far it climbs and drifts, px */
  rise?: number;
  drift?: number;
  /** ms */
  dur?: number;
  cls?: string;
}

/** A text that punches in, rises and fades: +500, CRIT! */
export const popText = (
  host: HTMLElement | null | undefined,
  text: string,
  {
    x = 50,
    y = 50,
    unit = 'px',
    color,
    size,
    rise = 64,
    drift = 0,
    dur = 1100,
    cls = '',
  }: PopTextOptions = {},
): HTMLElement | null => {
  if (!host) return null;
  const pop = document.createElement('div');
  pop.className = `wk-poptext ink-text ${cls}`.trim();
  pop.textContent = text;
  pop.style.left = `${x}${unit}`;
  pop.style.top = `${y}${unit}`;
  if (color) pop.style.color = color;
  if (size) pop.style.fontSize = `${size}px`;
  pop.style.setProperty('--rise', `${rise}px`);
  pop.style.setProperty('--drift', `${drift}px`);
  pop.style.animationDuration = `${dur}ms`;
  host.append(pop);
  setTimeout(() => pop.remove(), dur + 60);
  return pop;
};

/** Plays an animation class again: one that is already there does nothing by itself. */
export const replay = (element: Element | null | undefined, cls: string): void => {
  if (!element) return;
  element.classList.remove(cls);
  element.getBoundingClientRect();
  element.classList.add(cls);
};

/** Marquee lights on an ellipse in a `wk-bulbs` element, the first at the top. `inset` is in points of its radii. */
export const bulbs = (
  host: HTMLElement | null | undefined,
  n: number,
  { period = 1000, inset = 0 }: { period?: number; inset?: number } = {},
): void => {
  host?.append(
    ...Array.from({ length: n }, (_, i) => {
      const bulb = document.createElement('b');
      const angle = (i / n) * 2 * Math.PI - Math.PI / 2;
      bulb.style.left = `${50 + Math.cos(angle) * (50 - inset)}%`;
      bulb.style.top = `${50 + Math.sin(angle) * (50 - inset)}%`;
      bulb.style.setProperty('--d', `${((i % 2) * period) / 2}ms`);
      bulb.style.animationDuration = `${period}ms`;
      return bulb;
    }),
  );
};
