import {
  type ActionTrigger,
  triggerTypeOf,
  triggerTypes,
} from '../../../../../shared/actions/actionTrigger.ts';
import { GiftField } from '../../../gifts/GiftField.tsx';
import { useGiftPicker } from '../../../gifts/useGiftPicker.tsx';
import { useTranslator } from '../../../i18n/index.ts';
import { NumberStepper } from '../../../ui/NumberStepper.tsx';
import { Select } from '../../../ui/Select.tsx';

interface TriggerPickerProps {
  trigger: ActionTrigger;
  onChange: (trigger: ActionTrigger) => void;
}

interface TriggerFieldProps extends TriggerPickerProps {
  /** The gift's name if the gift catalogue doesn't contain the gift. */
  fallbackGiftName?: string;
}

/** Sets what fires an action: a gift, likes or followers. */
export const TriggerField = ({ trigger, onChange, fallbackGiftName }: TriggerFieldProps) => (
  <>
    <TriggerPicker trigger={trigger} onChange={onChange} />
    {trigger.type === 'gift' && (
      <GiftField
        giftId={trigger.giftId}
        fallbackName={fallbackGiftName}
        onChange={(giftId) => onChange({ ...trigger, giftId })}
      />
    )}
  </>
);

/**
 * The number of likes that is set when the streamer selects likes as the trigger. It applies at once. A lower
 * number would fire the action while the streamer is still entering the right one.
 */
const INITIAL_LIKE_COUNT = 100;

/**
 * Selects the type of trigger and, for likes and followers, how many are needed. The gift is selected
 * elsewhere.
 */
export function TriggerPicker({ trigger, onChange }: TriggerPickerProps) {
  const t = useTranslator();
  // Change the trigger to "gift" only when the streamer has selected a gift. Until then, likes or followers
  // still fire the action.
  const [giftPicker, openGiftPicker] = useGiftPicker(null, ({ id }) =>
    onChange({ ...trigger, type: 'gift', giftId: id }),
  );
  const { unit, hint } = triggerTypeOf(trigger.type);
  return (
    <>
      <Select
        size="sm"
        label={t('actions.panel.modal.trigger')}
        value={trigger.type}
        options={triggerTypes.map(({ type, label }) => ({ value: type, label }))}
        onChange={(type) => {
          if (type === 'gift' && !trigger.giftId) return openGiftPicker();
          const needsThreshold = !unit && (type === 'likes' || type === 'likesUser');
          onChange({ ...trigger, type, ...(needsThreshold && { threshold: INITIAL_LIKE_COUNT }) });
        }}
        className="w-28"
      />
      {unit && (
        <span className="inline-flex items-center gap-1.5 text-[11px] text-gray-400">
          {t('gifts.trigger.every')}
          <NumberStepper
            commitsOnBlur
            label={hint}
            value={trigger.threshold}
            onChange={(threshold) => onChange({ ...trigger, threshold })}
          />
          {unit}
        </span>
      )}
      {giftPicker}
    </>
  );
}
