import { useTranslator } from '../i18n/index.ts';

interface PageTitleProps {
  page: 'settings' | 'profile' | 'feedback' | 'analytics.overview' | 'analytics.earnings';
}

/** A page's title and subtitle. */
export function PageTitle({ page }: PageTitleProps) {
  const t = useTranslator();
  return (
    <div className="min-w-0">
      <h2 className="font-display text-xl leading-tight font-bold text-white">{t(`${page}.title`)}</h2>
      <p className="mt-0.5 text-xs text-balance text-gray-400">{t(`${page}.subtitle`)}</p>
    </div>
  );
}
