import type { ComponentType } from 'react';
import { CommunityCard } from './CommunityCard.tsx';
import { ContinueRow } from './ContinueRow.tsx';
import { StatCards } from './StatCards.tsx';
import { HandleClaimNotice } from './HandleClaimNotice.tsx';
import { NewsCarousel } from './NewsCarousel.tsx';
import { OnboardingChecklist } from './OnboardingChecklist.tsx';
import { GreetingCard } from './GreetingCard.tsx';
import { TrendingRow } from './TrendingRow.tsx';
import { WidgetsPromo } from './WidgetsPromo.tsx';

/*
 * The parts of the home page, from top to bottom. Each part loads its own data, and renders nothing while it
 * has nothing to show. If two branches each add a part here, Git keeps both lines.
 */

type HomeParts = Readonly<Record<string, ComponentType>>;

export const HOME_PARTS: HomeParts = {
  OnboardingChecklist,
  HandleClaimNotice,
  GreetingCard,
  NewsCarousel,
  ContinueRow,
  TrendingRow,
  StatCards,
  WidgetsPromo,
  CommunityCard,
};
