import { useEffect } from 'react';
import { useIsLive } from '../data/launcher/livePresence.ts';
import { onStreakReminderClick, sendStreakReminder } from '../data/progress/streakReminder.ts';
import { useStreak } from '../data/progress/weeklyStreak.ts';
import { goToPage } from './navigation.ts';

const CHECK_INTERVAL_MS = 20 * 60_000;

/**
 * Checks regularly whether to show a system notification about the streak. A click on it opens the streak
 * page.
 */
export function useStreakReminder() {
  const { data } = useStreak();
  const isLive = useIsLive();
  useEffect(() => {
    const check = () => void sendStreakReminder();
    check();
    const timer = setInterval(check, CHECK_INTERVAL_MS);
    return () => clearInterval(timer);
  }, [data, isLive]);
  useEffect(() => onStreakReminderClick(() => goToPage('progress', { tab: 'streak' })), []);
}
