import { params, str } from '../page/query.ts';

/** The accent colors of the skins that the streamer can choose. */
const SKINS = new Map([
  ['gold', '#ffd166'],
  ['candy', '#ff8fc7'],
  ['midnight', '#8c9cff'],
]);

/** Adds the class of the skin, if the streamer has chosen one. */
export const applySkin = (): void => {
  const skin = str('skin');
  if (SKINS.has(skin)) document.documentElement.classList.add(`wk-skin-${skin}`);
};

/**
 * Sets the page's accent color and returns it: the color that the streamer has chosen, or that of the skin,
 * or the widget's own (`defaultColor`). The stylesheets derive lighter and darker tones from it.
 */
export const accent = (defaultColor = '#ff5a8a'): string => {
  const accentColor = params.get('color') || SKINS.get(str('skin')) || defaultColor;
  document.documentElement.style.setProperty('--c', accentColor);
  return accentColor;
};
