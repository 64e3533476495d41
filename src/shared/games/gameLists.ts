// Lists whose order is shown to the streamer. What is only true or false of a game stands in its row of GAMES.

/** They lead the store's games that the web service doesn't list; the others follow in their own order. */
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

/** The store's hands-free row: games that the viewers run. */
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

/** The store's hands-free row: games that play themselves. */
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

/** The top earners while no figures have arrived. */
export const TOP_EARNER_FALLBACK = [
  'ollies-stack',
  'kite-loop',
  'chalk-chaos',
  'pixie-climb',
  'cube-meld',
  'wire-snip',
] as const;

/** Studio's first game list; `custom` is the scene that belongs to no game. */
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

/** Studio's further games, each offered while the web service lists it. */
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

/** Games whose overlays Studio's library offers; the last one only while it is installed. */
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

/** Added to a widget's choice of games when missing. */
export const ALWAYS_WIDGET_GAMES = ['crosswalk-caper', 'playground'] as const;

/** Never among them: no widget can fire anything there. */
export const NO_WIDGET_GAMES = ['custom', 'coin-ledger'] as const;
