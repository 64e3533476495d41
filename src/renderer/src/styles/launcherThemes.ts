import { THEMES } from '../../../shared/cosmetics.ts';
import { createStore, useStore } from '../data/createStore.ts';
import { readStoredText, writeStoredText } from '../data/storedText.ts';

const THEMED_COLORS = ['stage', 'rail', 'panel', 'inset'] as const;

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
