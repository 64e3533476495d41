import type { ComponentType } from 'react';
import type { ConditionalMenuEntry } from '../../app/useAvailableMenuEntries.ts';
import type { IconName } from '../../icons/Icon.tsx';
import { STUDIO_PAGE_IDS, type StudioPageId } from './studioNavigation.ts';

/**
 * A page of Studio. Each page has a folder with a file `studioPage.tsx`, which exports it as `studioPage`.
 * The page's text keys begin with `studio.pages.<id>`.
 */
export interface StudioPage extends ConditionalMenuEntry {
  id: StudioPageId;
  icon: IconName;
  /** The page's color in the navigation, such as "#7abbff". */
  accent: string;
  /** The page's content. It keeps its state while another page is open. */
  Page: ComponentType;
  /** The text below the page's title. */
  Subtitle: ComponentType;
  /** Buttons and selects on the right of the page's header. */
  HeaderControls?: ComponentType;
  /** Shown beside the page's name in the navigation: a number or a status dot. */
  Badge?: ComponentType;
}

/** The path of the page's picture in the navigation. */
export const getStudioPageArt = (id: StudioPageId) => `studio/nav-${id}.webp`;

const pageModules = import.meta.glob<StudioPage>('./*/studioPage.tsx', { eager: true, import: 'studioPage' });

/**
 * All pages, in the order of the navigation. Some of them aren't always available, so components use
 * `useAvailableMenuEntries(STUDIO_PAGES)`.
 */
export const STUDIO_PAGES: readonly StudioPage[] = STUDIO_PAGE_IDS.flatMap(
  (id) => Object.values(pageModules).find((page) => page.id === id) ?? [],
);
