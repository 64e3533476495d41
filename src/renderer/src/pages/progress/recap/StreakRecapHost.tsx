import { goToPage } from '../../../app/navigation.ts';
import { useAvailablePages } from '../../../app/useAvailablePages.ts';
import { useDialogQueue } from '../../../app/useDialogQueue.ts';
import { useFeatureFlags } from '../../../data/launcher/launcherStatus.ts';
import { useIsLive } from '../../../data/launcher/livePresence.ts';
import { StreakRecapDialog } from './StreakRecapDialog.tsx';
import { closeRecap, useRecap } from './streamRecap.ts';

/** Opens the recap as soon as the streamer is no longer live. */
export function StreakRecapHost() {
  const recap = useRecap();
  const isTurn = useDialogQueue(recap !== null, useIsLive());
  const { coach } = useFeatureFlags();
  const hasCoach = useAvailablePages().has('analytics') && coach;
  if (!recap || !isTurn) return null;
  const closeAnd = (go: () => void) => () => {
    closeRecap();
    go();
  };
  return (
    <StreakRecapDialog
      recap={recap}
      onClose={closeRecap}
      onOpenStreak={closeAnd(() => goToPage('progress', { tab: 'streak' }))}
      onOpenCoach={hasCoach ? closeAnd(() => goToPage('analytics', { tab: 'coach' })) : undefined}
    />
  );
}
