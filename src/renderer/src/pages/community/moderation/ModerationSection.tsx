import type { ReactNode } from 'react';
import { useTranslator } from '../../../i18n/index.ts';
import { Card } from '../../../ui/Card.tsx';
import { IconButton } from '../../../ui/IconButton.tsx';
import { AlertLine } from '../SharedComponents.tsx';

interface ModerationSectionProps {
  title: string;
  count?: number | undefined;
  isLoading: boolean;
  onRefresh: () => void;
  isRefreshDisabled: boolean;
  error: string | null;
  children: ReactNode;
}

export function ModerationSection({
  title,
  count,
  isLoading,
  onRefresh,
  isRefreshDisabled,
  error,
  children,
}: ModerationSectionProps) {
  const t = useTranslator();
  return (
    <Card className="flex flex-col gap-3 p-4">
      <header className="flex items-center gap-2">
        <h2 className="min-w-0 text-sm font-bold wrap-anywhere text-white">{title}</h2>
        {count !== undefined && <span className="text-xs text-gray-400 tabular-nums">{count}</span>}
        <IconButton
          icon="refresh"
          label={t('community.moderation.refresh')}
          disabled={isRefreshDisabled}
          onClick={onRefresh}
          className="ml-auto"
        />
      </header>
      {error !== null && <AlertLine>{error}</AlertLine>}
      {isLoading ? (
        <p className="py-4 text-xs text-gray-400">{t('community.moderation.loading')}</p>
      ) : (
        children
      )}
    </Card>
  );
}
