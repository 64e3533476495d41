import { useLayoutEffect } from 'react';
import { isRecord, textOf } from '../../../../shared/fields.ts';
import { getStreamer, useStreamer } from '../../data/account/accountSession.ts';
import { clearOnAccountChange } from '../../data/account/clearOnAccountChange.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { readStoredText, writeStoredText } from '../../data/storedText.ts';
import { SETUP_TOUR_STEPS, type TourStep } from './tourProgress.ts';

const KEY = 'zl-setup-tour';

export interface SetupTourState {
  gameId: string;
  /** Whose it is: nobody else at this computer sees it. Empty: the first account's that signs in. */
  userId: string;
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
    const stored: unknown = JSON.parse(readStoredText(KEY) ?? 'null');
    if (!isRecord(stored) || typeof stored.gameId !== 'string') return null;
    const { gameId, userId, clicked, replay, hidden, collapsed } = stored;
    const steps = SETUP_TOUR_STEPS.filter((step) => isRecord(clicked) && clicked[step] === true);
    return {
      gameId,
      userId: textOf(userId) ?? '',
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

/** Null before the first one, and once it is closed. */
export function useSetupTour(): SetupTourState | null {
  const { userId } = useStreamer();
  useLayoutEffect(() => {
    const now = tour.get();
    if (now?.userId === '' && userId !== '') write({ ...now, userId });
  }, [userId]);
  return useStore(tour, (now) => (now?.userId === userId && !now.hidden ? now : null));
}

function write(next: SetupTourState) {
  writeStoredText(KEY, JSON.stringify(next));
  tour.set(next);
}

/** In place of the one before it. */
export const startSetupTour = (gameId: string, { replay = false } = {}) =>
  write({ gameId, userId: getStreamer().userId, clicked: {}, ...(replay && { replay }) });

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
clearOnAccountChange(() => setTourPicking(false));
