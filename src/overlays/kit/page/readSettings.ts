import { readSwitch } from '../../../shared/widgets/readSwitch.ts';
import type { Setting, SettingValues, Settings, Widget } from '../../../shared/widgets/widget.ts';
import { accent } from '../look/accent.ts';
import { int, num, params, str } from './query.ts';
import { turnSoundOff } from '../show/audio.ts';
import type { TextKey } from '../texts/catalogue.ts';
import { text, title } from '../texts/translator.ts';

const readSetting = (param: string, setting: Setting): unknown => {
  switch (setting.type) {
    case 'number':
      return (setting.decimals ? num : int)(param, setting.def, setting.min, setting.max);
    case 'switch':
      return readSwitch(setting, params.get(param));
    case 'choice': {
      const raw = params.get(param)?.toLowerCase();
      return (
        [...setting.options, ...(setting.hiddenOptions ?? [])].find((option) => option === raw) ?? setting.def
      );
    }
    case 'text':
      if (!setting.okey) return str(param, setting.def);
      return (setting.clearable ? title : text)(param, setting.okey as TextKey);
    case 'color':
      return setting.accent ? accent(setting.def) : str(param, setting.def);
    case 'gift':
      return int(param, setting.def, 0);
    case 'game':
    case 'action':
      return str(param);
  }
};

/**
 * Reads a widget's settings from its URL. Missing or invalid values are replaced by the defaults, and numbers
 * are limited, as the widget's file in `src/shared/widgets` says. Also applies two settings to the page: the
 * accent color, and the switch that turns off its sound.
 */
export const readSettings = <S extends Settings>(widget: Widget<S>): SettingValues<S> => {
  const values = Object.fromEntries(
    Object.entries(widget.settings).map(([param, setting]) => [param, readSetting(param, setting)]),
  );
  if (values.sound === false) turnSoundOff();
  return values as SettingValues<S>;
};
