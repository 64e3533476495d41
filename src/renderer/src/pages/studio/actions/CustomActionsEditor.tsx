import { useState } from 'react';
import {
  actionDescription,
  actionLabel,
  animationLabel,
  isTeamGame,
  teamOfActionId,
} from '../../../../../shared/actions/actionTexts.ts';
import { resolveBinding } from '../../../../../shared/actions/actionTrigger.ts';
import { actionAnims, builtInActions } from '../../../../../shared/actions/builtInActions.ts';
import { effectGroupOf } from '../../../../../shared/actions/effects.ts';
import { BINDING_OFF } from '../../../../../shared/bindingValues.ts';
import { changeGameActions, useGameActions, useGameBindings } from '../../../data/gifts/gameActions.ts';
import { useGiftCatalog } from '../../../data/gifts/giftCatalog.ts';
import { recordOwnRemoval } from '../../../data/ownRemovals.ts';
import { TextWithElements } from '../../../i18n/TextWithElements.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { Card } from '../../../ui/Card.tsx';
import { ActionList, type ListedAction } from './ActionList.tsx';
import { BuiltInActionCard } from './BuiltInActionCard.tsx';
import { CustomActionCard } from './CustomActionCard.tsx';
import { LoadingNote } from './LoadingNote.tsx';
import { NewActionDialog } from './NewActionDialog.tsx';
import { useSetActionEnabled } from './useSetActionEnabled.ts';

/**
 * Lists the actions of a game together with those that the streamer has created. The streamer can create
 * more.
 */
export function CustomActionsEditor({ gameId }: { gameId: string }) {
  const t = useTranslator();
  const { data: bindings, isLoading: areBindingsLoading } = useGameBindings(gameId);
  const { data: gameActions, isLoading: areActionsLoading } = useGameActions(gameId);
  const { byId: giftsById } = useGiftCatalog();
  const setActionEnabled = useSetActionEnabled(gameId, bindings);
  const [isCreating, setCreating] = useState(false);
  if (areBindingsLoading || areActionsLoading) return <LoadingNote />;

  const hasTeams = isTeamGame(gameId);
  const giftName = (giftId: number | null) => giftsById.get(giftId ?? 0)?.name ?? '';
  const customActions = gameActions.customs.map((action): ListedAction => ({
    id: action.id,
    searchText: [action.label, animationLabel(t, gameId, { id: action.anim }), giftName(action.giftId)].join(
      ' ',
    ),
    group: effectGroupOf(action.effect),
    isCustom: true,
    side: action.side,
    card: (
      <CustomActionCard
        gameId={gameId}
        action={action}
        onRemove={() => {
          recordOwnRemoval(action.id);
          changeGameActions(gameId, ({ customs, overrides }) => ({
            customs: customs.filter(({ id }) => id !== action.id),
            overrides,
          }));
        }}
      />
    ),
  }));
  const builtInList = (builtInActions.get(gameId) ?? []).map((action): ListedAction => {
    const { id, defaultGiftId } = action;
    const storedBinding = bindings[id];
    const { giftId } = resolveBinding(storedBinding, defaultGiftId);
    return {
      id,
      searchText: [
        actionLabel(t, gameId, action),
        actionDescription(t, gameId, action),
        giftName(giftId),
      ].join(' '),
      group: effectGroupOf(actionAnims.get(gameId)?.get(id)?.effect),
      isOff: storedBinding === BINDING_OFF,
      side: hasTeams ? teamOfActionId(id) : null,
      card: (
        <BuiltInActionCard
          gameId={gameId}
          action={action}
          storedBinding={storedBinding}
          amountOverride={gameActions.overrides[id]}
          onSwitch={(isOn) => setActionEnabled(id, isOn)}
        />
      ),
    };
  });

  return (
    <>
      <Card className="flex flex-wrap items-center gap-4 p-4 shadow-none!">
        <p className="min-w-60 flex-1 text-xs leading-relaxed text-gray-300">
          <TextWithElements
            text={t('actions.panel.intro')}
            elements={{ test: <strong className="text-white">{t('actions.panel.test.label')}</strong> }}
          />
        </p>
        <Button variant="primary" icon="plus" onClick={() => setCreating(true)}>
          {t('actions.panel.newAction')}
        </Button>
      </Card>
      <ActionList
        actions={[...customActions, ...builtInList]}
        resetKey={String(isCreating)}
        hasTeams={hasTeams}
      />
      {isCreating && <NewActionDialog gameId={gameId} onClose={() => setCreating(false)} />}
    </>
  );
}
