import type { ChoiceSetting, Setting, SwitchSetting } from '../../../../../shared/widgets/widget.ts';
import type { Translator } from '../../../i18n/index.ts';

const camelCase = (kind: string) => kind.replace(/_(\w)/g, (_, letter: string) => letter.toUpperCase());
const capital = (value: string) => value.charAt(0).toUpperCase() + value.slice(1);

const textOf = (t: Translator, path: string, fallback: string, values?: Readonly<Record<string, number>>) => {
  const key = `studio.widgets.${path}`;
  return t.has(key) ? t(key, values) : fallback;
};

export const settingLabel = (t: Translator, kind: string, param: string, setting: Setting): string =>
  textOf(t, setting.label ?? `${camelCase(kind)}.${param}`, param, setting.labelVars);

export function optionLabel(
  t: Translator,
  kind: string,
  setting: ChoiceSetting | SwitchSetting,
  option: string,
): string {
  const path = setting.labels?.[option];
  if (path) return textOf(t, path, option);
  if (setting.type === 'choice' && setting.signs?.[option]) return setting.signs[option];
  if (option === 'on' || option === 'off') return t(`studio.common.${option}`);
  return textOf(t, `${camelCase(kind)}.opt${capital(option)}`, option);
}
