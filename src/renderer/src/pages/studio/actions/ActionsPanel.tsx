import type { ComponentType } from 'react';
import { hasCustomAnimations } from '../../../../../shared/actions/builtInActions.ts';
import { isDynamicActionsGame } from '../../../../../shared/actions/playgroundActions.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Card } from '../../../ui/Card.tsx';
import { EmptyState } from '../../../ui/EmptyState.tsx';
import { ACTIONS_ACCENT } from './accent.ts';
import { CoinLedgerTestPad } from './CoinLedgerTestPad.tsx';
import { CustomActionsEditor } from './CustomActionsEditor.tsx';
import { GiftBindingsPanel } from './GiftBindingsPanel.tsx';
import { PlaygroundActionsPanel } from './PlaygroundActionsPanel.tsx';

function panelOf(gameId: string): ComponentType<{ gameId: string }> {
  if (gameId === 'coin-ledger') return CoinLedgerTestPad;
  if (isDynamicActionsGame(gameId)) return PlaygroundActionsPanel;
  return hasCustomAnimations(gameId) ? CustomActionsEditor : FixedActionsPanel;
}

/** What viewers can set off in a game, and by what. */
export function ActionsPanel({ gameId }: { gameId: string | null }) {
  const t = useTranslator();
  if (!gameId || gameId === 'custom') {
    return (
      <EmptyState
        icon="bolt"
        accent={ACTIONS_ACCENT}
        title={t('actions.panel.empty.title')}
        subtitle={t('actions.panel.empty.subtitle')}
      />
    );
  }
  const Panel = panelOf(gameId);
  return (
    <div className="flex flex-col gap-4 p-6">
      {/* What was searched for and switched off belongs to one game. */}
      <Panel key={gameId} gameId={gameId} />
    </div>
  );
}

function FixedActionsPanel({ gameId }: { gameId: string }) {
  const t = useTranslator();
  return (
    <>
      <Card className="p-4 text-xs leading-relaxed text-gray-300 shadow-none!">{t('actions.panel.noCustom')}</Card>
      <GiftBindingsPanel gameId={gameId} />
    </>
  );
}
