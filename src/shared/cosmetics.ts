/*
 * The cosmetics that streamers can buy in the shop and wear. To add one, write its line here: the launcher,
 * the widgets and the simulated shop take everything from these tables. `cosmetics.test.ts` reports what else
 * a cosmetic needs, such as its text.
 *
 * The ids consist of a kind, a colon and a name, such as `frame:gold`. Accounts and scenes store them, so
 * don't change them.
 */

type CosmeticId = string;

/** The colors of names in the chat. */
export const NAME_COLOURS: ReadonlyMap<CosmeticId, string> = new Map([
  ['name:ember', '#ff8a3d'],
  ['name:sky', '#5cc8ff'],
  ['name:mint', '#4ade80'],
  ['name:violet', '#b18bff'],
  ['name:rose', '#ff6b9d'],
  ['name:gold', '#ffd166'],
]);

/** The colors of the ring around a profile picture. */
export const AVATAR_FRAMES: ReadonlyMap<CosmeticId, string> = new Map([
  ['frame:gold', '#ffd166'],
  ['frame:flame', '#ff8a3d'],
  ['frame:ice', '#7dd3fc'],
  ['frame:violet', '#b18bff'],
  ['frame:legend', '#f5f5f5'],
  ['frame:puddle', '#2ee6d6'],
]);

/** Titles, which are shown next to a name in the chat. */
export const TITLES: readonly CosmeticId[] = [
  'title:night-owl',
  'title:hype',
  'title:gift-magnet',
  'title:chill',
  'title:speedrunner',
  'title:game-maker',
  'title:unstoppable',
];

interface LauncherTheme {
  /**
   * The background colors of the window, its left column, its cards and its fields, each as red, green and
   * blue: "10 13 24". The style sheet adds the opacity.
   */
  stage: string;
  rail: string;
  panel: string;
  inset: string;
  /** The color that represents the theme in the shop. */
  swatch: string;
}

/** The themes of the launcher. */
export const THEMES: ReadonlyMap<CosmeticId, LauncherTheme> = new Map<CosmeticId, LauncherTheme>([
  [
    'theme:midnight',
    { stage: '10 13 24', rail: '15 20 36', panel: '20 27 46', inset: '11 15 28', swatch: '#1b2a4a' },
  ],
  [
    'theme:plum',
    { stage: '17 11 20', rail: '24 16 29', panel: '31 21 37', inset: '18 12 22', swatch: '#3a1f45' },
  ],
  [
    'theme:forest',
    { stage: '10 16 13', rail: '15 23 19', panel: '20 30 25', inset: '11 18 14', swatch: '#1d3a2c' },
  ],
  [
    'theme:ember',
    { stage: '18 12 10', rail: '26 17 14', panel: '34 23 18', inset: '20 13 11', swatch: '#45261b' },
  ],
]);

/**
 * The accent colors of the widgets' skins. The part of the id after the colon is the value in a widget's URL.
 * The other colors of a skin are in `src/overlays/kit/look/skins.css`.
 */
export const SKIN_ACCENTS: ReadonlyMap<CosmeticId, string> = new Map([
  ['skin:gold', '#ffd166'],
  ['skin:candy', '#ff8fc7'],
  ['skin:midnight', '#8c9cff'],
]);
export const SKIN_IDS: readonly CosmeticId[] = [...SKIN_ACCENTS.keys()];

export const listCosmeticIds = (): readonly CosmeticId[] => [
  ...NAME_COLOURS.keys(),
  ...AVATAR_FRAMES.keys(),
  ...TITLES,
  ...THEMES.keys(),
  ...SKIN_IDS,
];
