import { resolveBinding, toBindingValue } from '../../../../../shared/actions/actionTrigger.ts';
import {
  actionDescription,
  actionLabel,
  isTeamGame,
  teamOfActionId,
} from '../../../../../shared/actions/actionTexts.ts';
import {
  type BuiltInAction,
  actionAnims,
  isNewAction,
} from '../../../../../shared/actions/builtInActions.ts';
import { BINDING_OFF } from '../../../../../shared/bindingValues.ts';
import type { ActionOverride } from '../../../../../shared/records/actions.ts';
import type { BindingValue } from '../../../../../shared/records/bindings.ts';
import { setActionTrigger, changeGameActions } from '../../../data/gifts/gameActions.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { ActionCard } from './ActionCard.tsx';
import { ActionIcon } from './ActionIcon.tsx';
import {
  type EffectAmountSettings,
  createAmountOverrideUnlessDefault,
  getEffectAmountOfBuiltIn,
} from './actionOverrides.ts';
import { Badge } from './Badge.tsx';
import { EffectAmountField } from './EffectAmountField.tsx';
import { RestoreDefaultsButton } from './RestoreDefaultsButton.tsx';
import { TeamBadge } from './Teams.tsx';
import { TestActionButton } from './TestActionButton.tsx';
import { TriggerField } from './TriggerField.tsx';

interface BuiltInActionCardProps {
  gameId: string;
  action: BuiltInAction;
  storedBinding?: BindingValue;
  /** The amount or strength that the streamer has set for the action. */
  amountOverride?: ActionOverride;
  onSwitch: (isOn: boolean) => void;
}

export function BuiltInActionCard({
  gameId,
  action,
  storedBinding,
  amountOverride,
  onSwitch,
}: BuiltInActionCardProps) {
  const t = useTranslator();
  const { id, defaultGiftId, defaultTrigger } = action;
  const actionDefaults = actionAnims.get(gameId)?.get(id);
  const team = isTeamGame(gameId) ? teamOfActionId(id) : null;
  const isOff = storedBinding === BINDING_OFF;
  const isEdited = storedBinding !== undefined || amountOverride !== undefined;

  const changeAmountSettings = (change: Partial<EffectAmountSettings>) =>
    actionDefaults &&
    changeGameActions(gameId, ({ customs, overrides: { [id]: currentOverride, ...overrides } }) => {
      const newOverride = createAmountOverrideUnlessDefault(actionDefaults, currentOverride, change);
      return { customs, overrides: newOverride ? { ...overrides, [id]: newOverride } : overrides };
    });
  const restore = () => {
    if (storedBinding !== undefined) setActionTrigger(gameId, id, null);
    if (amountOverride && actionDefaults?.baseAmount !== undefined)
      changeAmountSettings({ fixedAmount: actionDefaults.baseAmount });
  };

  return (
    <ActionCard
      name={actionLabel(t, gameId, action)}
      description={actionDescription(t, gameId, action)}
      icon={<ActionIcon gameId={gameId} animationId={actionDefaults?.anim} />}
      isOff={isOff}
      onSwitch={onSwitch}
      badges={
        <>
          {team !== null && <TeamBadge side={team} />}
          {isNewAction(gameId, id) && <Badge tone="news">{t('actions.panel.badge.new')}</Badge>}
          {isOff && <Badge>{t('actions.panel.badge.off')}</Badge>}
          {isEdited && !isOff && <Badge tone="edited">{t('actions.panel.badge.edited')}</Badge>}
        </>
      }
    >
      <TriggerField
        trigger={resolveBinding(storedBinding, defaultGiftId, defaultTrigger)}
        onChange={(next) => setActionTrigger(gameId, id, toBindingValue(next))}
      />
      <TestActionButton request={{ gameId, actionId: id }} />
      <span className="ml-auto inline-flex flex-wrap items-center justify-end gap-2">
        {actionDefaults && (
          <EffectAmountField
            gameId={gameId}
            effect={actionDefaults.effect}
            defaultSign="−"
            amountSettings={getEffectAmountOfBuiltIn(actionDefaults, amountOverride)}
            onChange={changeAmountSettings}
            canGameChooseAmount={actionDefaults.dynamicOptional === true}
            hasAmount={actionDefaults.baseAmount !== undefined}
          />
        )}
        <RestoreDefaultsButton
          title={t('actions.panel.resetTooltip')}
          hasChanges={isEdited}
          onClick={restore}
        />
      </span>
    </ActionCard>
  );
}
