import type { ActionTrigger } from '../../../../../shared/actions/actionTrigger.ts';
import { triggerTypeOf, triggerTypes } from '../../../../../shared/actions/triggerTypes.ts';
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

/** Sets what fires an action, such as a gift or a number of likes. */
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

/** Selects the type of trigger and, if it has one, the threshold. The gift is selected elsewhere. */
export function TriggerPicker({ trigger, onChange }: TriggerPickerProps) {
  const t = useTranslator();
  // Change the trigger to "gift" only when the streamer has selected a gift. Until then, the previous trigger
  // still fires the action.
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
          const { initialThreshold = 1 } = triggerTypeOf(type);
          onChange({ ...trigger, type, threshold: unit ? trigger.threshold : initialThreshold });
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
