/**
 * The creatures in Studio's preview: the viewer, their coins, x and y in design pixels, and the direction. 1
 * is right, -1 is left.
 */
export const DEMO_CREATURES = [
  ['goldfin_gem', 6000, 400, 300, -1],
  ['mossy.jay', 1500, 175, 250, 1],
  ['sunny_xo', 620, 560, 210, -1],
  ['pixelpear', 260, 240, 340, 1],
  ['nightowl99', 120, 95, 345, 1],
  ['luneee', 45, 470, 130, -1],
  ['topdonor_fan', 15, 300, 150, 1],
  ['comet.watcher', 3, 150, 120, 1],
  ['bubbles.jr', 1, 620, 120, -1],
] as const;
