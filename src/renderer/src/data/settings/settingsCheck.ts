// Decides when to ask the accounts service whether the streamer has changed settings on another computer:
// when the streamer comes back to this one.
//
// Only the launcher's window communicates with the accounts service. When the streamer comes back to Studio,
// Studio therefore asks the launcher's window through local storage: it writes "wanted", and the launcher's
// window answers "done".

import { createStore } from '../createStore.ts';
import { writeStoredText } from '../storedText.ts';
import { SETTINGS_TIMEOUT_MS } from './accountSettingsTable.ts';

const IDLE_MS = 10_000;
const ACTIVITY_EVENTS = ['pointermove', 'pointerdown', 'keydown', 'wheel'];

/**
 * Calls `listener` when the streamer uses the mouse or keyboard after a pause of 10 s. The window's focus
 * isn't enough: a window can keep the focus while the streamer is at another computer.
 */
function onStreamerReturn(listener: () => void): () => void {
  let lastActivityAt = Date.now();
  const handleActivity = () => {
    const previousActivityAt = lastActivityAt;
    lastActivityAt = Date.now();
    if (lastActivityAt - previousActivityAt >= IDLE_MS) listener();
  };
  for (const eventName of ACTIVITY_EVENTS)
    window.addEventListener(eventName, handleActivity, { capture: true, passive: true });
  return () => {
    for (const eventName of ACTIVITY_EVENTS)
      window.removeEventListener(eventName, handleActivity, { capture: true });
  };
}

/**
 * Windows send each other "wanted" and "done" through this local storage key. Each value is removed at once,
 * because the other windows still get its `storage` event.
 */
const CHECK_KEY = 'zl-account-look';

function sendSettingsCheckMessage(step: 'wanted' | 'done') {
  writeStoredText(CHECK_KEY, step);
  writeStoredText(CHECK_KEY, null);
}

function onSettingsCheckMessage(step: 'wanted' | 'done', listener: () => void) {
  const handleStorage = ({ key, newValue }: StorageEvent) => {
    if (key === CHECK_KEY && newValue === step) listener();
  };
  window.addEventListener('storage', handleStorage);
  return () => window.removeEventListener('storage', handleStorage);
}

/**
 * For the launcher's window: calls `check` when the streamer comes back to this computer, also if Studio has
 * noticed it.
 */
export function checkSettingsWhenStreamerReturns(checkSettings: () => Promise<void>) {
  onStreamerReturn(() => void checkSettings());
  onSettingsCheckMessage(
    'wanted',
    () => void checkSettings().finally(() => sendSettingsCheckMessage('done')),
  );
}

/**
 * For Studio: whether a check is running, so that newer settings may still arrive. Studio's `saveScene` waits
 * until the check has ended: otherwise, it could overwrite a newer scene.
 */
const isSettingsCheckPending = createStore(false, () => {
  let cancelTimeout = () => {};
  const finishCheck = () => {
    cancelTimeout();
    isSettingsCheckPending.set(false);
  };
  const check = () => {
    cancelTimeout();
    const timer = setTimeout(finishCheck, SETTINGS_TIMEOUT_MS);
    cancelTimeout = () => clearTimeout(timer);
    isSettingsCheckPending.set(true);
    sendSettingsCheckMessage('wanted');
  };
  const cleanups = [onStreamerReturn(check), onSettingsCheckMessage('done', finishCheck), finishCheck];
  check();
  return () => {
    for (const stop of cleanups) stop();
  };
});
export const isSettingsCheckRunning = isSettingsCheckPending.get;
export const onSettingsCheckChange = isSettingsCheckPending.subscribe;
