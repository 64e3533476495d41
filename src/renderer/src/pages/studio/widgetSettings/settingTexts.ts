import type { ChoiceSetting, Setting, SwitchSetting } from '../../../../../shared/widgets/widget.ts';
import type { Translator } from '../../../i18n/index.ts';

const toCamelCase = (kind: string) => kind.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase());
const capitalize = (value: string) => value.charAt(0).toUpperCase() + value.slice(1);

const getTextOrFallback = (
  t: Translator,
  path: string,
  fallback: string,
  values?: Readonly<Record<string, number>>,
  /**
   * Returns the label of a setting, such as "Font size". If there is no text for it, returns the setting's
   * name.
   */
) => {
  const key = `studio.widgets.${path}`;
  return t.has(key) ? t(key, values) : fallback;
};

export const getSettingLabel = (t: Translator, kind: string, param: string, setting: Setting): string =>
  getTextOrFallback(t, setting.label ?? `${toCamelCase(kind)}.${param}`, param, setting.labelVars);

export function getOptionLabel(
  t: Translator,
  kind: string,
  setting: ChoiceSetting | SwitchSetting,
  option: string,
): string {
  const path = setting.labels?.[option];
  if (path) return getTextOrFallback(t, path, option);
  if (setting.type === 'choice' && setting.signs?.[option]) return setting.signs[option];
  if (option === 'on' || option === 'off') return t(`studio.common.${option}`);
  return getTextOrFallback(t, `${toCamelCase(kind)}.opt${capitalize(option)}`, option);
}
