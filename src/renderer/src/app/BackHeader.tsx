import { useTranslator } from '../i18n/index.ts';
import { Button } from '../ui/Button.tsx';
import { goBack } from './navigation.ts';
import { PageTitle } from './PageTitle.tsx';

/** Over a page that isn't in the rail: the way back, its title, and what it is for. */
export function BackLine({ page }: { page: 'settings' | 'profile' }) {
  const t = useTranslator();
  return (
    <div className="flex flex-col items-start">
      <Button variant="ghost" icon="chevronLeft" onClick={goBack} className="-ml-4">
        {t('common.action.back')}
      </Button>
      <PageTitle of={page} />
    </div>
  );
}
