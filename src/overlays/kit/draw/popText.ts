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
