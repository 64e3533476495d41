/** "+4.5s", "+20s", "+2m 5s", "+1h 30m" */
export const addedTime = (seconds: number): string => {
  const whole = Math.round(seconds);
  if (seconds < 10 && Math.abs(seconds - whole) > 0.05) return `+${seconds.toFixed(1)}s`;
  if (whole < 60) return `+${whole}s`;
  const [large, small] =
    whole < 3600
      ? [`${Math.floor(whole / 60)}m`, [whole % 60, 's']]
      : [`${Math.floor(whole / 3600)}h`, [Math.floor((whole % 3600) / 60), 'm']];
  return `+${large}${small[0] ? ` ${small.join('')}` : ''}`;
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
