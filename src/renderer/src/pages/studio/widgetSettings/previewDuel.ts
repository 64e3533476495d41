import { sendToCanvas } from '../scene/canvasFrames.ts';

const TEAM_NAMES = ['RED', 'BLUE'];
const SAVED_AFTER_MS = 2200;
const LOST_AFTER_MS = 9000;

let timers: ReturnType<typeof setTimeout>[] = [];

/**
 * Shows on Studio's canvas, not on the stream, what happens when both towers fall: one is saved, the other is
 * lost.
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
