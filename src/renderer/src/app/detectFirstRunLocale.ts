import { isLocaleChosen, isSupportedLocale, markLocaleChosen, selectLocale } from '../i18n/index.ts';

/** At the first start, sets the launcher to the first of the system's languages that it supports. */
export function detectFirstRunLocale(languages: readonly string[] = navigator.languages) {
  if (isLocaleChosen()) return;
  const preferredLanguages = languages.length > 0 ? languages : [navigator.language];
  const supportedLocale = preferredLanguages
    .filter(Boolean)
    .map((tag) => tag.toLowerCase().split('-')[0])
    .find(isSupportedLocale);
  if (supportedLocale) selectLocale(supportedLocale);
  else markLocaleChosen();
}
