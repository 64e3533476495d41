import { loadScript } from './loadScript.ts';

/**
 * The texts that are built into the widgets, such as "Gift Bingo", by language and key. Studio needs them to
 * show the widgets' default texts in its fields.
 */
type TextsByLanguage = Readonly<Record<string, Readonly<Record<string, string>> | undefined>>;

let textsRequest: Promise<void> | undefined;
const textsLoadedListeners = new Set<() => void>();

/** Returns the widgets' built-in texts. Null until `loadOverlayCatalogs` has loaded them. */
export function overlayCatalogs(): TextsByLanguage | null {
  const { catalogs } = (globalThis as { WKI18N?: { catalogs?: unknown } }).WKI18N ?? {};
  return typeof catalogs === 'object' ? (catalogs as TextsByLanguage | null) : null;
}

/**
 * Loads the texts when it is first called. Also resolves if that fails: `overlayWord` then returns the keys.
 */
export function loadOverlayCatalogs(): Promise<void> {
  textsRequest ??= (overlayCatalogs() ? Promise.resolve() : loadScript('overlays/_i18n.js')).then(() => {
    for (const listener of textsLoadedListeners) listener();
    textsLoadedListeners.clear();
  });
  return textsRequest;
}

/** Calls `listener` once when the texts have been loaded. Returns a function that cancels this. */
export function onOverlayTextsLoaded(listener: () => void): () => void {
  textsLoadedListeners.add(listener);
  return () => void textsLoadedListeners.delete(listener);
}

/**
 * The widgets' text for `textKey` with its placeholders filled in. Falls back to English, then to the key
 * itself.
 */
export function overlayWord(
  locale: string,
  textKey: string,
  placeholderValues: Readonly<Record<string, string | number>> = {},
): string {
  const textsByLanguage = overlayCatalogs();
  const text = textsByLanguage?.[locale]?.[textKey] ?? textsByLanguage?.en?.[textKey] ?? textKey;
  return text.replace(/\{(\w+)\}/g, (placeholder, name: string) =>
    Object.hasOwn(placeholderValues, name) ? String(placeholderValues[name]) : placeholder,
  );
}

/**
 * Whether `text` is the default text for `textKey` in any language. Default texts aren't stored in a widget's
 * settings, so that the widget shows them in the language of the page that it is on.
 */
export const isOverlayDefault = (textKey: string, text: string): boolean =>
  Object.values(overlayCatalogs() ?? {}).some((texts) => texts?.[textKey] === text);

// Load the texts early: Studio needs them for its first frame.
if (typeof document !== 'undefined') void loadOverlayCatalogs();
