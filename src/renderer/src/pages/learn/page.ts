import type { LauncherPage } from '../../app/navigation.ts';
import { LearnPage } from './LearnPage.tsx';

export const page: LauncherPage = {
  id: 'learn',
  title: 'learn.nav',
  Page: LearnPage,
  topBarIcon: 'academic',
};
