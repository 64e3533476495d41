import { sendToWidgetIframes } from '../scene/widgetIframes.ts';

const TEAM_NAMES = ['RED', 'BLUE'];
// When the first tower is saved and when the second one is lost, in ms after both have fallen.
const FIRST_TOWER_SAVED_AFTER_MS = 2200;
const SECOND_TOWER_LOST_AFTER_MS = 9000;

let previewTimers: ReturnType<typeof setTimeout>[] = [];

/**
 * Shows an example duel on Studio's canvas: both towers fall, one is saved, the other is lost. Viewers don't
 * see it.
 */
export function previewTowerDuel() {
  for (const timer of previewTimers) clearTimeout(timer);
  sendToWidgetIframes('duel:nuked', [{ side: 0, height: 147, teams: TEAM_NAMES, demo: true }]);
  sendToWidgetIframes('duel:nuked', [{ side: 1, height: 92, teams: TEAM_NAMES, demo: true }]);
  previewTimers = [
    setTimeout(
      () => sendToWidgetIframes('duel:saved', [{ side: 0, restored: 147 }]),
      FIRST_TOWER_SAVED_AFTER_MS,
    ),
    setTimeout(() => sendToWidgetIframes('duel:saveOff', [{ side: 1 }]), SECOND_TOWER_LOST_AFTER_MS),
  ];
}
