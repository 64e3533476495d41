/** From a game in the store to one on the stream. */
export const SETUP_TOUR_STEPS = ['download', 'play', 'gifts', 'show', 'capture', 'tiktok'] as const;
export type TourStep = (typeof SETUP_TOUR_STEPS)[number];

export interface TourFacts {
  isInstalled: boolean;
  isRunning: boolean;
  /** The streamer has streamed before. */
  hasStreamed: boolean;
  lessonsDone: ReadonlySet<string>;
}

/** The lessons that teach a step. */
const LESSONS: Partial<Record<TourStep, string>> = { show: 'show-gifts', capture: 'capture-game' };

/** Which steps are behind the streamer. */
export function doneTourSteps(
  { clicked, replay }: { clicked: Partial<Record<TourStep, true>>; replay?: true },
  facts: TourFacts,
): TourStep[] {
  const isKnown = (step: TourStep) =>
    !replay && (facts.hasStreamed || facts.lessonsDone.has(LESSONS[step] ?? ''));
  return SETUP_TOUR_STEPS.filter((step) => {
    if (step === 'download') return facts.isInstalled;
    return clicked[step] === true || isKnown(step) || (step === 'play' && facts.isRunning);
  });
}
