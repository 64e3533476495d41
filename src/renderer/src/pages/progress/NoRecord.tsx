import type { IconName } from '../../icons/Icon.tsx';
import { type TextKey, useTranslator } from '../../i18n/index.ts';
import { EmptyState } from '../../ui/EmptyState.tsx';
import { Card } from '../../ui/Card.tsx';

/** Holds the place of a record that is still to come, or says that there is none. */
export function NoRecord({ isLoading, icon, text }: { isLoading: boolean; icon: IconName; text: TextKey }) {
  const t = useTranslator();
  if (!isLoading)
    return (
      <Card>
        <EmptyState icon={icon} title={t(text)} />
      </Card>
    );
  return (
    <div aria-busy className="grid animate-pulse gap-4 @2xl:grid-cols-2">
      <div className="h-72 rounded-2xl bg-white/5 @2xl:col-span-2" />
      <div className="h-60 rounded-2xl bg-white/5" />
      <div className="h-60 rounded-2xl bg-white/5" />
    </div>
  );
}
