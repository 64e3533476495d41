import { normaliseUiLocale } from '../languages.ts';

/**
 * Sets the parameter `lang` in the URL of a widget. For English, removes it, because that is the default. If
 * there is nothing to remove, the URL is returned exactly as it was: another spelling of the same URL would
 * reload the page.
 */
export function withLangQuery<T>(url: T, language: unknown): T | string {
  if (typeof url !== 'string' || url === '') return url;
  const code = normaliseUiLocale(language);
  const hashIndex = url.indexOf('#');
  const page = hashIndex === -1 ? url : url.slice(0, hashIndex);
  const fragment = hashIndex === -1 ? '' : url.slice(hashIndex);
  const queryIndex = page.indexOf('?');
  const base = queryIndex === -1 ? page : page.slice(0, queryIndex);
  const params = (queryIndex === -1 ? '' : page.slice(queryIndex + 1))
    .split('&')
    .filter((param) => param !== '');
  const otherParams = params.filter((param) => param !== 'lang' && !param.startsWith('lang='));
  if (code === 'en' && otherParams.length === params.length) return url;
  if (code !== 'en') otherParams.push(`lang=${code}`);
  return base + (otherParams.length > 0 ? `?${otherParams.join('&')}` : '') + fragment;
}
