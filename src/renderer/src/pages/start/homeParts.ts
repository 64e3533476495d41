import type { ComponentType } from 'react';
import { CommunityCard } from './CommunityCard.tsx';
import { ContinueRow } from './ContinueRow.tsx';
import { HandleClaimNotice } from './HandleClaimNotice.tsx';
import { LastStreamCard } from './LastStreamCard.tsx';
import { LivePulseCard } from './LivePulseCard.tsx';
import { NewsCarousel } from './NewsCarousel.tsx';
import { StreakCard } from './StreakCard.tsx';
import { OnboardingChecklist } from './OnboardingChecklist.tsx';
import { TodayCard } from './TodayCard.tsx';
import { TrendingRow } from './TrendingRow.tsx';
import { WidgetsPromo } from './WidgetsPromo.tsx';

/*
 * The home page from top to bottom. Each part finds its own data, and draws nothing while it has nothing to tell. Git
 * keeps the lines that two branches add.
 */

type Parts = Readonly<Record<string, ComponentType>>;

export const HOME_PARTS: Parts = {
  HandleClaimNotice,
  OnboardingChecklist,
  TodayCard,
  NewsCarousel,
  ContinueRow,
  TrendingRow,
  WidgetsPromo,
};

/** Under them. Each is a `HomeCard`: they share rows, and one that comes late joins at the end. */
export const HOME_CARDS: Parts = {
  StreakCard,
  LastStreamCard,
  LivePulseCard,
  CommunityCard,
};
