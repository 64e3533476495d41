/*
 * Compares the parts that the games need with those that exist. Both are written in the same way,
 * as a path or as "path: key", so a change to this notation must be made on both sides.
 * `listParts` derives the needed parts from a game's id, actions and stickers, while
 * `existingParts` collects the others from the folders and the English texts. One test reports
 * what is missing, and another what is left over. The last two check the records in `GAMES`
 * themselves.
 */
import { expect, test } from 'vitest';
import { builtInActions, customAnimations } from '../actions/builtInActions.ts';
import { actionStickers, STAR_STICKER, stickerChoices } from '../actions/stickers.ts';
import { isRecord } from '../fields.ts';
import { GAME_DESCRIPTIONS } from './descriptions.ts';
import { type Game, GAMES } from './games.ts';

/** Coin Ledger only counts gifts, games of Playground bring their own actions, and Puddle Talk is a chat. */
const GAMES_WITHOUT_ACTIONS = ['coin-ledger', 'playground', 'puddle-talk'];
/** Each stream looks different in these. */
const GAMES_WITHOUT_SCREENSHOTS = ['playground', 'puddle-talk'];
/** The tutorial shows the spotlight. */
const STICKERS_WITHOUT_GAME = [STAR_STICKER, 'stickers/brick-fiesta/spotlight.png'];

const DESCRIPTIONS = 'src/shared/games/descriptions.ts';
const STORE_TEXTS = 'src/renderer/src/i18n/en/store.json';
const ACTION_TEXTS = 'src/renderer/src/i18n/en/actions.json';

/**
 * Takes the place of the translation function and returns the key itself, so that `listParts` can
 * tell from a sticker's label which text it needs. `has` accepts every key except an empty one,
 * whether or not its text exists.
 */
const t = Object.assign((key: string) => key, { has: (key: string): key is string => key !== '' });

/** Everything that a game needs, besides its record in `games.ts`: files, and keys in files. */
function listParts({ id }: Game): string[] {
  // The names of the covers have no hyphens: "kite-loop" becomes "kiteloop".
  const cover = `src/renderer/src/assets/games/${id.replaceAll('-', '')}`;
  const choices = stickerChoices(t, id);
  const stickers = [...(actionStickers.get(id)?.values() ?? []), ...choices.map(({ src }) => src)];
  // Labels start with "actions.", but the keys inside `actions.json` don't:
  // "actions.stickers.star" would become "stickers.star".
  const stickerTexts = choices
    .map(({ label }) => label.replace('actions.', ''))
    .filter((key) => key.startsWith('stickers.'));
  const actionTexts = [
    ...(builtInActions.get(id) ?? []).map((action) => `games.${id}.${action.id}`),
    ...(customAnimations.get(id) ?? []).map((animation) => `animations.${id}.${animation.id}`),
  ];
  return [
    ...(GAMES_WITHOUT_ACTIONS.includes(id) ? [] : [`src/shared/actions/games/${id}.ts`]),
    `${DESCRIPTIONS}: ${id}`,
    `${STORE_TEXTS}: games.${id}.about`,
    `${STORE_TEXTS}: games.${id}.features`,
    ...actionTexts.flatMap((key) => [`${ACTION_TEXTS}: ${key}.label`, `${ACTION_TEXTS}: ${key}.description`]),
    ...stickerTexts.map((key) => `${ACTION_TEXTS}: ${key}`),
    `art/games/sheets/${id}.ts`,
    ...new Set(stickers.map((sticker) => `src/overlays/${sticker}`)),
    `${cover}-horizontal.webp`,
    `${cover}-vertical.webp`,
    ...(GAMES_WITHOUT_SCREENSHOTS.includes(id) ? [] : [1, 2, 3]).map(
      (number) => `src/renderer/src/assets/screenshots/${id}-${number}.jpg`,
    ),
  ];
}

/** Returns the keys of all texts and lists of texts: `games.kite-loop.about`. */
const listKeys = (value: unknown, key: string): string[] =>
  isRecord(value)
    ? Object.entries(value).flatMap(([name, inner]) => listKeys(inner, `${key}.${name}`))
    : [key];

