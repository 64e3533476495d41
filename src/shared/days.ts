/*
 * Days of the calendar, written YYYY-MM-DD. They are counted as days, not as 24 hours each: when the clocks change, one
 * is longer or shorter.
 */

const DAY_MS = 86_400_000;
const timeOf = (day: string) => Date.parse(`${day}T00:00:00Z`);

export const isDay = (raw: unknown): raw is string =>
  typeof raw === 'string' && /^\d{4}-\d\d-\d\d$/.test(raw) && !Number.isNaN(timeOf(raw));

export const addDays = (day: string, count: number): string =>
  new Date(timeOf(day) + count * DAY_MS).toISOString().slice(0, 10);

/** Monday is 0. */
export const weekdayIndex = (day: string): number => (new Date(timeOf(day)).getUTCDay() + 6) % 7;

export const mondayOf = (day: string): string => addDays(day, -weekdayIndex(day));

const twoDigits = (value: number) => String(value).padStart(2, '0');

/** The day that it was on this computer. */
export function localDay(at: number): string {
  const date = new Date(at);
  return `${date.getFullYear()}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

/** When the day begins on this computer, in ms. */
export const startOfDay = (day: string): number => new Date(`${day}T00:00:00`).getTime();
