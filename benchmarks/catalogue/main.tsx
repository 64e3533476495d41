import { createRoot } from 'react-dom/client';
import {
  createTranslator,
  DEFAULT_LOCALE,
  getLocale,
  I18nProvider,
  loadGameTexts,
  loadStartupTexts,
  type TextValues,
  useTranslator,
} from '../../src/renderer/src/i18n/index.ts';

/** Starts as the launcher page does, with one line of text in place of the launcher. */
await Promise.all([loadStartupTexts(DEFAULT_LOCALE), loadStartupTexts(getLocale())]);

function Line() {
  return <p>{useTranslator()('login.title')}</p>;
}

const root = document.getElementById('root');
if (root) {
  createRoot(root).render(
    <I18nProvider>
      <Line />
    </I18nProvider>,
  );
  requestAnimationFrame(() => setTimeout(() => void loadGameTexts(getLocale())));
}

const PLACEHOLDER = /\{(\w+)\}/g;

/** Milliseconds for so many filled texts, and for filling the same texts without looking them up. */
export function timeLookups(keys: readonly string[], count: number) {
  const t = createTranslator(getLocale()) as (key: string, values?: TextValues) => string;
  const texts = keys.map((key) => t(key));
  const run = (fill: (index: number, n: number) => string) => {
    const began = performance.now();
    let length = 0;
    for (let n = 0; n < count; n++) length += fill(n % keys.length, n).length;
    // The length is used, so that no engine may leave the work out.
    return length > 0 ? performance.now() - began : Infinity;
  };
  return {
    ours: run((index, n) => t(keys[index] ?? '', { count: n })),
    bare: run((index, n) => (texts[index] ?? '').replace(PLACEHOLDER, () => String(n))),
  };
}
Object.assign(window, { timeLookups });
