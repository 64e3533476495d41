import type { LauncherPage } from '../../app/navigation.ts';
import { ProfilePage } from './ProfilePage.tsx';

export const page: LauncherPage = { id: 'profile', title: 'common.nav.profile', Page: ProfilePage };
