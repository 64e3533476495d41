import { Component, type ReactNode } from 'react';
import { useTranslator } from '../i18n/index.ts';
import { Button } from '../ui/Button.tsx';
import { EmptyState } from '../ui/EmptyState.tsx';

interface PageErrorBoundaryProps {
  children: ReactNode;
}

/**
 * Shows an error message in place of a page that throws an error while rendering. The rest of the window
 * keeps working, because the streamer may be live.
 */
export class PageErrorBoundary extends Component<PageErrorBoundaryProps, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return <PageErrorMessage onRetry={() => this.setState({ hasFailed: false })} />;
  }
}

function PageErrorMessage({ onRetry }: { onRetry: () => void }) {
  const t = useTranslator();
  return (
    <EmptyState icon="warning" title={t('common.failed.title')} subtitle={t('common.failed.subtitle')}>
      <Button icon="refresh" onClick={onRetry}>
        {t('common.failed.retry')}
      </Button>
    </EmptyState>
  );
}
