import { PAGE_IDS, PAGES, type LauncherPage } from './navigation.ts';

const pageModules = import.meta.glob<LauncherPage>('../pages/*/page.ts', { eager: true, import: 'page' });

for (const id of PAGE_IDS) {
  const page = Object.values(pageModules).find((candidate) => candidate.id === id);
  if (page) PAGES.set(id, page);
}
