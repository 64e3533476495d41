import { useState } from 'react';
import type { IconName } from '../../icons/Icon.tsx';
import { type TextKey, useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';
import { Card } from '../../ui/Card.tsx';
import { EmptyState } from '../../ui/EmptyState.tsx';

interface ProgressPlaceholderProps {
  isLoading: boolean;
  isUnreachable: boolean;
  icon: IconName;
  textKey: TextKey;
  onRetry: (ignoreCache: true) => unknown;
}

/**
 * Shown in place of the streak or the league: grey placeholders while the data is loading, or a message that
 * there is none.
 */
export function ProgressPlaceholder({
  isLoading,
  isUnreachable,
  icon,
  textKey,
  onRetry,
}: ProgressPlaceholderProps) {
  const t = useTranslator();
  const [hasRetried, setHasRetried] = useState(false);
  if (!isLoading)
    return (
      <Card>
        <EmptyState icon={icon} title={t(textKey)}>
          {isUnreachable && (
            <Button
              autoFocus={hasRetried}
              onClick={() => {
                setHasRetried(true);
                onRetry(true);
              }}
            >
              {t('common.failed.retry')}
            </Button>
          )}
        </EmptyState>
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
