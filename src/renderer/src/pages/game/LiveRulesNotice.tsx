import { useState } from 'react';
import { GAMES_BY_ID } from '../../../../shared/games/games.ts';
import { goToPage } from '../../app/navigation.ts';
import { readStoredText, writeStoredText } from '../../data/storedText.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { Button } from '../../ui/Button.tsx';

const READ_KEY = 'zl-liverules-ack';

const openRules = () => goToPage('learn', { lesson: 'live-rules' });

/**
 * Shown for games that play by themselves. These games tempt streamers to leave their stream alone, which
 * TikTok forbids. Once the streamer has dismissed the notice, only a link to the rules is left.
 */
export function LiveRulesNotice({ gameId }: { gameId: string }) {
  const t = useTranslator();
  const [isRead, setIsRead] = useState(() => readStoredText(READ_KEY) === '1');
  const kind = GAMES_BY_ID.get(gameId)?.handsFreeMode;
  if (!kind) return null;
  if (isRead) {
    return (
      <button
        type="button"
        onClick={openRules}
        className="focus-ring flex items-start gap-2 rounded-md px-4 text-left text-xs leading-4 text-gray-400 hover:text-white"
      >
        <Icon name="info" className="size-4 shrink-0" />
        {t('store.detail.liveRules.short')}
      </button>
    );
  }
  return (
    <section className="flex gap-3 rounded-xl border border-white/8 bg-zl-panel p-4">
      <Icon name="info" className="size-5 shrink-0 text-pending" />
      <div className="min-w-0">
        <h2 className="text-sm font-bold text-white">
          {t(kind === 'runs' ? 'store.detail.liveRules.titleRuns' : 'store.detail.liveRules.titleAuto')}
        </h2>
        <p className="mt-1 text-xs leading-relaxed text-gray-300">{t('store.detail.liveRules.body')}</p>
        <div className="mt-3 flex flex-wrap gap-2">
          <Button size="sm" onClick={openRules}>
            {t('store.detail.liveRules.link')}
          </Button>
          <Button
            size="sm"
            variant="ghost"
            onClick={() => {
              writeStoredText(READ_KEY, '1');
              setIsRead(true);
            }}
          >
            {t('store.detail.liveRules.dismiss')}
          </Button>
        </div>
      </div>
    </section>
  );
}
