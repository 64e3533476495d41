import { LANGUAGE_CODES } from '../../shared/languages.ts';
import type { Catalogue, Texts } from './catalogue.ts';

const files = import.meta.glob<Texts>('./texts/*.json', { eager: true, import: 'default' });

const catalogue: Catalogue = {
  v: 1,
  langs: LANGUAGE_CODES,
  catalogs: Object.fromEntries(
    LANGUAGE_CODES.flatMap((code) => {
      const texts = files[`./texts/${code}.json`];
      return texts ? [[code, texts]] : [];
    }),
  ),
};

(globalThis as { WKI18N?: Catalogue }).WKI18N = catalogue;
