import { params, str } from '../page/address.ts';

const SKINS = new Map([
  ['gold', '#ffd166'],
  ['candy', '#ff8fc7'],
  ['midnight', '#8c9cff'],
]);

export const startSkin = (): void => {
  const skin = str('skin');
  if (SKINS.has(skin)) document.documentElement.classList.add(`wk-skin-${skin}`);
};

/**
 * Sets the page's accent, from which the stylesheet derives its tones, and answers it. A skin's colour stands in for
 * the widget's own, never for one that the streamer chose.
 */
export const accent = (fallback = '#ff5a8a'): string => {
  const color = params.get('color') || SKINS.get(str('skin')) || fallback;
  document.documentElement.style.setProperty('--c', color);
  return color;
};
