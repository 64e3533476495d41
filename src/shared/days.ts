/*
 * Functions for calendar days, written "YYYY-MM-DD". They never add 24 hours to a local time: when the clocks
 * change, a day has 23 or 25 hours.
 */

const DAY_MS = 86_400_000;
const toUtcTime = (day: string) => Date.parse(`${day}T00:00:00Z`);

export const isCalendarDay = (value: unknown): value is string =>
  typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value) && !Number.isNaN(toUtcTime(value));

export const addDays = (day: string, dayCount: number): string =>
  new Date(toUtcTime(day) + dayCount * DAY_MS).toISOString().slice(0, 10);

/** Monday is 0, Sunday is 6. */
export const weekdayIndex = (day: string): number => (new Date(toUtcTime(day)).getUTCDay() + 6) % 7;

/** Returns the Monday of the same week. */
export const getMondayOfWeek = (day: string): string => addDays(day, -weekdayIndex(day));

const toTwoDigits = (value: number) => String(value).padStart(2, '0');

/** Returns the day in this computer's time zone, such as "2026-03-02". */
export function toLocalDay(timestampMs: number): string {
  const date = new Date(timestampMs);
  return `${date.getFullYear()}-${toTwoDigits(date.getMonth() + 1)}-${toTwoDigits(date.getDate())}`;
}

/** Returns when the day begins in this computer's time zone, in ms since 1970. */
export const getStartOfDayMs = (day: string): number => new Date(`${day}T00:00:00`).getTime();
