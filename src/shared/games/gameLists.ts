// Lists of games in the order in which they are shown. Facts about a single game are in `GAMES`. New games are
// listed after these by themselves. Only a game with overlays of its own must be added here, to
// `STUDIO_OVERLAY_GAMES`.

import { type Game, GAMES } from './games.ts';

/** Returns the ids of the games: first these in their order, then all others in the order of `games`. */
function listIds(games: readonly Game[], firstIds: readonly string[]): readonly string[] {
  const ids = games.map(({ id }) => id);
  return [...firstIds.filter((id) => ids.includes(id)), ...ids.filter((id) => !firstIds.includes(id))];
}

const findHandsFreeGames = (mode: Game['handsFreeMode']) =>
  GAMES.filter(({ tags, handsFreeMode }) => tags?.includes('hands-free') && handsFreeMode === mode);

/**
 * The order of the store's games: first those that the web service lists, then these games, then all others.
 */
export const BUILT_IN_GAMES = [
  'quiet-corridors',
  'trim-the-lot',
  'coat-the-lot',
  'glint-trail',
  'buff-the-lot',
  'ladle-the-lot',
  'swab-the-lot',
  'quick-spark',
  'blast-trek',
  'sip-the-lot',
  'tack-the-lot',
  'reap-the-lot',
  'wild-gander',
  'bubble-tub',
  'soak-circuit',
  'till-the-lot',
  'sleepy-jesters',
  'giant-kicker',
] as const;

/**
 * The store has two rows of games that run without the streamer. In the games of this row, the viewers play
 * with their gifts.
 */
export const HANDS_FREE_VIEWER_RUN = listIds(findHandsFreeGames('runs'), [
  'brick-fiesta',
  'pick-a-side',
  'trivia-comet',
  'spiral-plunge-versus',
  'ram-rodeo',
  'barricade-night',
  'ollies-stack-versus',
  'kite-loop-versus',
  'span-scramble',
]);

/** The second row of games that run without the streamer. These games can play by themselves (autoplay). */
export const HANDS_FREE_AUTOPLAY = listIds(findHandsFreeGames('autoplay'), [
  'spiral-plunge',
  'throng-trot',
  'wobble-wagon',
  'ollies-stack',
  'kite-loop',
  'dawnrun-town',
  'pixie-climb',
  'chalk-chaos',
]);

/** The "top earners" that are shown until the real figures have loaded. */
export const TOP_EARNER_FALLBACK = [
  'ollies-stack',
  'kite-loop',
  'chalk-chaos',
  'pixie-climb',
  'cube-meld',
  'wire-snip',
] as const;

/** The first games in Studio's list. `custom` is the scene that belongs to no game. */
export const STUDIO_CORE_GAMES: readonly string[] = [
  'custom',
  'span-scramble',
  'chalk-chaos',
  'wire-snip',
  'kite-loop',
  'pixie-climb',
  'halo-stairs',
  'cube-meld',
  'crayon-bounce',
  'dawnrun-town',
  'ollies-stack',
  'ollies-stack-versus',
  'kite-loop-versus',
  'coin-ledger',
  'soak-circuit',
];

/** The games whose overlays can be added in Studio. Playground's are only shown while it is installed. */
export const STUDIO_OVERLAY_GAMES = [
  'wire-snip',
  'pixie-climb',
  'cube-meld',
  'chalk-chaos',
  'ollies-stack',
  'halo-stairs',
  'span-scramble',
  'dawnrun-town',
  'ollies-stack-versus',
  'kite-loop-versus',
  'playground',
] as const;

/** The streamer can always choose these games in a widget's settings. */
export const ALWAYS_WIDGET_GAMES: readonly string[] = ['crosswalk-caper', 'playground'];

/** Studio lists these two games in the opposite order of `GAMES`. */
const SWAPPED_IN_STUDIO = new Map([
  ['tile-tabby', 'cottage-jam'],
  ['cottage-jam', 'tile-tabby'],
]);

/** Further games in Studio's list. A game is only shown if the web service lists it. */
export const STUDIO_MORE_GAMES: readonly string[] = GAMES.filter(
  ({ id, hasNoStudioButton }) =>
    !hasNoStudioButton && !STUDIO_CORE_GAMES.includes(id) && !ALWAYS_WIDGET_GAMES.includes(id),
).map(({ id }) => SWAPPED_IN_STUDIO.get(id) ?? id);

/**
 * The streamer can't choose these games in a widget's settings: they have no actions that a widget could
 * fire.
 */
export const NO_WIDGET_GAMES = ['custom', 'coin-ledger'] as const;

/** The games in the order in which Studio's sticker picker lists them. */
export const STICKER_PICKER_GAMES = listIds(GAMES, [
  'wire-snip',
  'halo-stairs',
  'ollies-stack',
  'ollies-stack-versus',
  'kite-loop',
  'kite-loop-versus',
  'pixie-climb',
  'cube-meld',
  'span-scramble',
  'dawnrun-town',
  'crosswalk-caper',
  'crayon-bounce',
  'chalk-chaos',
  'wobble-wagon',
  'ram-rodeo',
  'throng-trot',
  'barricade-night',
  'spiral-plunge',
  'spiral-plunge-versus',
  'chow-the-orca',
  'kite-tally',
  'thimble-straw',
  'pick-a-side',
  'trivia-comet',
  'brick-fiesta',
  'labyrinth-gobbler',
  'stop-go-sprint',
  'plotter-pal',
  'inkwell',
  'banner-glide',
  'cloud-spire',
  'mind-chain',
  'glint-trail',
  'molten-spring',
  'still-water',
  'sleepy-jesters',
  'gourd-burst',
  'tile-tabby',
  'cottage-jam',
  'shelf-sweep',
  'bubble-tub',
  'no-shatter',
  'lawn-feud',
  'crate-tipper',
  'vault-grab',
  'cut-the-lot',
  'till-the-lot',
  'buff-the-lot',
  'tack-the-lot',
  'wild-gander',
  'reap-the-lot',
  'swab-the-lot',
  'ladle-the-lot',
  'trim-the-lot',
  'coat-the-lot',
  'sip-the-lot',
]);
