/**
 * Fades a light that is larger than the frame, such as a sunburst, towards the frame's edges. Otherwise the
 * edge would cut it off in a straight line. Call this when the light becomes visible.
 *
 * It only measures: the class `wk-fades` in `effects.css` draws the fade, with the custom properties that are
 * set here.
 */
export const fadeLightAtWindowEdges = (lightElement: HTMLElement): void => {
  const container = lightElement.offsetParent as HTMLElement | null;
  if (!container) return;
  // The light may be growing at the moment. So calculate its final position from its center, which stays in
  // place.
  const { left, top, width, height } = lightElement.getBoundingClientRect();
  /** Screen px per px of the container, which may be scaled. */
  const scale = container.getBoundingClientRect().width / Math.max(1, container.offsetWidth) || 1;
  const leftAfterAnimation = (left + width / 2) / scale - lightElement.offsetWidth / 2;
  const topAfterAnimation = (top + height / 2) / scale - lightElement.offsetHeight / 2;
  const edges = {
    left: -leftAfterAnimation,
    right: window.innerWidth / scale - leftAfterAnimation,
    top: -topAfterAnimation,
    bottom: window.innerHeight / scale - topAfterAnimation,
  };
  for (const [side, position] of Object.entries(edges))
    lightElement.style.setProperty(`--frame-${side}`, `${position.toFixed(1)}px`);
  // Derive the width of the fade from the shortest side. Otherwise little of the light would be left in a
  // flat frame.
  const fadeWidth =
    0.16 * Math.min(lightElement.offsetHeight, window.innerHeight / scale, window.innerWidth / scale);
  lightElement.style.setProperty('--soft', `${fadeWidth.toFixed(1)}px`);
  lightElement.classList.add('wk-fades');
};
