import { useTranslator } from '../../i18n/index.ts';
import { EmptyState } from '../../ui/EmptyState.tsx';

/** Shown instead of a room that is still loading or couldn't be loaded. */
export function RoomPlaceholder({ isLoading }: { isLoading: boolean }) {
  const t = useTranslator();
  return isLoading ? (
    <div aria-busy className="aspect-3/2 animate-pulse rounded-xl bg-white/6" />
  ) : (
    <EmptyState icon="home" title={t('room.visit.missing')} className="col-span-full" />
  );
}
