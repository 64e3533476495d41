// Lists of games in the order in which they are shown. Facts about a single game are in `GAMES`.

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
export const HANDS_FREE_VIEWER_RUN = [
  'brick-fiesta',
  'pick-a-side',
  'trivia-comet',
  'spiral-plunge-versus',
  'ram-rodeo',
  'barricade-night',
  'ollies-stack-versus',
  'kite-loop-versus',
  'span-scramble',
] as const;

/** The second row of games that run without the streamer. These games can play by themselves (autoplay). */
export const HANDS_FREE_AUTOPLAY = [
  'spiral-plunge',
  'throng-trot',
  'wobble-wagon',
  'ollies-stack',
  'kite-loop',
  'dawnrun-town',
  'pixie-climb',
  'chalk-chaos',
] as const;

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
export const STUDIO_CORE_GAMES = [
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
] as const;

/** Further games in Studio's list. A game is only shown if the web service lists it. */
export const STUDIO_MORE_GAMES = [
  'wobble-wagon',
  'ram-rodeo',
  'throng-trot',
  'barricade-night',
  'spiral-plunge',
  'chow-the-orca',
  'kite-tally',
  'thimble-straw',
  'pick-a-side',
  'trivia-comet',
  'spiral-plunge-versus',
  'brick-fiesta',
  'labyrinth-gobbler',
  'stop-go-sprint',
  'plotter-pal',
  'inkwell',
  'banner-glide',
  'cloud-spire',
  'mind-chain',
  'molten-spring',
  'glint-trail',
  'still-water',
  'gourd-burst',
  'cottage-jam',
  'tile-tabby',
  'shelf-sweep',
  'no-shatter',
  'lawn-feud',
  'crate-tipper',
  'vault-grab',
  'cut-the-lot',
  'sleepy-jesters',
  'till-the-lot',
  'giant-kicker',
  'bubble-tub',
  'tack-the-lot',
  'wild-gander',
  'reap-the-lot',
  'swab-the-lot',
  'ladle-the-lot',
  'buff-the-lot',
  'coat-the-lot',
  'trim-the-lot',
  'sip-the-lot',
  'quick-spark',
  'pony-derby',
  'rail-rumble',
  'twin-stacks',
  'blast-trek',
  'quiet-corridors',
] as const;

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
export const ALWAYS_WIDGET_GAMES = ['crosswalk-caper', 'playground'] as const;

/**
 * The streamer can't choose these games in a widget's settings: they have no actions that a widget could
 * fire.
 */
export const NO_WIDGET_GAMES = ['custom', 'coin-ledger'] as const;