const englishTexts = import.meta.glob<Record<string, unknown>>(
  '/src/renderer/src/i18n/en/{store,actions}.json',
  {
    eager: true,
    import: 'default',
  },
);
/**
 * The globs return paths such as "/src/…", so `slice(1)` removes the slash to match `listParts`.
 * Without the default {}, a file that lacks `animations` or `stickers` would add the bare group
 * name as a key, and the test for leftovers would report it. The second glob isn't eager, because
 * only the file names matter.
 */
const existingParts = new Set([
  ...Object.keys(GAME_DESCRIPTIONS).map((id) => `${DESCRIPTIONS}: ${id}`),
  ...Object.entries(englishTexts).flatMap(([file, { games, animations = {}, stickers = {} }]) =>
    Object.entries({ games, animations, stickers })
      .flatMap(([group, texts]) => listKeys(texts, group))
      .map((key) => `${file.slice(1)}: ${key}`),
  ),
  ...Object.keys(
    import.meta.glob([
      '/src/shared/actions/games/*.ts',
      '/art/games/sheets/*.ts',
      '/src/overlays/stickers/*/*.png',
      '/src/renderer/src/assets/{games,screenshots}/*',
    ]),
    // Only the covers of Ollie's Stack have a longer name than the game's id.
  ).map((file) => file.slice(1).replace('olliesstack-summer', 'olliesstack')),
]);

/** The folders in `art/games` that contain the drawings for these pictures. */
const DRAWINGS = Object.entries({
  'src/overlays/stickers/': 'stickers',
  'src/renderer/src/assets/games/': 'covers',
  'src/renderer/src/assets/screenshots/': 'shots',
});

test('every game has everything that it needs', () => {
  const missingParts = GAMES.flatMap((game) =>
    listParts(game)
      .filter((part) => !existingParts.has(part))
      .map((part) => {
        // Only pictures have a folder of drawings. For other parts, `folder` is undefined and the
        // message is just the part.
        const [, folder] = DRAWINGS.find(([pictures]) => part.startsWith(pictures)) ?? [];
        return folder
          ? `${part}: draw it in art/games/${folder}/${game.id}.ts, then run: npm run art -- ${game.id}`
          : part;
      }),
  );
  expect(missingParts, 'Missing').toEqual([]);
});

test('nothing is left of a game, action or animation that no longer exists', () => {
  // The stickers without a game must be added here, or the test would ask to delete them.
  const neededParts = new Set([
    ...GAMES.flatMap(listParts),
    ...STICKERS_WITHOUT_GAME.map((sticker) => `src/overlays/${sticker}`),
  ]);
  const unneededParts = [...existingParts].filter((part) => !neededParts.has(part));
  expect(
    unneededParts,
    'Delete these, or restore the action to which they belong. Streamers lose their settings for an action that is removed or renamed',
  ).toEqual([]);
});

test('no two games have the same id, title or executable', () => {
  for (const field of ['id', 'title', 'executable'] as const) {
    const values = GAMES.map((game) => game[field]);
    // Keeps each value that has occurred before: in "a, b, a", the last one has index 2, but
    // `indexOf` returns 0.
    expect(
      values.filter((value, index) => values.indexOf(value) !== index),
      `Two games in src/shared/games/games.ts have the same ${field}`,
    ).toEqual([]);
  }
});

test("each game that the store calls hands-free has a mode, so that the store shows TikTok's rules for it", () => {
  // Without a mode, such a game would also be in neither of the store's two hands-free rows,
  // because `gameLists.ts` selects them by mode. The reverse is allowed: `wire-snip` has a mode,
  // but not the tag.
  const gamesWithoutMode = GAMES.filter(
    ({ tags, handsFreeMode }) => tags?.includes('hands-free') && !handsFreeMode,
  );
  expect(
    gamesWithoutMode.map(({ id }) => id),
    'Set handsFreeMode in src/shared/games/games.ts',
  ).toEqual([]);
});
