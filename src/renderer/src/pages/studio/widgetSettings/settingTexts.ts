import type { ChoiceSetting, Setting, SwitchSetting } from '../../../../../shared/widgets/widget.ts';
import type { Translator } from '../../../i18n/index.ts';

const toCamelCase = (kind: string) => kind.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase());
const capitalize = (value: string) => value.charAt(0).toUpperCase() + value.slice(1);

const getText = (t: Translator, path: string, fallback: string, values?: Readonly<Record<string, number>>) => {
  const key = `studio.widgets.${path}`;
  return t.has(key) ? t(key, values) : fallback;
};

export const getSettingLabel = (t: Translator, kind: string, param: string, setting: Setting): string =>
  getText(t, setting.label ?? `${toCamelCase(kind)}.${param}`, param, setting.labelVars);

export function getOptionLabel(
  t: Translator,
  kind: string,
  setting: ChoiceSetting | SwitchSetting,
  option: string,
): string {
  const path = setting.labels?.[option];
  if (path) return getText(t, path, option);
  if (setting.type === 'choice' && setting.signs?.[option]) return setting.signs[option];
  if (option === 'on' || option === 'off') return t(`studio.common.${option}`);
  return getText(t, `${toCamelCase(kind)}.opt${capitalize(option)}`, option);
}
