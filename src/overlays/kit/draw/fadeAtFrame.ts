/**
 * Lets light that is larger than the frame fade before its edge, instead of ending there in a straight line. Call it when
 * the light is shown, and `wk-fades` does the rest.
 */
export const fadeAtFrame = (light: HTMLElement): void => {
  const host = light.offsetParent as HTMLElement | null;
  if (!host) return;
  // From its middle, which stays where it is while the light swells.
  const { left, top, width, height } = light.getBoundingClientRect();
  const k = host.getBoundingClientRect().width / Math.max(1, host.offsetWidth) || 1;
  const x = (left + width / 2) / k - light.offsetWidth / 2;
  const y = (top + height / 2) / k - light.offsetHeight / 2;
  const edges = { left: -x, right: window.innerWidth / k - x, top: -y, bottom: window.innerHeight / k - y };
  for (const [side, at] of Object.entries(edges))
    light.style.setProperty(`--frame-${side}`, `${at.toFixed(1)}px`);
  // A flat frame keeps most of it.
  const soft = 0.16 * Math.min(light.offsetHeight, window.innerHeight / k, window.innerWidth / k);
  light.style.setProperty('--soft', `${soft.toFixed(1)}px`);
  light.classList.add('wk-fades');
};
