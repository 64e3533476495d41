import { actionLabel } from '../../../../shared/actions/actionTexts.ts';
import { widgets } from '../../../../shared/widgets/widgets.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { classes } from '../../ui/classes.ts';
import { CornerCard } from '../../ui/CornerCard.tsx';
import { useWidgetActionResult } from './fireNotice.ts';
import { studioGameLabel } from './studioGames.ts';

/** A toast that says which game action a widget has just fired, or why the action didn't run. */
export function FireNotice() {
  const t = useTranslator();
  const actionResult = useWidgetActionResult();
  if (!actionResult) return null;
  const {
    ok: hasFiredAction,
    reason: failureReason,
    src: widgetKind,
    gameId,
    actionId,
    runningGameId,
  } = actionResult;
  const messageKey = hasFiredAction
    ? 'studio.fire.ok'
    : failureReason === 'other-game'
      ? 'studio.fire.otherGame'
      : 'studio.fire.noGame';
  return (
    // Let clicks pass through this toast. It appears by itself, and may cover a control that the streamer is
    // about to click.
    <CornerCard
      tone={hasFiredAction ? 'success' : 'warning'}
      className="pointer-events-none!"
      picture={
        <Icon
          name={hasFiredAction ? 'check' : 'warning'}
          className={classes('size-4 shrink-0', hasFiredAction ? 'text-live' : 'text-pending')}
        />
      }
    >
      {t(messageKey, {
        widget: widgets.get(widgetKind)?.library?.name ?? (widgetKind || 'Widget'),
        action: actionLabel(t, gameId, { id: actionId }),
        game: studioGameLabel(gameId),
        running: runningGameId ? studioGameLabel(runningGameId) : '',
      })}
    </CornerCard>
  );
}
