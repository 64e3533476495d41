import { overlayAssetUrl } from '../../../../../shared/scenes/widgetUrl.ts';
import type { WidgetAction } from '../../../../../shared/widgets/boardCards.ts';
import { GiftPicture } from '../../../gifts/GiftPicture.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { LabeledControl } from './LabeledControl.tsx';
import { useEditedWidget } from './editedWidget.ts';
import { getTeamLabel } from './getTeamLabel.ts';

interface AddActionButtonsProps {
  onAdd: (action: WidgetAction) => void;
  /** Returns why this action can't be added. Null if it can. */
  getDisabledReason: (action: WidgetAction) => string | null;
  /** Returns the tooltip for an action that can be added. */
  getTooltip: (action: WidgetAction) => string;
  /** Whether to show the game's own picture of the action, beside the picture of the gift. */
  showsSticker?: boolean;
}

/** Shows a button for each action of the game. A click adds the action to the widget's list. */
export function AddActionButtons({
  onAdd,
  getDisabledReason,
  getTooltip,
  showsSticker,
}: AddActionButtonsProps) {
  const t = useTranslator();
  const { actions } = useEditedWidget();
  if (actions.length === 0) return null;
  return (
    <LabeledControl label={t('studio.quickAdd.label')}>
      <div className="flex flex-wrap gap-1.5">
        {actions.map((action) => {
          const { id, label, sticker, imageUrl, side } = action;
          const disabledReason = getDisabledReason(action);
          return (
            <button
              key={id}
              type="button"
              disabled={disabledReason !== null}
              title={disabledReason ?? getTooltip(action)}
              onClick={() => onAdd(action)}
              className="press-97 focus-ring inline-flex min-h-7 max-w-full items-center gap-1.5 rounded-lg border border-white/10 bg-white/5 px-2 py-1 text-left text-[11px] font-semibold text-gray-200 enabled:hover:border-white/25 enabled:hover:text-white disabled:cursor-not-allowed disabled:opacity-40"
            >
              {showsSticker && sticker && (
                <img src={overlayAssetUrl(sticker)} alt="" className="size-5 shrink-0 object-contain" />
              )}
              {imageUrl && <GiftPicture gift={{ imageUrl }} className="size-4" />}
              <span className="min-w-0 wrap-anywhere">{label}</span>
              {side !== undefined && (
                <span className="font-normal text-gray-400">{getTeamLabel(t, side)}</span>
              )}
            </button>
          );
        })}
      </div>
    </LabeledControl>
  );
}
