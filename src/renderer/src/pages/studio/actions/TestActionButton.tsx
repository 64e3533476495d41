import type { ActionTestRequest } from '../../../../../shared/records/actions.ts';
import { fireActionInRunningGame } from '../../../data/gifts/gameActions.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { Button } from '../../../ui/Button.tsx';
import { useFlash } from './useFlash.ts';

interface TestActionButtonProps {
  request: ActionTestRequest;
  /** Why the action can't be tested. The button is disabled then and shows this text as its tooltip. */
  disabledReason?: string;
}

/** Fires one action in the running game. */
export function TestActionButton({ request, disabledReason }: TestActionButtonProps) {
  const t = useTranslator();
  const [isFlashing, flash] = useFlash<true>();
  return (
    <Button
      size="sm"
      icon="play"
      title={disabledReason ?? t('actions.panel.test.tooltip')}
      disabled={disabledReason !== undefined}
      onClick={() => {
        fireActionInRunningGame(request);
        flash(true);
      }}
      className={isFlashing && 'border-emerald-400/50! bg-emerald-400/20! text-emerald-200!'}
    >
      {t('actions.panel.test.label')}
    </Button>
  );
}
