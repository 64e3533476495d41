import { useTranslator } from '../../../i18n/index.ts';
import type { StudioPage } from '../studioPages.ts';
import { SOUNDS_ACCENT } from './accent.ts';
import { SoundAlertsPage } from './SoundAlertsPage.tsx';

export const studioPage: StudioPage = {
  id: 'sounds',
  icon: 'speaker',
  accent: SOUNDS_ACCENT,
  Page: SoundAlertsPage,
  Subtitle: () => useTranslator()('studio.sounds.subtitle'),
};
