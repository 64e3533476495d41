import type { ComponentProps } from 'react';
import { setAppPrefs } from '../../data/settings/appPrefs.ts';
import { Flag } from '../../icons/Flag.tsx';
import { isSupportedLocale, localeRegistry, useTranslator } from '../../i18n/index.ts';
import { Select } from '../../ui/Select.tsx';

const LANGUAGES = Object.entries(localeRegistry).map(([value, { label, english, flag }]) => ({
  value,
  label,
  ...(english !== label && { hint: english }),
  icon: <Flag code={flag} width={18} />,
}));

type LanguageSelectProps = Pick<ComponentProps<typeof Select>, 'className' | 'size'>;

export function LanguageSelect({ className = 'w-56', size }: LanguageSelectProps) {
  const t = useTranslator();
  return (
    <Select
      className={className}
      size={size}
      label={t('common.lang.change')}
      options={LANGUAGES}
      value={t.locale}
      onChange={(code) => isSupportedLocale(code) && setAppPrefs({ locale: code })}
    />
  );
}
