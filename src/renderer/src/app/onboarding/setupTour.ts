import { isRecord } from '../../../../shared/fields.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { readStored, writeStored } from '../../data/storedText.ts';

const KEY = 'zl-setup-tour';

/** From a game in the store to one on the stream. */
export const SETUP_TOUR_STEPS = ['download', 'play', 'gifts', 'show', 'capture', 'tiktok'] as const;
export type TourStep = (typeof SETUP_TOUR_STEPS)[number];

export interface SetupTourState {
  gameId: string;
  /** The steps that were begun from the card, and `play` once the game has run. */
  clicked: Partial<Record<TourStep, true>>;
  /** Somebody asked for it: what they did before it doesn't count. */
  replay?: true;
  /** Closed for good. */
  hidden?: true;
  /** Shows its header only. */
  collapsed?: boolean;
}

function readSetupTour(): SetupTourState | null {
  try {
    const stored: unknown = JSON.parse(readStored(KEY) ?? 'null');
    if (!isRecord(stored) || typeof stored.gameId !== 'string') return null;
    const { gameId, clicked, replay, hidden, collapsed } = stored;
    const steps = SETUP_TOUR_STEPS.filter((step) => isRecord(clicked) && clicked[step] === true);
    return {
      gameId,
      clicked: Object.fromEntries(steps.map((step) => [step, true])),
      ...(replay === true && { replay }),
      ...(hidden === true && { hidden }),
      ...(collapsed === true && { collapsed }),
    };
  } catch {
    return null;
  }
}

const tour = createStore(readSetupTour());

export const useSetupTour = () => useStore(tour);

/** While one goes on, the first steps on the home page wait. */
export const useIsSetupTourActive = () => useStore(tour, (now) => now !== null && !now.hidden);

function write(next: SetupTourState) {
  writeStored(KEY, JSON.stringify(next));
  tour.set(next);
}

/** In place of the one before it. */
export const startSetupTour = (gameId: string, { replay = false } = {}) =>
  write({ gameId, clicked: {}, ...(replay && { replay }) });

export function changeSetupTour(part: Partial<Pick<SetupTourState, 'hidden' | 'collapsed'>>) {
  const now = tour.get();
  if (now) write({ ...now, ...part });
}

export function markTourStep(step: TourStep) {
  const now = tour.get();
  if (now && !now.clicked[step]) write({ ...now, clicked: { ...now.clicked, [step]: true } });
}

/** Whether the streamer is choosing the game of their next tour. */
const isPicking = createStore(false);
export const useIsTourPicking = () => useStore(isPicking);
export const setTourPicking = isPicking.set;
