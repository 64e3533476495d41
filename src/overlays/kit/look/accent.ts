import { SKIN_ACCENTS } from '../../../shared/cosmetics.ts';
import { params, str } from '../page/query.ts';

const getSkinAccent = () => SKIN_ACCENTS.get(`skin:${str('skin')}`);

/** Adds the class of the skin, if the streamer has chosen one. */
export const applySkin = (): void => {
  if (getSkinAccent()) document.documentElement.classList.add(`wk-skin-${str('skin')}`);
};

/**
 * Sets the page's accent color and returns it: the color that the streamer has chosen, or that of the skin,
 * or the widget's own (`defaultColor`). The stylesheets derive lighter and darker tones from it.
 */
export const accent = (defaultColor = '#ff5a8a'): string => {
  const accentColor = params.get('color') || getSkinAccent() || defaultColor;
  document.documentElement.style.setProperty('--c', accentColor);
  return accentColor;
};
