import { resolveBinding, toBindingValue } from '../../../../../shared/actions/actionTrigger.ts';
import {
  dynamicDefaultBinding,
  dynamicDefaultGiftId,
} from '../../../../../shared/actions/playgroundActions.ts';
import { BINDING_OFF } from '../../../../../shared/bindingValues.ts';
import type { DynamicAction } from '../../../../../shared/records/actions.ts';
import type { BindingValue } from '../../../../../shared/records/bindings.ts';
import { useDynamicActions } from '../../../data/gifts/dynamicActions.ts';
import { setActionTrigger, changeGameBindings, useGameBindings } from '../../../data/gifts/gameActions.ts';
import { useGiftCatalog } from '../../../data/gifts/giftCatalog.ts';
import { TextWithElements } from '../../../i18n/TextWithElements.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { Card } from '../../../ui/Card.tsx';
import { EmptyState } from '../../../ui/EmptyState.tsx';
import { IconTile } from '../../../ui/IconTile.tsx';
import { SectionLabel } from '../../../ui/SectionLabel.tsx';
import { ActionCard } from './ActionCard.tsx';
import { ActionList } from './ActionList.tsx';
import { ACTIONS_ACCENT } from './accent.ts';
import { Badge } from './Badge.tsx';
import {
  describeDynamicAction,
  dynamicActionIcon,
  dynamicActionLabel,
  dynamicTriggerText,
} from '../../../data/gifts/dynamicActionTexts.ts';
import { LoadingNote } from './LoadingNote.tsx';
import { RestoreDefaultsButton } from './RestoreDefaultsButton.tsx';
import { TestActionButton } from './TestActionButton.tsx';
import { TriggerField } from './TriggerField.tsx';
import { useSetActionEnabled } from './useSetActionEnabled.ts';

/**
 * The panel for a Playground game. What its actions do is defined in the game's file. Only what fires each
 * action can be changed.
 */
export function PlaygroundActionsPanel({ gameId }: { gameId: string }) {
  const t = useTranslator();
  const { list: playgroundActionList, isReady } = useDynamicActions(gameId);
  const { data: bindings, isLoading } = useGameBindings(gameId);
  const { byId: giftsById } = useGiftCatalog();
  const setActionEnabled = useSetActionEnabled(gameId, bindings);
  if (!isReady || isLoading) return <LoadingNote />;
  if (!playgroundActionList?.actions.length) {
    const title = playgroundActionList
      ? 'actions.playground.noRules.title'
      : 'actions.playground.empty.title';
    return (
      <EmptyState
        icon="bolt"
        accent={ACTIONS_ACCENT}
        title={t(title, { title: playgroundActionList?.title ?? '' })}
        subtitle={t(
          playgroundActionList ? 'actions.playground.noRules.subtitle' : 'actions.playground.empty.subtitle',
        )}
      />
    );
  }

  const { actions, title } = playgroundActionList;
  const resetAll = () =>
    changeGameBindings(gameId, (storedBindings) => {
      const actionIds = new Set(actions.map(({ id }) => id));
      return Object.fromEntries(Object.entries(storedBindings).filter(([id]) => !actionIds.has(id)));
    });

  return (
    <>
      <Card className="flex flex-wrap items-start gap-4 p-4 shadow-none!">
        <div className="min-w-60 flex-1">
          <SectionLabel>{t('actions.playground.fileLabel')}</SectionLabel>
          <h3 title={title} className="line-clamp-1 text-sm font-bold break-all text-white">
            {title}
          </h3>
          <p className="mt-1 text-xs leading-relaxed text-gray-300">
            <TextWithElements
              text={t('actions.playground.intro')}
              elements={{ test: <strong className="text-white">{t('actions.panel.test.label')}</strong> }}
            />{' '}
            {t('actions.playground.amountsNote')}
          </p>
        </div>
        <Button
          variant="ghost"
          size="sm"
          icon="refresh"
          disabled={!actions.some(({ id }) => id in bindings)}
          onClick={resetAll}
        >
          {t('actions.playground.resetAll')}
        </Button>
      </Card>
      <ActionList
        actions={actions.map((action) => ({
          id: action.id,
          searchText: [
            dynamicActionLabel(t, action),
            describeDynamicAction(t, action),
            giftsById.get(resolveTrigger(action, bindings[action.id]).giftId ?? 0)?.name,
            action.trigger.giftName,
          ].join(' '),
          group: action.kind,
          isOff: bindings[action.id] === BINDING_OFF,
          card: (
            <DynamicActionCard
              gameId={gameId}
              action={action}
              storedBinding={bindings[action.id]}
              onSwitch={(isOn) => setActionEnabled(action.id, isOn)}
            />
          ),
        }))}
      />
    </>
  );
}

const resolveTrigger = (action: DynamicAction, storedBinding: BindingValue | undefined) =>
  resolveBinding(storedBinding, dynamicDefaultGiftId(action), dynamicDefaultBinding(action));

interface DynamicActionCardProps {
  gameId: string;
  action: DynamicAction;
  storedBinding?: BindingValue;
  onSwitch: (isOn: boolean) => void;
}

function DynamicActionCard({ gameId, action, storedBinding, onSwitch }: DynamicActionCardProps) {
  const t = useTranslator();
  const { byId: giftsById } = useGiftCatalog();
  const { id, label, trigger } = action;
  const defaultTriggerText = t('actions.playground.fromFile', {
    trigger: dynamicTriggerText(t, action, giftsById.get(trigger.giftId ?? 0)?.name),
  });
  /**
   * Stores what fires the action. Nothing is stored for the default from the game's file, so that the action
   * doesn't count as edited.
   */
  const bind = (value: BindingValue | null) => {
    const isDefault = JSON.stringify(value) === JSON.stringify(dynamicDefaultBinding(action));
    setActionTrigger(gameId, id, isDefault ? null : value);
  };
  return (
    <ActionCard
      name={dynamicActionLabel(t, action)}
      description={label ? `${describeDynamicAction(t, action)} · ${defaultTriggerText}` : defaultTriggerText}
      icon={<IconTile icon={dynamicActionIcon(action)} className="size-9!" />}
      isOff={storedBinding === BINDING_OFF}
      onSwitch={onSwitch}
      badges={
        storedBinding !== undefined && (
          <Badge tone={storedBinding === BINDING_OFF ? 'plain' : 'edited'}>
            {t(storedBinding === BINDING_OFF ? 'actions.panel.badge.off' : 'actions.panel.badge.edited')}
          </Badge>
        )
      }
    >
      <TriggerField
        trigger={resolveTrigger(action, storedBinding)}
        fallbackGiftName={storedBinding === undefined ? trigger.giftName : undefined}
        onChange={(next) => bind(toBindingValue(next))}
      />
      <TestActionButton request={{ gameId, actionId: id }} />
      <RestoreDefaultsButton
        title={t('actions.playground.resetTooltip')}
        hasChanges={storedBinding !== undefined}
        onClick={() => bind(null)}
      />
    </ActionCard>
  );
}
