import type { LauncherPage } from '../../app/navigation.ts';
import { SettingsPage } from './SettingsPage.tsx';

export const page: LauncherPage = {
  id: 'settings',
  title: 'common.nav.settings',
  Page: SettingsPage,
  topBarIcon: 'navSettings',
};
