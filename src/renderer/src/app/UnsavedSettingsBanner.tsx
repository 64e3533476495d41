import { useHasUnsavedSettings } from '../data/settings/unsavedSettings.ts';
import { Icon } from '../icons/Icon.tsx';
import { useTranslator } from '../i18n/index.ts';
import { Banner } from '../ui/Banner.tsx';

/** Warns that changed settings can't be saved and would be lost if the launcher were closed. */
export function UnsavedSettingsBanner() {
  const t = useTranslator();
  if (!useHasUnsavedSettings()) return null;
  return (
    <Banner tone="error">
      <p className="flex items-center gap-2.5">
        <Icon name="warning" strokeWidth={2} className="size-4 shrink-0" />
        <span className="min-w-0">{t('settings.notSaved')}</span>
      </p>
    </Banner>
  );
}
