import { useLayoutEffect } from 'react';
import { isRecord, asText } from '../../../../shared/fields.ts';
import { getStreamer, useStreamer } from '../../data/account/accountSession.ts';
import { clearOnAccountChange } from '../../data/account/clearOnAccountChange.ts';
import { createStore, useStore } from '../../data/createStore.ts';
import { readStoredText, writeStoredText } from '../../data/storedText.ts';
import { SETUP_TOUR_STEPS, type TourStep } from './tourProgress.ts';

const STORAGE_KEY = 'zl-setup-tour';

type DoneTourSteps = Partial<Record<TourStep, true>>;

export interface SetupTourState {
  gameId: string;
  /**
   * The account that the tour belongs to. Other accounts on this computer don't see it. If empty, it belongs
   * to the next account that signs in.
   */
  userId: string;
  /** The steps that the streamer has opened from the card. `play` is set once the game has run. */
  clicked: DoneTourSteps;
  /** The streamer has started the tour again. Steps that they did before don't count. */
  replay?: true;
  /** The streamer has closed the tour. */
  hidden?: true;
  /** The card shows only its header. */
  collapsed?: boolean;
}

function readSetupTour(): SetupTourState | null {
  try {
    const stored: unknown = JSON.parse(readStoredText(STORAGE_KEY) ?? 'null');
    if (!isRecord(stored) || typeof stored.gameId !== 'string') return null;
    const { gameId, userId, clicked, replay, hidden, collapsed } = stored;
    const steps = SETUP_TOUR_STEPS.filter((step) => isRecord(clicked) && clicked[step] === true);
    return {
      gameId,
      userId: asText(userId) ?? '',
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

/** Returns the streamer's tour. Null if it was never started or has been closed. */
export function useSetupTour(): SetupTourState | null {
  const { userId } = useStreamer();
  useLayoutEffect(() => {
    const current = tour.get();
    if (current?.userId === '' && userId !== '') saveSetupTour({ ...current, userId });
  }, [userId]);
  return useStore(tour, (current) => (current?.userId === userId && !current.hidden ? current : null));
}

function saveSetupTour(newTour: SetupTourState) {
  writeStoredText(STORAGE_KEY, JSON.stringify(newTour));
  tour.set(newTour);
}

/** Starts a tour. It replaces the previous one. */
export const startSetupTour = (gameId: string, { replay: isRepetition = false } = {}) =>
  saveSetupTour({
    gameId,
    userId: getStreamer().userId,
    clicked: {},
    ...(isRepetition && { replay: isRepetition }),
  });

export function changeSetupTour(changes: Partial<Pick<SetupTourState, 'hidden' | 'collapsed'>>) {
  const current = tour.get();
  if (current) saveSetupTour({ ...current, ...changes });
}

export function markTourStepDone(step: TourStep) {
  const current = tour.get();
  if (current && !current.clicked[step])
    saveSetupTour({ ...current, clicked: { ...current.clicked, [step]: true } });
}

/** Whether the dialog is open in which the streamer selects a game for a new tour. */
const isGamePickerOpen = createStore(false);
export const useIsTourGamePickerOpen = () => useStore(isGamePickerOpen);
export const setTourGamePickerOpen = isGamePickerOpen.set;
clearOnAccountChange(() => setTourGamePickerOpen(false));
