import type { WeeklyStreakReminder } from '../../../../shared/records/launcher.ts';
import { createTranslator, getLocale, type Translator } from '../../i18n/index.ts';
import { livePresence } from '../launcher/livePresence.ts';
import { getAppPrefs } from '../settings/appPrefs.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';
import { currentStreak, loadStreak, type StreakRecord } from './weeklyStreak.ts';
import { streakNeed } from './weeklyStreakTexts.ts';

const STORAGE_KEY = 'zl-streak-nudge';
/** No reminders before 3 p.m.: there is still enough time. */
const EARLIEST_HOUR = 15;

/** The text of the reminder. Null if the streak isn't at risk or can't be saved any more. */
export function streakReminder(
  t: Translator,
  weeklyStreak: StreakRecord,
  currentHour: number,
): WeeklyStreakReminder | null {
  const { streak, week, qualifyMinutes: minutes } = weeklyStreak;
  const { need: missingDays, tight: isGoalUrgent } = streakNeed(weeklyStreak);
  if (week.met || streak < 1 || week.liveToday || !isGoalUrgent || currentHour < EARLIEST_HOUR) return null;
  return {
    title: t('streak.remind.title', { count: streak }),
    body:
      missingDays === 1
        ? t('streak.remind.bodyOne', { minutes })
        : t('streak.remind.bodyOther', { count: missingDays, days: week.daysLeft, minutes }),
  };
}

/** Reminds the streamer of their streak with a system notification, at most once a day. */
export async function sendStreakReminder(): Promise<void> {
  if (!getAppPrefs().streakReminders || livePresence.get().live) return;
  // Don't remind with outdated data. But don't force loading either: each newly loaded record triggers this
  // check again.
  if (!(await loadStreak())) return;
  const weeklyStreak = currentStreak();
  if (!weeklyStreak || livePresence.get().live || readStoredText(STORAGE_KEY) === weeklyStreak.today) return;
  const reminder = streakReminder(createTranslator(getLocale()), weeklyStreak, new Date().getHours());
  if (!reminder || !window.api) return;
  writeStoredText(STORAGE_KEY, weeklyStreak.today);
  window.api.streakNotify(reminder);
}

/** Calls `openStreakPage` when the streamer clicks on the notification. */
export const onStreakReminderClick = (openStreakPage: () => void) =>
  window.api?.onStreakNotifyClick(openStreakPage);
