import { prefersReducedMotion } from './prefersReducedMotion.ts';

export const PARTY_COLORS: readonly string[] = [
  '#ff5a8a',
  '#ffc45e',
  '#58cc02',
  '#1cb0f6',
  '#b18bff',
  '#ffffff',
];

/** No piece flies for longer than this, in ms. */
const MAX_FLIGHT_MS = 2100;

export interface ConfettiOptions {
  count?: number;
  /** About how far the pieces fly, in px. */
  spread?: number;
  colors?: readonly string[];
  /** The angle between the outermost pieces, in radians. Their middle is straight up. */
  arc?: number;
}

/**
 * Throws confetti once, in a `wk-confetti` element. CSS animations move the pieces, so this needs no canvas
 * and no script for each frame.
 */
export const confetti = (
  container: HTMLElement | null | undefined,
  {
    count = 28,
    spread: flightDistance = 260,
    colors = PARTY_COLORS,
    arc: arcRadians = 2.5,
  }: ConfettiOptions = {},
): void => {
  if (!container || prefersReducedMotion()) return;
  const pieces = Array.from({ length: count }, (_, i) => {
    const piece = document.createElement('i');
    const direction = -Math.PI / 2 + (Math.random() - 0.5) * arcRadians;
    const speed = flightDistance * (0.45 + Math.random() * 0.75);
    const setStyle = (name: string, value: string) => piece.style.setProperty(name, value);
    setStyle('--dx', `${Math.round(Math.cos(direction) * speed)}px`);
    // Let every piece end lower, as if it had fallen. A real curve isn't possible with these CSS animations.
    setStyle('--dy', `${Math.round(Math.sin(direction) * speed + flightDistance * 0.65)}px`);
    setStyle('--rot', `${Math.round(Math.random() * 900 - 450)}deg`);
    setStyle('--col', colors[i % colors.length] ?? '#fff');
    setStyle('--dur', `${Math.round(1100 + Math.random() * 800)}ms`);
    if (Math.random() < 0.35) piece.style.borderRadius = '50%';
    return piece;
  });
  container.append(...pieces);
  setTimeout(() => {
    for (const piece of pieces) piece.remove();
  }, MAX_FLIGHT_MS);
};
