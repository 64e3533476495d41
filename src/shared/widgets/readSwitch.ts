import type { SwitchSetting } from './widget.ts';

const ON = ['1', 'on', 'true', 'yes'];

/** Null: the address says nothing. The empty value is one of those that aren't on. */
export const readSwitch = (
  { def, on = ON, off }: Pick<SwitchSetting, 'def' | 'on' | 'off'>,
  raw: string | null,
): boolean => {
  if (raw === null) return def;
  return off ? !off.includes(raw) : on.includes(raw);
};
