import { useState } from 'react';
import { setStreakGoal } from '../../../data/progress/weeklyStreak.ts';
import { useTranslator } from '../../../i18n/index.ts';
import { SectionLabel } from '../../../ui/SectionLabel.tsx';
import { SegmentedControl } from '../../../ui/SegmentedControl.tsx';

const STREAK_GOAL_OPTIONS = ['2', '3', '4', '5', '6', '7'].map((days) => ({ value: days, label: days }));

interface StreakGoalPickerProps {
  goal: number;
  /** Whether to explain why regular streams pay off. Not needed if the text above the picker does so. */
  hasHint?: boolean;
}

/** Lets the streamer choose on how many days a week they want to be live. */
export function StreakGoalPicker({ goal, hasHint = true }: StreakGoalPickerProps) {
  const t = useTranslator();
  const [isSaving, setIsSaving] = useState(false);
  const [hasFailed, setHasFailed] = useState(false);

  const saveGoal = async (days: string) => {
    setIsSaving(true);
    setHasFailed(false);
    const { ok } = await setStreakGoal(Number(days));
    setHasFailed(!ok);
    setIsSaving(false);
  };
  return (
    <section aria-label={t('streak.goal.title')} className="flex flex-col gap-3">
      <SectionLabel>{t('streak.goal.title')}</SectionLabel>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
        <SegmentedControl
          value={String(goal)}
          options={STREAK_GOAL_OPTIONS}
          title={t('streak.goal.title')}
          disabled={isSaving}
          onChange={(days) => void saveGoal(days)}
        />
        <span className="text-xs text-gray-300">{t('streak.goal.unit')}</span>
      </div>
      <p
        role="status"
        className={
          hasFailed
            ? 'text-xs leading-relaxed text-red-300'
            : 'text-xs leading-relaxed text-gray-400 empty:hidden'
        }
      >
        {hasFailed ? t('streak.goal.failed') : hasHint && t('streak.goal.hint')}
      </p>
    </section>
  );
}
