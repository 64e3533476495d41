import { actionLabel } from '../../../../shared/actions/actionTexts.ts';
import { widgets } from '../../../../shared/widgets/widgets.ts';
import { Icon } from '../../icons/Icon.tsx';
import { useTranslator } from '../../i18n/index.ts';
import { classes } from '../../ui/classes.ts';
import { useFireNotice } from './fireNotice.ts';
import { studioGameLabel } from './studioGames.ts';

/** Says what a widget has just set off in the game, or why it hasn't. */
export function FireNotice() {
  const t = useTranslator();
  const notice = useFireNotice();
  if (!notice) return null;
  const { ok, reason, src, gameId, actionId, runningGameId } = notice;
  const key = ok
    ? 'studio.fire.ok'
    : reason === 'other-game'
      ? 'studio.fire.otherGame'
      : 'studio.fire.noGame';
  return (
    <div
      role="status"
      className={classes(
        'pointer-events-none absolute right-4 bottom-4 z-50 flex max-w-md animate-strip-in items-center gap-3 rounded-xl border px-4 py-3 text-xs leading-relaxed text-gray-100 shadow-2xl shadow-black/60',
        ok ? 'border-live/40 bg-[#12261f]' : 'border-pending/35 bg-[#2a2413]',
      )}
    >
      <Icon
        name={ok ? 'check' : 'warning'}
        className={classes('size-4 shrink-0', ok ? 'text-live' : 'text-pending')}
      />
      {t(key, {
        widget: widgets.get(src)?.library?.name ?? (src || 'Widget'),
        action: actionLabel(t, gameId, { id: actionId }),
        game: studioGameLabel(gameId),
        running: runningGameId ? studioGameLabel(runningGameId) : '',
      })}
    </div>
  );
}
