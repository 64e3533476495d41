import type { ChoiceSetting, Setting, SwitchSetting } from '../../../../../shared/widgets/widget.ts';
import type { Translator } from '../../../i18n/index.ts';

const toCamelCase = (widgetKind: string) =>
  widgetKind.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase());
const capitalize = (value: string) => value.charAt(0).toUpperCase() + value.slice(1);

const getTextOrFallback = (
  t: Translator,
  textPath: string,
  fallback: string,
  values?: Readonly<Record<string, number>>,
) => {
  const key = `studio.widgets.${textPath}`;
  return t.has(key) ? t(key, values) : fallback;
};

/**
 * Returns the label of a setting, such as "Font size". If there is no text for it, returns the setting's
 * name.
 */
export const getSettingLabel = (t: Translator, widgetKind: string, param: string, setting: Setting): string =>
  getTextOrFallback(t, setting.label ?? `${toCamelCase(widgetKind)}.${param}`, param, setting.labelVars);

export function getOptionLabel(
  t: Translator,
  widgetKind: string,
  setting: ChoiceSetting | SwitchSetting,
  option: string,
): string {
  const textPath = setting.labels?.[option];
  if (textPath) return getTextOrFallback(t, textPath, option);
  if (setting.type === 'choice' && setting.symbols?.[option]) return setting.symbols[option];
  if (option === 'on' || option === 'off') return t(`studio.common.${option}`);
  return getTextOrFallback(t, `${toCamelCase(widgetKind)}.opt${capitalize(option)}`, option);
}
