import { getLocale, subscribeLocale } from '../i18n/index.ts';

/**
 * Sends the launcher's language to the main process, now and whenever it changes. Games and widgets use it
 * too.
 */
export function keepLanguageInSync() {
  const applyLocale = (code: string) => {
    document.documentElement.lang = code;
    window.api?.setLocale(code);
  };
  applyLocale(getLocale());
  subscribeLocale(applyLocale);
}
