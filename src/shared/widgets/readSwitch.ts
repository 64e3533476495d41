import type { SwitchSetting } from './widget.ts';

const ON = ['1', 'on', 'true', 'yes'];

/**
 * Reads a switch from its parameter in the widget's URL. `paramValue` is null if the URL doesn't contain the
 * parameter. If the switch has `offValues`, all other values mean "on". If not, only the `onValues` do.
 */
export const readSwitch = (
  { def: defaultValue, onValues = ON, offValues }: Pick<SwitchSetting, 'def' | 'onValues' | 'offValues'>,
  paramValue: string | null,
): boolean => {
  if (paramValue === null) return defaultValue;
  return offValues ? !offValues.includes(paramValue) : onValues.includes(paramValue);
};
