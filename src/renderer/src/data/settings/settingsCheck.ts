import { createStore } from '../createStore.ts';
import { writeStoredText } from '../storedText.ts';
import { SETTINGS_TIMEOUT_MS } from './settingsTable.ts';

const REST_MS = 10_000;
const SIGNS = ['pointermove', 'pointerdown', 'keydown', 'wheel'];

/** Hears the first movement or key after a rest: a window's focus doesn't tell at which computer the streamer sits. */
function onComeBack(listener: () => void): () => void {
  let last = Date.now();
  const hear = () => {
    const before = last;
    last = Date.now();
    if (last - before >= REST_MS) listener();
  };
  for (const sign of SIGNS) window.addEventListener(sign, hear, { capture: true, passive: true });
  return () => {
    for (const sign of SIGNS) window.removeEventListener(sign, hear, { capture: true });
  };
}

/** The launcher's own window alone speaks with the account: Studio asks it by local storage, where nothing stays. */
const LOOK = 'zl-account-look';

function tell(step: 'wanted' | 'done') {
  writeStoredText(LOOK, step);
  writeStoredText(LOOK, null);
}

function onTold(step: 'wanted' | 'done', listener: () => void) {
  const hear = ({ key, newValue }: StorageEvent) => {
    if (key === LOOK && newValue === step) listener();
  };
  window.addEventListener('storage', hear);
  return () => window.removeEventListener('storage', hear);
}

/** For the launcher's own window: when it is to look for what is new in the account. */
export function onSettingsCheckDue(look: () => Promise<void>) {
  onComeBack(() => void look());
  onTold('wanted', () => void look().finally(() => tell('done')));
}

/** In Studio: the streamer has just opened it or come back, and what is new in the account may still arrive. */
const isLooking = createStore(false, () => {
  let stopWaiting = () => {};
  const end = () => {
    stopWaiting();
    isLooking.set(false);
  };
  const look = () => {
    stopWaiting();
    const timer = setTimeout(end, SETTINGS_TIMEOUT_MS);
    stopWaiting = () => clearTimeout(timer);
    isLooking.set(true);
    tell('wanted');
  };
  const stops = [onComeBack(look), onTold('done', end), end];
  look();
  return () => {
    for (const stop of stops) stop();
  };
});
export const isSettingsCheckRunning = isLooking.get;
export const onSettingsCheckChange = isLooking.subscribe;
