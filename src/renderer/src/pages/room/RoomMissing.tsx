import { useTranslator } from '../../i18n/index.ts';
import { EmptyState } from '../../ui/EmptyState.tsx';

/** In place of a room that is on its way, or that can't be had. */
export function RoomMissing({ isLoading }: { isLoading: boolean }) {
  const t = useTranslator();
  return isLoading ? (
    <div aria-busy className="aspect-3/2 animate-pulse rounded-xl bg-white/6" />
  ) : (
    <EmptyState icon="home" title={t('room.visit.missing')} className="col-span-full" />
  );
}
