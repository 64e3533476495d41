import { Icon } from '../icons/Icon.tsx';
import { useTranslator } from '../i18n/index.ts';
import { SidebarNavItem } from '../ui/SidebarNavItem.tsx';
import { openStudio } from './openStudio.ts';

/** The sidebar's entry that opens Studio in a window of its own. */
export function StudioSidebarItem() {
  const t = useTranslator();
  return (
    <SidebarNavItem
      label={t('common.nav.studioMode')}
      icon={<Icon name="navStudio" className="size-[18px]" />}
      badge={<Icon name="external" className="size-3.5 shrink-0 opacity-60 @max-[8rem]:hidden" />}
      onClick={() => openStudio()}
    />
  );
}
