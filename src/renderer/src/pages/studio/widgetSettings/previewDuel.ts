import { sendToCanvas } from '../scene/canvasFrames.ts';

const TEAM_NAMES = ['RED', 'BLUE'];
// When the first tower is saved and when the second one is lost, in ms after both have fallen.
const SAVED_AFTER_MS = 2200;
const LOST_AFTER_MS = 9000;

let timers: ReturnType<typeof setTimeout>[] = [];

/**
 * Shows an example duel on Studio's canvas: both towers fall, one is saved, the other is lost. Viewers don't
 * see it.
 */
export function previewDuel() {
  for (const timer of timers) clearTimeout(timer);
  sendToCanvas('duel:nuked', [{ side: 0, height: 147, teams: TEAM_NAMES, demo: true }]);
  sendToCanvas('duel:nuked', [{ side: 1, height: 92, teams: TEAM_NAMES, demo: true }]);
  timers = [
    setTimeout(() => sendToCanvas('duel:saved', [{ side: 0, restored: 147 }]), SAVED_AFTER_MS),
    setTimeout(() => sendToCanvas('duel:saveOff', [{ side: 1 }]), LOST_AFTER_MS),
  ];
}
