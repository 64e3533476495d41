import { isLocaleChosen, isSupportedLocale, markLocaleChosen, selectLocale } from '../i18n/index.ts';

/** Once per installation: the first of the system's languages that we speak. Later the streamer's choice counts. */
export function detectFirstRunLocale(languages: readonly string[] = navigator.languages) {
  if (isLocaleChosen()) return;
  const wanted = languages.length > 0 ? languages : [navigator.language];
  const spoken = wanted
    .filter(Boolean)
    .map((tag) => tag.toLowerCase().split('-')[0])
    .find(isSupportedLocale);
  if (spoken) selectLocale(spoken);
  else markLocaleChosen();
}
