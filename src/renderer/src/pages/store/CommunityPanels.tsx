import { openPlayground } from '../../app/launchGame.ts';
import { Icon, type IconName } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';

const Panel = ({ icon, children }: { icon: IconName; children: React.ReactNode }) => (
  <div className="flex min-h-[178px] flex-col items-center justify-center gap-3 rounded-2xl border border-white/8 bg-zl-panel px-6 py-6 text-center">
    <Icon name={icon} className="size-7 text-gray-400" />
    {children}
  </div>
);

export function CommunityGamesEmpty() {
  const t = useTranslator();
  return (
    <Panel icon="cube">
      <div>
        <p className="text-sm font-semibold text-gray-100">{t('store.community.emptyTitle')}</p>
        <p className="mt-1 max-w-md text-xs leading-relaxed text-gray-400">
          {t('store.community.emptyBody')}
        </p>
      </div>
      <Button size="sm" variant="primary" icon="cube" onClick={openPlayground}>
        {t('store.community.make')}
      </Button>
    </Panel>
  );
}

export function CommunityGamesFailed({ isBusy, onRetry }: { isBusy: boolean; onRetry: () => void }) {
  const t = useTranslator();
  return (
    <Panel icon="warning">
      <p className="text-sm text-gray-200">{t('store.community.failed')}</p>
      <Button size="sm" icon="refresh" disabled={isBusy} onClick={onRetry}>
        {t('store.community.retry')}
      </Button>
    </Panel>
  );
}

export const CommunityCardSkeleton = ({ className = '' }: { className?: string }) => (
  <div aria-hidden className={`animate-pulse ${className}`}>
    <div className="aspect-video rounded-xl bg-white/6" />
    <div className="mt-2 h-9">
      <div className="h-3 w-2/3 rounded bg-white/6" />
    </div>
  </div>
);
