import { goToPage } from '../../../app/navigation.ts';
import { useAvailablePages } from '../../../app/useAvailablePages.ts';
import { useIsDialogsTurn } from '../../../app/useIsDialogsTurn.ts';
import { useFeatureFlags } from '../../../data/launcher/launcherStatus.ts';
import { useIsLive } from '../../../data/launcher/livePresence.ts';
import { StreakRecapDialog } from './StreakRecapDialog.tsx';
import { closeRecap, useRecap } from './streamRecap.ts';

/** Opens the recap as soon as the streamer is no longer live. */
export function StreakRecapHost() {
  const recap = useRecap();
  const mayOpen = useIsDialogsTurn(recap !== null, useIsLive());
  const { coach } = useFeatureFlags();
  const hasCoach = useAvailablePages().has('analytics') && coach;
  if (!recap || !mayOpen) return null;
  const closeThen = (navigate: () => void) => () => {
    closeRecap();
    navigate();
  };
  return (
    <StreakRecapDialog
      recap={recap}
      onClose={closeRecap}
      onOpenStreak={closeThen(() => goToPage('progress', { tab: 'streak' }))}
      onOpenCoach={hasCoach ? closeThen(() => goToPage('analytics', { tab: 'coach' })) : undefined}
    />
  );
}
