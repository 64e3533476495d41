/** The steps from downloading a game to showing it on the stream, in order. */
export const SETUP_TOUR_STEPS = ['download', 'play', 'gifts', 'show', 'capture', 'tiktok'] as const;
export type TourStep = (typeof SETUP_TOUR_STEPS)[number];

/** What the launcher knows about the streamer's progress. */
export interface StreamerProgress {
  isInstalled: boolean;
  isRunning: boolean;
  /** The streamer has been live before. */
  hasStreamed: boolean;
  lessonsDone: ReadonlySet<string>;
}

/** Steps that also count as done once the streamer has finished a lesson, with the id of that lesson. */
const LESSON_IDS: Partial<Record<TourStep, string>> = { show: 'show-gifts', capture: 'capture-game' };

/** Returns the steps of a tour that are done. */
export function getDoneTourSteps(
  { clicked, replay }: { clicked: Partial<Record<TourStep, true>>; replay?: true },
  progress: StreamerProgress,
): TourStep[] {
  const isFamiliarFromBefore = (step: TourStep) =>
    !replay && (progress.hasStreamed || progress.lessonsDone.has(LESSON_IDS[step] ?? ''));
  return SETUP_TOUR_STEPS.filter((step) => {
    if (step === 'download') return progress.isInstalled;
    return clicked[step] === true || isFamiliarFromBefore(step) || (step === 'play' && progress.isRunning);
  });
}
