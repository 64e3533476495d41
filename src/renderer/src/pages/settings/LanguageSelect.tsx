import { setAppPrefs } from '../../data/settingsSync.ts';
import { isSupportedLocale, localeRegistry, useTranslator } from '../../i18n/index.ts';
import { Select } from '../../ui/Select.tsx';

const LANGUAGES = Object.entries(localeRegistry).map(([value, { label }]) => ({ value, label }));

export function LanguageSelect() {
  const t = useTranslator();
  return (
    <Select
      className="w-40"
      label={t('common.lang.change')}
      options={LANGUAGES}
      value={t.locale}
      onChange={(code) => isSupportedLocale(code) && setAppPrefs({ locale: code })}
    />
  );
}
