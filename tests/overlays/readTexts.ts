import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import type { WidgetBrowser, WidgetPageOptions, WidgetPage } from './openWidgetBrowser.ts';

/**
 * Returns the visible text of the first element that matches each selector, or "" if that element is hidden.
 */
export const readTexts = <K extends string>(
  { page }: WidgetPage,
  selectorsByName: Readonly<Record<K, string>>,
): Promise<Record<K, string>> =>
  page.evaluate((selectorEntries) => {
    const readText = (selector: string): string => {
      const element = document.querySelector<HTMLElement>(selector);
      return element?.offsetParent ? element.innerText.trim().replace(/\s+/g, ' ') : '';
    };
    return Object.fromEntries(selectorEntries.map(([name, selector]) => [name, readText(selector)]));
  }, Object.entries<string>(selectorsByName)) as Promise<Record<K, string>>;

export const FRAME_SIZES = [
  [1, 1],
  [200, 900],
  [1080, 1920],
] as const;

/**
 * Opens a widget and returns all texts that are cut off, and all errors. `playEvents` sends events to the
 * widget, and calls `checkTexts` whenever the texts should be checked. A frame 200 px wide is tested in all
 * languages, because texts are most likely to be cut off there. Any other frame is only tested in English.
 */
export const findCutOffTexts = async (
  widgetBrowser: WidgetBrowser,
  widgetKind: string,
  { width, query, ...options }: WidgetPageOptions,
  textSelector: string,
  playEvents: (widget: WidgetPage, checkTexts: () => Promise<void>) => Promise<void>,
): Promise<string[]> => {
  const cutOffTexts: string[] = [];
  const widget = await widgetBrowser.open(widgetKind, {
    ...options,
    ...(width !== undefined && { width }),
    query: { ...query, lang: 'en' },
    hasReducedMotion: true,
  });
  const isNarrowFrame = width === 200;
  // English comes first, because the page is already open in English. For each other language, the page is
  // opened again.
  for (const lang of isNarrowFrame ? LANGUAGE_CODES : (['en'] as const)) {
    if (lang !== 'en') await widget.reopen({ ...query, lang });
    await playEvents(widget, async () => {
      const newCutOffTexts = await widget.page.evaluate(
        (textSelector) =>
          [...document.querySelectorAll<HTMLElement>(textSelector)]
            .filter((text) => text.clientWidth > 0 && text.scrollWidth > text.clientWidth + 1)
            .map((text) => text.textContent ?? ''),
        textSelector,
      );
      cutOffTexts.push(...newCutOffTexts.map((text) => `${lang}: ${text}`));
    });
  }
  return [...cutOffTexts, ...widget.errors];
};
