import type { ChoiceSetting, Setting, SwitchSetting } from '../../../../../shared/widgets/widget.ts';
import { readSwitch } from '../../../../../shared/widgets/readSwitch.ts';
import { type Translator, useTranslator } from '../../../i18n/index.ts';
import { IconButton } from '../../../ui/IconButton.tsx';
import { SegmentedControl } from '../../../ui/SegmentedControl.tsx';
import { Select } from '../../../ui/Select.tsx';
import { ActionSelect } from './ActionSelect.tsx';
import { changeSetting } from './changeSetting.ts';
import { ColorField } from './ColorField.tsx';
import { CommitOnBlurField } from './CommitOnBlurField.tsx';
import { GameField } from './GameField.tsx';
import { GiftPickerButton } from './GiftPickerButton.tsx';
import { GiftLabel } from './GiftLabel.tsx';
import { LabeledControl } from './LabeledControl.tsx';
import { NumberField } from './NumberField.tsx';
import { type EditedWidget, useEditedWidget } from './editedWidget.ts';
import { getOptionLabel, getSettingLabel } from './settingTexts.ts';

interface SettingFieldProps {
  param: string;
  setting: Setting;
}

/** Shows a setting of the widget, with the control that fits its type. */
export function SettingField({ param, setting }: SettingFieldProps) {
  const t = useTranslator();
  const editedWidget = useEditedWidget();
  const label = getSettingLabel(t, editedWidget.widget.kind, param, setting);
  if (setting.type === 'game') {
    return (
      <div className="basis-full">
        <GameField
          param={param}
          label={label}
          noneLabel={t('studio.wheel.noGame')}
          getHint={(game) => (game ? t('studio.fire.gameHint', { game }) : t('studio.fire.noGameHint'))}
        />
      </div>
    );
  }
  return (
    <LabeledControl label={label} className={isWide(setting) ? 'basis-full' : 'min-w-36 flex-1 basis-[40%]'}>
      <SettingControl t={t} editedWidget={editedWidget} param={param} setting={setting} label={label} />
    </LabeledControl>
  );
}

/** Whether the setting's control takes a whole line. Otherwise, two controls share a line. */
const isWide = (setting: Setting): boolean => {
  if (setting.type === 'switch') return setting.labels !== undefined;
  return ['choice', 'text', 'action'].includes(setting.type) && !setting.short;
};

interface SettingControlProps extends SettingFieldProps {
  t: Translator;
  editedWidget: EditedWidget;
  label: string;
}

function SettingControl({ t, editedWidget, param, setting, label }: SettingControlProps) {
  const { params, changeParams, translateOverlayText } = editedWidget;
  switch (setting.type) {
    case 'switch':
    case 'choice':
      return (
        <OptionsControl t={t} editedWidget={editedWidget} param={param} setting={setting} label={label} />
      );
    case 'number':
      return (
        <NumberField
          min={setting.min}
          max={setting.max}
          hasFractions={setting.decimals}
          value={params.getText(param, String(setting.def))}
          placeholder={String(setting.def)}
          onCommit={(typed) => changeParams({ [param]: typed })}
          aria-label={label}
        />
      );
    case 'text': {
      const { okey, clearable, def } = setting;
      const defaultText = okey ? translateOverlayText(okey) : def;
      return (
        <CommitOnBlurField
          value={translateOverlayText.getTextToShow(okey, params.getText(param, defaultText), defaultText)}
          // If the text is empty, the widget shows its default text. Show that text as the placeholder.
          placeholder={clearable ? '' : defaultText}
          onCommit={(typed) => changeParams({ [param]: translateOverlayText.getTextToStore(okey, typed) })}
          aria-label={label}
        />
      );
    }
    case 'color': {
      const color = params.getText(param, setting.def);
      return (
        <ColorField
          value={color}
          onChange={(value) => changeParams({ [param]: value })}
          label={label}
          showsValue
        />
      );
    }
    case 'gift': {
      const giftId = params.getInteger(param, setting.def);
      return (
        <div className="flex gap-1">
          <GiftPickerButton
            title={label}
            selectedGiftId={giftId}
            onPick={({ id }) => changeParams({ [param]: String(id) })}
            // The gift's picture is taller than a line of text. The negative margin keeps this button as low
            // as the text field beside it.
            className="flex-1 *:-my-0.5"
          >
            <GiftLabel giftId={giftId} noneLabel={t('studio.widgets.common.noGift')} />
          </GiftPickerButton>
          {giftId > 0 && (
            <IconButton
              icon="x"
              type="button"
              label={t('studio.widgets.common.noGift')}
              onClick={() => changeParams({ [param]: '0' })}
            />
          )}
        </div>
      );
    }
    case 'action': {
      const hasGame = params.getText('wg') !== '';
      return (
        <ActionSelect
          value={hasGame ? params.getText(param) : ''}
          onChange={(action) => changeParams({ [param]: action?.id ?? '' })}
          label={label}
          noneLabel={t(hasGame ? 'studio.wheel.noAction' : 'studio.fire.pickGameFirst')}
          disabled={!hasGame}
        />
      );
    }
    case 'game':
      return null;
  }
}

/** If there are more options than this, they are shown in a select instead of side by side. */
const MAX_SEGMENTS = 5;

interface OptionsControlProps extends SettingControlProps {
  setting: ChoiceSetting | SwitchSetting;
}

function OptionsControl({ t, editedWidget, param, setting, label }: OptionsControlProps) {
  const storedValue = editedWidget.params.get(param);
  const [values, value] =
    setting.type === 'switch'
      ? [['on', 'off'], readSwitch(setting, storedValue) ? 'on' : 'off']
      : [setting.options, storedValue?.toLowerCase() ?? setting.def];
  const options = values.map((option) => ({
    value: option,
    label: getOptionLabel(t, editedWidget.widget.kind, setting, option),
  }));
  const handleChange = (chosen: string) => chosen !== value && changeSetting(editedWidget, param, chosen);
  return values.length > MAX_SEGMENTS ? (
    <Select value={value} onChange={handleChange} options={options} label={label} />
  ) : (
    <SegmentedControl
      value={value}
      onChange={handleChange}
      options={options}
      title={label}
      className="self-start"
    />
  );
}
