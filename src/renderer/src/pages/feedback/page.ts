import type { LauncherPage } from '../../app/navigation.ts';
import { FeedbackPage } from './FeedbackPage.tsx';

export const page: LauncherPage = { id: 'feedback', title: 'common.nav.feedback', Page: FeedbackPage };
