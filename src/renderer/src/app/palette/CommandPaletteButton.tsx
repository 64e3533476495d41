import { useTranslator } from '../../i18n/index.ts';
import { TopBarIconButton } from '../../ui/TopBarIconButton.tsx';
import { openPalette } from './paletteState.ts';

const SHORTCUT = navigator.platform.includes('Mac') ? '⌘K' : 'Ctrl K';

export function CommandPaletteButton() {
  const t = useTranslator();
  return (
    <TopBarIconButton label={`${t('common.nav.search')} (${SHORTCUT})`} icon="search" onClick={openPalette} />
  );
}
