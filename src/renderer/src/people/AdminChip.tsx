import { Icon } from '../icons/Icon.tsx';
import { useTranslator } from '../i18n/index.ts';

/** Behind the name of one of the team. */
export function AdminChip() {
  const t = useTranslator();
  return (
    <span className="inline-flex shrink-0 items-center gap-0.5 rounded-full bg-white px-1.5 py-0.5 text-[10px] leading-none font-bold text-black">
      <Icon name="bolt" strokeWidth={2.5} className="size-2.5" />
      {t('community.list.admin')}
    </span>
  );
}
