/**
 * The settings for a widget's sounds. The kit applies them, so the widget doesn't have to read them. `on`:
 * whether the sounds are on by default.
 */
export const soundSettings = (on: boolean) =>
  ({
    sound: { type: 'switch', def: on, label: 'common.sound' },
    vol: { type: 'number', def: 80, min: 0, max: 100, label: 'common.vol' },
  }) as const;
