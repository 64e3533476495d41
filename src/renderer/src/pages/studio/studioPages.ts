import type { ComponentType } from 'react';
import type { Conditional } from '../../app/usePresent.ts';
import type { IconName } from '../../icons/Icon.tsx';
import { STUDIO_PAGE_IDS, type StudioPageId } from './studioPlace.ts';

/** What the `studioPage.tsx` of a folder in here exports as `studioPage`. Its texts are `studio.pages.<id>`. */
export interface StudioPage extends Conditional {
  id: StudioPageId;
  icon: IconName;
  /** "#rrggbb" */
  accent: string;
  /** It stays as it was left while another page is shown. */
  Page: ComponentType;
  /** The line under its title. */
  Subtitle: ComponentType;
  /** At the right end of its header. */
  Actions?: ComponentType;
  /** At the end of its entry in the rail. */
  Badge?: ComponentType;
}

export const studioPageArt = (id: StudioPageId) => `studio/nav-${id}.webp`;

const found = import.meta.glob<StudioPage>('./*/studioPage.tsx', { eager: true, import: 'studioPage' });

/** The pages that are built, in the order of the rail. Which are there now: `usePresent(STUDIO_PAGES)`. */
export const STUDIO_PAGES: readonly StudioPage[] = STUDIO_PAGE_IDS.flatMap(
  (id) => Object.values(found).find((page) => page.id === id) ?? [],
);
