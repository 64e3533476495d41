type Unit = 'hour' | 'minute' | 'second';

/** "+4.5s", "+20s", "+2m 5s", "+1h 30m", each unit as the language of this tag writes it */
export const addedTime = (seconds: number, language = 'en'): string => {
  const write = (value: number, unit: Unit, digits = 0): string =>
    new Intl.NumberFormat(language, {
      style: 'unit',
      unit,
      unitDisplay: 'narrow',
      minimumFractionDigits: digits,
      maximumFractionDigits: digits,
    }).format(value);
  const whole = Math.round(seconds);
  if (seconds < 10 && Math.abs(seconds - whole) > 0.05) return `+${write(seconds, 'second', 1)}`;
  if (whole < 60) return `+${write(whole, 'second')}`;
  const [large, small, unit]: [string, number, Unit] =
    whole < 3600
      ? [write(Math.floor(whole / 60), 'minute'), whole % 60, 'second']
      : [write(Math.floor(whole / 3600), 'hour'), Math.floor((whole % 3600) / 60), 'minute'];
  return `+${large}${small ? ` ${write(small, unit)}` : ''}`;
};

/** The digits of the board, in groups: an hour's cards come and go with "auto". */
export const digitGroups = (seconds: number, hours: 'auto' | 'on' | 'off'): string[] => {
  const two = (value: number): string => String(value).padStart(2, '0');
  const rest = two(seconds % 60);
  if (hours === 'on' || (hours === 'auto' && seconds >= 3600)) {
    return [two(Math.floor(seconds / 3600)), two(Math.floor((seconds % 3600) / 60)), rest];
  }
  return [two(Math.floor(seconds / 60)), rest];
};
