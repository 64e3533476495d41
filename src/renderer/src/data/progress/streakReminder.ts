import type { StreakNotice } from '../../../../shared/records/launcher.ts';
import { createTranslator, getLocale, type Translator } from '../../i18n/index.ts';
import { livePresence } from '../launcher/livePresence.ts';
import { getAppPrefs } from '../settings/appPrefs.ts';
import { readStoredText, writeStoredText } from '../storedText.ts';
import { currentStreak, loadStreak, type StreakRecord } from './streak.ts';
import { streakNeed } from './streakTexts.ts';

const STORAGE_KEY = 'zl-streak-nudge';
/** In the morning there is time enough. */
const FROM_HOUR = 15;

/** Null while nothing is in danger, or no longer to be saved. */
export function streakReminder(t: Translator, data: StreakRecord, hour: number): StreakNotice | null {
  const { streak, week, qualifyMinutes: minutes } = data;
  const { need, tight } = streakNeed(data);
  if (week.met || streak < 1 || week.liveToday || !tight || hour < FROM_HOUR) return null;
  return {
    title: t('streak.remind.title', { count: streak }),
    body:
      need === 1
        ? t('streak.remind.bodyOne', { minutes })
        : t('streak.remind.bodyOther', { count: need, days: week.daysLeft, minutes }),
  };
}

/** At most once a day. */
export async function sendStreakReminder(): Promise<void> {
  if (!getAppPrefs().streakReminders || livePresence.get().live) return;
  // What was true days ago reminds nobody; loading only what has aged, the check doesn't set off the next one.
  if (!(await loadStreak())) return;
  const data = currentStreak();
  if (!data || livePresence.get().live || readStoredText(STORAGE_KEY) === data.today) return;
  const reminder = streakReminder(createTranslator(getLocale()), data, new Date().getHours());
  if (!reminder || !window.api) return;
  writeStoredText(STORAGE_KEY, data.today);
  window.api.streakNotify(reminder);
}

/** Somebody has pressed the notification. */
export const onStreakReminderClick = (open: () => void) => window.api?.onStreakNotifyClick(open);
