import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import type { Overlays, WidgetOptions, WidgetPage } from './openOverlays.ts';

/** What can be read in each of these parts of a page, by its selector; "" where a part is hidden. */
export const readTexts = <K extends string>(
  { page }: WidgetPage,
  parts: Readonly<Record<K, string>>,
): Promise<Record<K, string>> =>
  page.evaluate((selectors) => {
    const read = (selector: string): string => {
      const element = document.querySelector<HTMLElement>(selector);
      return element?.offsetParent ? element.innerText.trim().replace(/\s+/g, ' ') : '';
    };
    return Object.fromEntries(selectors.map(([name, selector]) => [name, read(selector)]));
  }, Object.entries<string>(parts)) as Promise<Record<K, string>>;

export const FRAMES = [
  [1, 1],
  [200, 900],
  [1080, 1920],
] as const;

/**
 * Takes a widget through its moments, in the narrow frame in every language, and answers whatever `look` found cut off
 * there, and every error.
 */
export const textsCutOff = async (
  overlays: Overlays,
  kind: string,
  { width, query, ...options }: WidgetOptions,
  selector: string,
  play: (widget: WidgetPage, look: () => Promise<void>) => Promise<void>,
): Promise<string[]> => {
  const found: string[] = [];
  const widget = await overlays.open(kind, {
    ...options,
    ...(width !== undefined && { width }),
    query: { ...query, lang: 'en' },
    isStill: true,
  });
  // English comes first.
  for (const lang of width === 200 ? LANGUAGE_CODES : (['en'] as const)) {
    if (lang !== 'en') await widget.reopen({ ...query, lang });
    await play(widget, async () => {
      const cut = await widget.page.evaluate(
        (texts) =>
          [...document.querySelectorAll<HTMLElement>(texts)]
            .filter((text) => text.clientWidth > 0 && text.scrollWidth > text.clientWidth + 1)
            .map((text) => text.textContent ?? ''),
        selector,
      );
      found.push(...cut.map((text) => `${lang}: ${text}`));
    });
  }
  return [...found, ...widget.errors];
};
