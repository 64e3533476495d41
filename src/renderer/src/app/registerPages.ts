import { PAGE_IDS, PAGES, type LauncherPage } from './navigation.ts';

const found = import.meta.glob<LauncherPage>('../pages/*/page.ts', { eager: true, import: 'page' });

for (const id of PAGE_IDS) {
  const page = Object.values(found).find((one) => one.id === id);
  if (page) PAGES.set(id, page);
}
