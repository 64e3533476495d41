import { useHasUnsavedSettings } from '../data/settings/unsavedSettings.ts';
import { Icon } from '../icons/Icon.tsx';
import { useTranslator } from '../i18n/index.ts';
import { Strip } from '../ui/Strip.tsx';

/** Stays for as long as the streamer's changes would be lost with the launcher. */
export function StuckSettingsStrip() {
  const t = useTranslator();
  if (!useHasUnsavedSettings()) return null;
  return (
    <Strip tone="error">
      <p className="flex items-center gap-2.5">
        <Icon name="warning" strokeWidth={2} className="size-4 shrink-0" />
        <span className="min-w-0">{t('settings.notSaved')}</span>
      </p>
    </Strip>
  );
}
