import { useTranslator } from '../../../i18n/index.ts';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import type { StudioPage } from '../studioPages.ts';
import { useCohost } from './cohost.ts';
import { COHOST_ACCENT, getCohostStatus } from './cohostTexts.ts';
import { PuddlePanel } from './PuddlePanel.tsx';

const LiveDot = () =>
  useCohost(
    ({ cohostState, isServiceOffline }) =>
      cohostState !== null && getCohostStatus(cohostState, isServiceOffline).isLive === true,
  ) && <StatusDot tone="live" pulse />;

export const studioPage: StudioPage = {
  id: 'puddle',
  icon: 'sparkles',
  accent: COHOST_ACCENT,
  Page: PuddlePanel,
  Subtitle: () => useTranslator()('studio.puddle.subtitle'),
  Badge: LiveDot,
  useIsAvailable: () => useCohost(({ cohostState }) => cohostState?.available === true),
};
