/** The settings for a widget's sounds. The kit applies them, so the widget doesn't have to read them. */
export const createSoundSettings = (isOnByDefault: boolean) =>
  ({
    sound: { type: 'switch', def: isOnByDefault, label: 'common.sound' },
    vol: { type: 'number', def: 80, min: 0, max: 100, label: 'common.vol' },
  }) as const;
