/**
 * Fades a light that is larger than the frame, such as a sunburst, towards the frame's edges. Otherwise the
 * edge would cut it off in a straight line. Call this when the light becomes visible.
 *
 * It only measures: the class `wk-fades` in `effects.css` draws the fade, with the custom properties that are
 * set here.
 */
export const fadeAtFrameEdge = (light: HTMLElement): void => {
  const container = light.offsetParent as HTMLElement | null;
  if (!container) return;
  // The light may be growing at the moment. So calculate its final position from its center, which stays in
  // place.
  const { left, top, width, height } = light.getBoundingClientRect();
  /** Screen px per px of the container, which may be scaled. */
  const scale = container.getBoundingClientRect().width / Math.max(1, container.offsetWidth) || 1;
  const x = (left + width / 2) / scale - light.offsetWidth / 2;
  const y = (top + height / 2) / scale - light.offsetHeight / 2;
  const edges = {
    left: -x,
    right: window.innerWidth / scale - x,
    top: -y,
    bottom: window.innerHeight / scale - y,
  };
  for (const [side, position] of Object.entries(edges))
    light.style.setProperty(`--frame-${side}`, `${position.toFixed(1)}px`);
  // Derive the width of the fade from the shortest side. Otherwise little of the light would be left in a
  // flat frame.
  const fadeWidth =
    0.16 * Math.min(light.offsetHeight, window.innerHeight / scale, window.innerWidth / scale);
  light.style.setProperty('--soft', `${fadeWidth.toFixed(1)}px`);
  light.classList.add('wk-fades');
};
