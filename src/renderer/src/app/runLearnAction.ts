import type { LaunchStudioRequest } from '../../../shared/records/studio.ts';
import { openPlayground } from './launchGame.ts';
import { goToPage } from './navigation.ts';
import { openStudio } from './openStudio.ts';
import { setTourGamePickerOpen } from './onboarding/setupTour.ts';
import { hasTourGames } from './onboarding/tourGames.ts';

/** What the button at the end of a lesson opens. */
export type LessonButtonAction =
  | { kind: 'tour' | 'games' | 'streak' | 'analytics' | 'playground' }
  | ({ kind: 'studio' } & Pick<LaunchStudioRequest, 'page' | 'open'>);

const openStore = () => goToPage('home', { tab: 'discover' });

export function runLearnAction(lessonButton: LessonButtonAction) {
  switch (lessonButton.kind) {
    case 'tour':
      return hasTourGames() ? setTourGamePickerOpen(true) : openStore();
    case 'games':
      return openStore();
    case 'studio': {
      const { page, open } = lessonButton;
      return openStudio({ ...(page && { page }), ...(open && { open }) });
    }
    case 'streak':
      return goToPage('progress', { tab: 'streak' });
    case 'analytics':
      return goToPage('analytics', { tab: 'overview' });
    case 'playground':
      return openPlayground();
  }
}
