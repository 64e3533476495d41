import { createStore, useStore } from '../data/createStore.ts';
import { readStoredText, writeStoredText } from '../data/storedText.ts';

interface LauncherTheme {
  /**
   * The background colors of the window, its left column, its cards and its fields, each as red, green and
   * blue: "10 13 24". The style sheet adds the opacity.
   */
  stage: string;
  rail: string;
  panel: string;
  inset: string;
  /** The color that represents the theme in the shop. */
  swatch: string;
}

const THEMED_COLORS = ['stage', 'rail', 'panel', 'inset'] as const;

export const THEMES: ReadonlyMap<string, LauncherTheme> = new Map(
  Object.entries({
    'theme:midnight': {
      stage: '10 13 24',
      rail: '15 20 36',
      panel: '20 27 46',
      inset: '11 15 28',
      swatch: '#1b2a4a',
    },
    'theme:plum': {
      stage: '17 11 20',
      rail: '24 16 29',
      panel: '31 21 37',
      inset: '18 12 22',
      swatch: '#3a1f45',
    },
    'theme:forest': {
      stage: '10 16 13',
      rail: '15 23 19',
      panel: '20 30 25',
      inset: '11 18 14',
      swatch: '#1d3a2c',
    },
    'theme:ember': {
      stage: '18 12 10',
      rail: '26 17 14',
      panel: '34 23 18',
      inset: '20 13 11',
      swatch: '#45261b',
    },
  }),
);

const STORAGE_KEY = 'zl-theme';

const currentThemeId = createStore<string | null>(null);

/** The id of the current theme. Null without a theme. */
export const useLauncherThemeId = () => useStore(currentThemeId);

/** Applies and stores a theme. Without a valid id, the launcher returns to its default colors. */
export function applyLauncherTheme(id?: string | null): void {
  const theme = id ? THEMES.get(id) : undefined;
  const { style } = document.documentElement;
  for (const colorName of THEMED_COLORS) {
    if (theme) style.setProperty(`--zl-${colorName}`, theme[colorName]);
    else style.removeProperty(`--zl-${colorName}`);
  }
  currentThemeId.set(theme && id ? id : null);
  writeStoredText(STORAGE_KEY, theme && id ? id : null);
}

/**
 * Applies the stored theme, which is known before the wallet has been loaded. Also applies themes that the
 * streamer selects in another window of the launcher.
 */
export function syncStoredTheme(): void {
  const id = readStoredText(STORAGE_KEY);
  if (id && THEMES.has(id)) applyLauncherTheme(id);
  window.addEventListener('storage', ({ key, newValue }) => {
    if (key === STORAGE_KEY) applyLauncherTheme(newValue);
  });
}
