import { useLayoutEffect, useRef } from 'react';
import { useTranslator } from '../../../i18n/index.ts';
import { EmptyState } from '../../../ui/EmptyState.tsx';
import { letPressThrough } from '../../../ui/letPressThrough.ts';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import { studioGameLabel } from '../studioGames.ts';
import { useRunningGame } from '../studioPlace.ts';
import { ACTIONS_ACCENT } from './accent.ts';
import { ActionsPanel } from './ActionsPanel.tsx';

/** It follows the running game. */
export function ActionsPage() {
  const t = useTranslator();
  const gameId = useRunningGame();
  const page = useRef<HTMLDivElement>(null);
  /** Whose actions the streamer has seen last, also if another page of Studio has been in front since. */
  const seen = useRef(gameId);
  useLayoutEffect(() => {
    // Another game's list begins at its top.
    if (gameId !== seen.current) page.current?.scrollIntoView();
    seen.current = gameId;
  }, [gameId]);
  return gameId === null ? (
    <EmptyState
      icon="bolt"
      accent={ACTIONS_ACCENT}
      title={t('studio.nav.noGameRunning')}
      subtitle={t('studio.actions.emptySubtitle')}
    />
  ) : (
    <div ref={page} className="flex flex-col gap-4 p-6 pb-foot-6">
      <p className="flex items-baseline gap-2 text-xs text-gray-400">
        <StatusDot tone="live" pulse />
        <span>
          {t('studio.actions.editingPrefix')}{' '}
          <strong className="text-white">{studioGameLabel(gameId)}</strong>{' '}
          {t('studio.actions.editingSuffix')}
        </span>
      </p>
      {/* Another game comes by itself, under a hand that was busy with the last one's actions. */}
      <div key={gameId} ref={letPressThrough} className="contents">
        <ActionsPanel gameId={gameId} />
      </div>
    </div>
  );
}
