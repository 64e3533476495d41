import { useEffect } from 'react';
import { useIsLive } from '../data/launcher/livePresence.ts';
import { onStreakReminderClick, sendStreakReminder } from '../data/progress/streakReminder.ts';
import { useStreak } from '../data/progress/streak.ts';
import { goToPage } from './navigation.ts';

const EVERY_MS = 20 * 60_000;

/** Reminds those who don't look at the launcher, before their streak is lost. */
export function useStreakReminder() {
  const { data } = useStreak();
  const isLive = useIsLive();
  useEffect(() => {
    const check = () => void sendStreakReminder();
    check();
    const timer = setInterval(check, EVERY_MS);
    return () => clearInterval(timer);
  }, [data, isLive]);
  useEffect(() => onStreakReminderClick(() => goToPage('progress', { tab: 'streak' })), []);
}
