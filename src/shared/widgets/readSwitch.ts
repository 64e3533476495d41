import type { SwitchSetting } from './widget.ts';

const ON = ['1', 'on', 'true', 'yes'];

/**
 * Reads a switch from its parameter in the widget's URL. `raw` is null if the URL doesn't contain the
 * parameter. An empty value isn't one of those that mean "on".
 */
export const readSwitch = (
  { def, on = ON, off }: Pick<SwitchSetting, 'def' | 'on' | 'off'>,
  raw: string | null,
): boolean => {
  if (raw === null) return def;
  return off ? !off.includes(raw) : on.includes(raw);
};
