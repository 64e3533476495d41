import { Component, type ReactNode } from 'react';
import { useTranslator } from '../i18n/index.ts';
import { Button } from '../ui/Button.tsx';
import { EmptyState } from '../ui/EmptyState.tsx';

interface PageGuardProps {
  children: ReactNode;
}

/** A page that can't be drawn leaves the rest to the streamer, who may be live. */
export class PageGuard extends Component<PageGuardProps, { hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return <FailedPage onRetry={() => this.setState({ hasFailed: false })} />;
  }
}

function FailedPage({ onRetry }: { onRetry: () => void }) {
  const t = useTranslator();
  return (
    <EmptyState icon="warning" title={t('common.failed.title')} subtitle={t('common.failed.subtitle')}>
      <Button icon="refresh" onClick={onRetry}>
        {t('common.failed.retry')}
      </Button>
    </EmptyState>
  );
}
