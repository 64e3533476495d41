import { useTranslator } from '../../../i18n/index.ts';

export function LoadingNote() {
  const t = useTranslator();
  return (
    <p role="status" className="py-10 text-center text-xs text-gray-400">
      {t('actions.panel.loading')}
    </p>
  );
}
