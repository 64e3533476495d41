import { loadScript } from './loadScript.ts';

/**
 * The texts that are built into the widgets, such as "Gift Bingo", by language and key. Studio needs them to
 * show the widgets' default texts in its fields.
 */
type TextsByLanguage = Readonly<Record<string, Readonly<Record<string, string>> | undefined>>;

let loading: Promise<void> | undefined;
const loadListeners = new Set<() => void>();

/** Returns the widgets' built-in texts. Null until `loadOverlayCatalogs` has loaded them. */
export function overlayCatalogs(): TextsByLanguage | null {
  const { catalogs } = (globalThis as { WKI18N?: { catalogs?: unknown } }).WKI18N ?? {};
  return typeof catalogs === 'object' ? (catalogs as TextsByLanguage | null) : null;
}

/**
 * Loads the texts when it is first called. Also resolves if that fails: `overlayWord` then returns the keys.
 */
export function loadOverlayCatalogs(): Promise<void> {
  loading ??= (overlayCatalogs() ? Promise.resolve() : loadScript('overlays/_i18n.js')).then(() => {
    for (const listener of loadListeners) listener();
    loadListeners.clear();
  });
  return loading;
}

/** Calls `listener` once when the texts have been loaded. Returns a function that cancels this. */
export function onOverlayCatalogsLoaded(listener: () => void): () => void {
  loadListeners.add(listener);
  return () => void loadListeners.delete(listener);
}

/**
 * The widgets' text for `key` with its placeholders filled in. Falls back to English, then to the key itself.
 */
export function overlayWord(
  locale: string,
  key: string,
  placeholderValues: Readonly<Record<string, string | number>> = {},
): string {
  const catalogs = overlayCatalogs();
  const text = catalogs?.[locale]?.[key] ?? catalogs?.en?.[key] ?? key;
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(placeholderValues, name) ? String(placeholderValues[name]) : placeholder,
  );
}

/**
 * Whether `text` is the default text for `key` in any language. Default texts aren't stored in a widget's
 * settings, so that the widget shows them in the language of its surface.
 */
export const isOverlayDefault = (key: string, text: string): boolean =>
  Object.values(overlayCatalogs() ?? {}).some((texts) => texts?.[key] === text);

// Load the texts early: Studio needs them for its first frame.
if (typeof document !== 'undefined') void loadOverlayCatalogs();
