/** The switch and the volume of a widget's own cues, which the kit applies. */
export const soundSettings = (on: boolean) =>
  ({
    sound: { type: 'switch', def: on, label: 'common.sound' },
    vol: { type: 'number', def: 80, min: 0, max: 100, label: 'common.vol' },
  }) as const;
