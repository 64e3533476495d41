import { LANGUAGE_CODES } from '../../src/shared/languages.ts';
import type { WidgetBrowser, WidgetOptions, WidgetPage } from './openWidgetBrowser.ts';

/** What can be read in each of these parts of a page, by its selector; "" where a part is hidden. */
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
 * Takes a widget through its moments, in the narrow frame in every language, and answers whatever `look` found cut off
 * there, and every error.
 */
export const findCutOffTexts = async (
  widgetBrowser: WidgetBrowser,
  kind: string,
  { width, query, ...options }: WidgetOptions,
  selector: string,
  playEvents: (widget: WidgetPage, checkTexts: () => Promise<void>) => Promise<void>,
): Promise<string[]> => {
  const cutOffTexts: string[] = [];
  const widget = await widgetBrowser.open(kind, {
    ...options,
    ...(width !== undefined && { width }),
    query: { ...query, lang: 'en' },
    hasReducedMotion: true,
  });
  // English comes first.
  for (const lang of width === 200 ? LANGUAGE_CODES : (['en'] as const)) {
    if (lang !== 'en') await widget.reopen({ ...query, lang });
    await playEvents(widget, async () => {
      const newCutOffTexts = await widget.page.evaluate(
        (textSelector) =>
          [...document.querySelectorAll<HTMLElement>(textSelector)]
            .filter((text) => text.clientWidth > 0 && text.scrollWidth > text.clientWidth + 1)
            .map((text) => text.textContent ?? ''),
        selector,
      );
      cutOffTexts.push(...newCutOffTexts.map((text) => `${lang}: ${text}`));
    });
  }
  return [...cutOffTexts, ...widget.errors];
};
