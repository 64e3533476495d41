import { useTranslator } from '../i18n/index.ts';
import { Button } from '../ui/Button.tsx';
import { goBack } from './navigation.ts';
import { PageTitle } from './PageTitle.tsx';

/**
 * The header of a page without an entry in the launcher's left column: a "Back" button, the title and a
 * subtitle.
 */
export function BackHeader({ page }: { page: 'settings' | 'profile' }) {
  const t = useTranslator();
  return (
    <div className="flex flex-col items-start">
      <Button variant="ghost" icon="chevronLeft" onClick={goBack} className="-ml-4">
        {t('common.action.back')}
      </Button>
      <PageTitle page={page} />
    </div>
  );
}
