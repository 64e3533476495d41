import type { LauncherPage } from '../../app/navigation.ts';
import { ShopPage } from './ShopPage.tsx';

export const page: LauncherPage = { id: 'shop', title: 'shop.nav', Page: ShopPage, sidebarIcon: 'shop' };
