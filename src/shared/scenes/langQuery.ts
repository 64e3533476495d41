import { normaliseUiLocale } from '../languages.ts';

/**
 * The address of an overlay page in the given language. English is the pages' own default, so its addresses
 * carry no `lang`; an address that needs no change comes back as it was, because a changed one reloads the page.
 */
export function withLangQuery<T>(address: T, language: unknown): T | string {
  if (typeof address !== 'string' || address === '') return address;
  const code = normaliseUiLocale(language);
  const hash = address.indexOf('#');
  const page = hash === -1 ? address : address.slice(0, hash);
  const fragment = hash === -1 ? '' : address.slice(hash);
  const mark = page.indexOf('?');
  const base = mark === -1 ? page : page.slice(0, mark);
  const pieces = (mark === -1 ? '' : page.slice(mark + 1)).split('&').filter((piece) => piece !== '');
  const kept = pieces.filter((piece) => piece !== 'lang' && !piece.startsWith('lang='));
  if (code === 'en' && kept.length === pieces.length) return address;
  if (code !== 'en') kept.push(`lang=${code}`);
  return base + (kept.length > 0 ? `?${kept.join('&')}` : '') + fragment;
}
