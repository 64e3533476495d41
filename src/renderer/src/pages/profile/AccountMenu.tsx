import { useStreamer } from '../../data/accountSession.ts';
import { signOut } from '../../data/supabaseClient.ts';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';

/** Who is signed in, and what belongs to the account. */
export function AccountMenu() {
  const t = useTranslator();
  const { shownName } = useStreamer();
  return (
    <Button variant="ghost" title={shownName} onClick={() => void signOut()}>
      {t('common.nav.logOut')}
    </Button>
  );
}
