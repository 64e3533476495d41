import { createRoot } from 'react-dom/client';
import {
  createTranslator,
  DEFAULT_LOCALE,
  getLocale,
  I18nProvider,
  loadAllTextsWithFallback,
  loadStartupTexts,
  type TextValues,
  useTranslator,
} from '../../src/renderer/src/i18n/index.ts';

/** Start like the launcher page, but show only one line of text. */
await Promise.all([loadStartupTexts(DEFAULT_LOCALE), loadStartupTexts(getLocale())]);

function ExampleText() {
  return <p>{useTranslator()('login.title')}</p>;
}

const root = document.getElementById('root');
if (root) {
  createRoot(root).render(
    <I18nProvider>
      <ExampleText />
    </I18nProvider>,
  );
  requestAnimationFrame(() => setTimeout(() => void loadAllTextsWithFallback(getLocale())));
}

const PLACEHOLDER = /\{(\w+)\}/g;

/**
 * Measures two things, in ms: looking up and filling in `count` texts, and, as the baseline, only filling
 * them in.
 */
export function measureTextLookups(keys: readonly string[], count: number) {
  const t = createTranslator(getLocale()) as (key: string, values?: TextValues) => string;
  const texts = keys.map((key) => t(key));
  const run = (fill: (index: number, n: number) => string) => {
    const startedAt = performance.now();
    let length = 0;
    for (let n = 0; n < count; n++) length += fill(n % keys.length, n).length;
    // Use the length. Otherwise the JavaScript engine could skip the work.
    return length > 0 ? performance.now() - startedAt : Infinity;
  };
  return {
    measured: run((index, n) => t(keys[index] ?? '', { count: n })),
    baseline: run((index, n) => (texts[index] ?? '').replace(PLACEHOLDER, () => String(n))),
  };
}
Object.assign(window, { measureTextLookups });
