import { loadScript } from './loadScript.ts';

/** The widgets' own fixed words: Studio's fields show the same defaults that the widgets draw. */
type Catalogs = Readonly<Record<string, Readonly<Record<string, string>> | undefined>>;

let loading: Promise<void> | undefined;
const waiting = new Set<() => void>();

/** Null until the widgets' catalogue script has run. */
export function overlayCatalogs(): Catalogs | null {
  const { catalogs } = (globalThis as { WKI18N?: { catalogs?: unknown } }).WKI18N ?? {};
  return typeof catalogs === 'object' ? (catalogs as Catalogs | null) : null;
}

/** Loads it once. Resolves also when that fails: then every word is its key. */
export function loadOverlayCatalogs(): Promise<void> {
  loading ??= (overlayCatalogs() ? Promise.resolve() : loadScript('overlays/_i18n.js')).then(() => {
    for (const tell of waiting) tell();
    waiting.clear();
  });
  return loading;
}

/** Hears once that the words are there; the answer stops it. */
export function onOverlayCatalogsLoaded(tell: () => void): () => void {
  waiting.add(tell);
  return () => void waiting.delete(tell);
}

export function overlayWord(
  locale: string,
  key: string,
  vars: Readonly<Record<string, string | number>> = {},
): string {
  const catalogs = overlayCatalogs();
  const text = catalogs?.[locale]?.[key] ?? catalogs?.en?.[key] ?? key;
  return text.replace(/\{(\w+)\}/g, (whole, name: string) =>
    Object.hasOwn(vars, name) ? String(vars[name]) : whole,
  );
}

/** Whether a text is a default in any language: then it isn't stored, and follows the language of the surface. */
export const isOverlayDefault = (key: string, text: string): boolean =>
  Object.values(overlayCatalogs() ?? {}).some((texts) => texts?.[key] === text);

// Studio asks for its first words while it draws.
if (typeof document !== 'undefined') void loadOverlayCatalogs();
