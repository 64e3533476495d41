import { useTranslator } from '../../../i18n/index.ts';
import { StatusDot } from '../../../ui/StatusDot.tsx';
import type { StudioPage } from '../studioPages.ts';
import { useCohostState } from './cohost.ts';
import { COHOST_ACCENT, getCohostStatus } from './cohostTexts.ts';
import { PuddlePanel } from './PuddlePanel.tsx';

const LiveDot = () =>
  useCohostState(
    ({ cohost, isServiceOffline }) =>
      cohost !== null && getCohostStatus(cohost, isServiceOffline).isLive === true,
  ) && <StatusDot tone="live" pulse />;

export const studioPage: StudioPage = {
  id: 'puddle',
  icon: 'sparkles',
  accent: COHOST_ACCENT,
  Page: PuddlePanel,
  Subtitle: () => useTranslator()('studio.puddle.subtitle'),
  Badge: LiveDot,
  useIsAvailable: () => useCohostState(({ cohost }) => cohost?.available === true),
};
