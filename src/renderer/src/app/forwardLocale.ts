import { getLocale, subscribeLocale } from '../i18n/index.ts';

/** Games and overlays speak the language of the launcher page: the main process hears of it at once. */
export function forwardLocale() {
  const tell = (code: string) => {
    document.documentElement.lang = code;
    window.api?.setLocale(code);
  };
  tell(getLocale());
  subscribeLocale(tell);
}
