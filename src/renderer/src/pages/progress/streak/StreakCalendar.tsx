import { addDays } from '../../../../../shared/days.ts';
import type { StreakRecord } from '../../../data/progress/weeklyStreak.ts';
import { formatDayLabel, liveMinutesText } from '../../../data/progress/weeklyStreakTexts.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { classes } from '../../../ui/classes.ts';
import { STREAK_ACCENT } from '../../../streak/streakAccent.ts';

const WEEK_COUNT = 12;

/** Returns how strongly a day is colored, from 0 to 1, by the minutes that the streamer was live. */
function getDayOpacity(minutes: number, qualifyMinutes: number): number {
  if (minutes <= 0) return 0;
  if (minutes < qualifyMinutes) return 0.22;
  if (minutes < 60) return 0.5;
  return minutes < 150 ? 0.75 : 1;
}

/** The live days of the last twelve weeks. Each week is a column. */
export function StreakCalendar({ data }: { data: StreakRecord }) {
  const t = useTranslator();
  const { week, today, calendar, qualifyMinutes } = data;
  const firstDay = addDays(week.start, -7 * (WEEK_COUNT - 1));
  const days = Array.from({ length: WEEK_COUNT * 7 }, (_, index) => addDays(firstDay, index));
  const months = Array.from({ length: WEEK_COUNT }, (_, column) =>
    formatDayLabel(t.locale, addDays(firstDay, 7 * column), { month: 'short' }),
  );
  return (
    <div className="overflow-x-auto p-px pb-1">
      <div className="grid max-w-105 min-w-64 grid-cols-[auto_minmax(0,1fr)] gap-x-2 gap-y-1 text-[11px] text-gray-500">
        <div aria-hidden className="col-start-2 grid h-4 grid-cols-12 gap-1">
          {months.map((month, column) => (
            <span key={firstDay + column} className="w-0 whitespace-nowrap">
              {/* A month's name is as wide as three columns. Leave it out if fewer columns of the month
                  are visible. */}
              {month !== months[column - 1] && month === months[column + 2] && month}
            </span>
          ))}
        </div>
        <div aria-hidden className="grid grid-rows-7 items-center gap-1 text-center text-[10px] leading-none">
          {days.slice(0, 7).map((day) => (
            <span key={day}>{formatDayLabel(t.locale, day, { weekday: 'narrow' })}</span>
          ))}
        </div>
        <ol aria-label={t('streak.calendar')} className="grid grid-flow-col grid-cols-12 grid-rows-7 gap-1">
          {days.map((day) => {
            if (day > today) return <li key={day} aria-hidden className="aspect-square" />;
            const minutes = calendar.get(day) ?? 0;
            const opacity = getDayOpacity(minutes, qualifyMinutes);
            const date = formatDayLabel(t.locale, day, { month: 'short', day: 'numeric' });
            return (
              <li
                key={day}
                title={`${date} · ${liveMinutesText(t, minutes)}`}
                className={classes(
                  'aspect-square overflow-hidden rounded-sm bg-white/6',
                  day === today && 'ring-1 ring-white/70',
                )}
              >
                <span
                  className="block size-full"
                  style={opacity > 0 ? { background: STREAK_ACCENT, opacity } : undefined}
                />
              </li>
            );
          })}
        </ol>
      </div>
    </div>
  );
}
