type Unit = 'hour' | 'minute' | 'second';

/** Returns for example "+4.5s", "+20s", "+2m 5s" or "+1h 30m", with the units of the given language. */
export const formatAddedTime = (seconds: number, language = 'en'): string => {
  const formatUnit = (value: number, unit: Unit, digits = 0): string =>
    new Intl.NumberFormat(language, {
      style: 'unit',
      unit,
      unitDisplay: 'narrow',
      minimumFractionDigits: digits,
      maximumFractionDigits: digits,
    }).format(value);
  const wholeSeconds = Math.round(seconds);
  if (seconds < 10 && Math.abs(seconds - wholeSeconds) > 0.05) return `+${formatUnit(seconds, 'second', 1)}`;
  if (wholeSeconds < 60) return `+${formatUnit(wholeSeconds, 'second')}`;
  const [large, small, unit]: [string, number, Unit] =
    wholeSeconds < 3600
      ? [formatUnit(Math.floor(wholeSeconds / 60), 'minute'), wholeSeconds % 60, 'second']
      : [
          formatUnit(Math.floor(wholeSeconds / 3600), 'hour'),
          Math.floor((wholeSeconds % 3600) / 60),
          'minute',
        ];
  return `+${large}${small ? ` ${formatUnit(small, unit)}` : ''}`;
};

/**
 * Returns the digits of the clock in groups, for example ["59", "59"] or ["01", "00", "00"]. With "auto", the
 * clock only shows hours if at least one remains.
 */
export const getDigitGroups = (seconds: number, hours: 'auto' | 'on' | 'off'): string[] => {
  const padToTwo = (value: number): string => String(value).padStart(2, '0');
  const secondDigits = padToTwo(seconds % 60);
  if (hours === 'on' || (hours === 'auto' && seconds >= 3600)) {
    return [padToTwo(Math.floor(seconds / 3600)), padToTwo(Math.floor((seconds % 3600) / 60)), secondDigits];
  }
  return [padToTwo(Math.floor(seconds / 60)), secondDigits];
};
