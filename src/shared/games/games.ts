/** The genres in the store. */
export type GameCategory = 'Action' | 'Arcade' | 'Casual' | 'Party' | 'Puzzle';

/** The store's filters by the way in which viewers take part. `storeGame.ts` contains their texts. */
export type GameTag = 'team-battle' | 'help-or-sabotage' | 'all-out-chaos' | 'hands-free';

type PlayedByViewersGifts = 'runs';
type PlaysByItself = 'autoplay';

/** Everything that the launcher knows about an installable game. Set an optional field only if it applies. */
export interface Game {
  /** Lower-case words with hyphens. Don't change it later: streamers' settings contain it. */
  id: string;
  title: string;
  category: GameCategory;
  /**
   * The name of the game's executable. This is a copy of the launcher's executable, so that streaming
   * software lists the game under its own name.
   */
  executable: string;
  /**
   * The planned day of the game's release, as "YYYY-MM-DD". The store calls the game new for a while after it.
   * Null for games that are never called new.
   */
  releaseDate: string | null;
  /** The store's filters that show the game. */
  tags?: readonly GameTag[];
  /**
   * Set if the store must show TikTok's rules for games that run without the streamer. "runs": the viewers'
   * gifts play the game. "autoplay": the game can play by itself.
   */
  handsFreeMode?: PlayedByViewersGifts | PlaysByItself;
  /**
   * The highest amount that streamers can choose for an action, if it isn't 1,000,000. Set it if the game can't
   * handle more.
   */
  maxActionAmount?: number;
  /**
   * "damage" increases the number on the screen, and "heal" reduces it. For games in which the number counts
   * something bad, such as dirt.
   */
  damageIncreasesNumberOnScreen?: true;
  /**
   * The game has two teams. Action ids that end in "_a" belong to team 1, those that end in "_b" to team 2.
   */
  hasTwoTeams?: true;
  /** The game has two towers. If one is destroyed, viewers can restore it. */
  hasTowerDuel?: true;
  /** The game may use the microphone. */
  usesMicrophone?: true;
  /** The page of the game's gift window. Streaming software can record this window beside the game's. */
  giftWindowPage?: string;
  /** Shown at the top of the store. */
  featured?: true;
  /** Never shown as new or featured, and listed after the other games. */
  quiet?: true;
  /** No longer in the store. Streamers who have the game can still play it. */
  retired?: true;
  /**
   * Shown in the store even if the web service doesn't list the game. Only for the oldest games: the web
   * service decides when a new one appears.
   */
  isAlwaysInStore?: true;
  /** Studio can't edit scenes for the game. So the game's page has no button that opens Studio. */
  hasNoStudioButton?: true;
  /**
   * The game always gets its gifts, likes and follows from the launcher. All other games get them directly
   * from the realtime server while the server relays the stream.
   */
  getsGiftsFromLauncher?: true;
}

/**
 * Every installable game. Add a new one at the end: the list of installed games and the list of updates keep
 * this order.
 */
export const GAMES: readonly Game[] = [
  {
    id: 'wire-snip',
    title: 'SNIP!',
    category: 'Puzzle',
    executable: 'Snip.exe',
    giftWindowPage: 'wire-snip/inventory.html',
    releaseDate: '2026-04-06',
    retired: true,
    handsFreeMode: 'autoplay',
    isAlwaysInStore: true,
  },
  {
    id: 'pixie-climb',
    title: 'Pixie Climb',
    category: 'Arcade',
    executable: 'PixieClimb.exe',
    releaseDate: '2026-04-10',
    handsFreeMode: 'autoplay',
    tags: ['help-or-sabotage', 'hands-free'],
    maxActionAmount: 1000,
    isAlwaysInStore: true,
  },
  {
    id: 'cube-meld',
    title: 'Cube Meld',
    category: 'Puzzle',
    executable: 'CubeMeld.exe',
    releaseDate: '2026-05-03',
    tags: ['help-or-sabotage'],
    maxActionAmount: 500,
    isAlwaysInStore: true,
  },
  {
    id: 'chalk-chaos',
    title: 'Chalk Chaos',
    category: 'Casual',
    executable: 'ChalkChaos.exe',
    releaseDate: '2026-07-05',
    handsFreeMode: 'autoplay',
    tags: ['help-or-sabotage', 'hands-free'],
    isAlwaysInStore: true,
  },
  {
    id: 'ollies-stack',
    title: "Ollie's Stack",
    category: 'Arcade',
    executable: 'OlliesStack.exe',
    releaseDate: '2026-07-20',
    handsFreeMode: 'autoplay',
    tags: ['help-or-sabotage', 'hands-free'],
    isAlwaysInStore: true,
  },
  {
    id: 'kite-loop',
    title: 'Kite Loop',
    category: 'Arcade',
    executable: 'KiteLoop.exe',
    releaseDate: '2026-07-28',
    handsFreeMode: 'autoplay',
    tags: ['help-or-sabotage', 'hands-free'],
    isAlwaysInStore: true,
  },
  {
    id: 'halo-stairs',
    title: 'Halo Stairs',
    category: 'Action',
    executable: 'HaloStairs.exe',
    releaseDate: '2026-08-05',
    handsFreeMode: 'autoplay',
    tags: ['all-out-chaos'],
    isAlwaysInStore: true,
  },
  {
    id: 'span-scramble',
    title: 'Span Scramble',
    category: 'Action',
    executable: 'SpanScramble.exe',
    releaseDate: '2026-08-10',
    hasTwoTeams: true,
    handsFreeMode: 'runs',
    tags: ['team-battle', 'hands-free'],
    isAlwaysInStore: true,
  },
  {
    id: 'dawnrun-town',
    title: 'Dawnrun Town',
    category: 'Action',
    executable: 'DawnrunTown.exe',
    releaseDate: '2026-08-13',
    handsFreeMode: 'autoplay',
    tags: ['help-or-sabotage', 'hands-free'],
    maxActionAmount: 250000,
    isAlwaysInStore: true,
  },
  {
    id: 'crayon-bounce',
    title: 'Crayon Bounce',
    category: 'Arcade',
    executable: 'CrayonBounce.exe',
    releaseDate: '2026-08-21',
    tags: ['help-or-sabotage'],
    maxActionAmount: 250000,
    isAlwaysInStore: true,
  },
  {
    id: 'crosswalk-caper',
    title: 'Crosswalk Caper',
    category: 'Arcade',
    executable: 'CrosswalkCaper.exe',
    releaseDate: '2026-08-26',
    maxActionAmount: 250000,
    isAlwaysInStore: true,
  },
  {
    id: 'ollies-stack-versus',
    title: "Ollie's Stack Versus",
    category: 'Arcade',
    featured: true,
    executable: 'OlliesStackVersus.exe',
    releaseDate: '2026-08-22',
    hasTowerDuel: true,
    hasTwoTeams: true,
    handsFreeMode: 'runs',
    tags: ['team-battle', 'hands-free'],
    maxActionAmount: 100000,
    isAlwaysInStore: true,
  },
  {
    id: 'kite-loop-versus',
    title: 'Kite Loop Versus',
    category: 'Arcade',
    executable: 'KiteLoopVersus.exe',
    releaseDate: '2026-08-31',
    hasTowerDuel: true,
    hasTwoTeams: true,
    handsFreeMode: 'runs',
    tags: ['team-battle', 'hands-free'],
    isAlwaysInStore: true,
  },
  {
    id: 'coin-ledger',
    title: 'Coin Ledger',
    category: 'Casual',
    executable: 'CoinLedger.exe',
    releaseDate: '2026-09-24',
    isAlwaysInStore: true,
  },
  {
    id: 'playground',
    title: 'Zanderloop Playground',
    category: 'Party',
    featured: true,
    executable: 'Playground.exe',
    releaseDate: '2026-09-28',
    handsFreeMode: 'autoplay',
    hasNoStudioButton: true,
  },
  {
    id: 'wobble-wagon',
    title: 'Wobble Wagon',
    category: 'Action',
    featured: true,
    executable: 'WobbleWagon.exe',
    releaseDate: '2026-09-29',
    handsFreeMode: 'autoplay',
    tags: ['hands-free'],
  },
  {
    id: 'ram-rodeo',
    title: 'Ram Rodeo',
    category: 'Action',
    executable: 'RamRodeo.exe',
    releaseDate: '2026-09-29',
    handsFreeMode: 'runs',
    tags: ['hands-free'],
  },
  {
    id: 'throng-trot',
    title: 'Throng Trot',
    category: 'Action',
    executable: 'ThrongTrot.exe',
    releaseDate: '2026-09-30',
    handsFreeMode: 'autoplay',
    tags: ['help-or-sabotage', 'hands-free'],
  },
  {
    id: 'barricade-night',
    title: 'Barricade Night',
    category: 'Action',
    executable: 'BarricadeNight.exe',
    releaseDate: '2026-09-30',
    handsFreeMode: 'runs',
    tags: ['help-or-sabotage', 'hands-free'],
  },
  {
    id: 'spiral-plunge',
    title: 'Spiral Plunge',
    category: 'Arcade',
    executable: 'SpiralPlunge.exe',
    releaseDate: '2026-09-30',
    handsFreeMode: 'autoplay',
    tags: ['help-or-sabotage', 'hands-free'],
  },
  {
    id: 'chow-the-orca',
    title: 'Chow the Orca',
    category: 'Arcade',
    executable: 'ChowTheOrca.exe',
    releaseDate: '2026-10-07',
    handsFreeMode: 'autoplay',
    tags: ['help-or-sabotage'],
  },
  {
    id: 'kite-tally',
    title: 'Kite Tally',
    category: 'Arcade',
    executable: 'KiteTally.exe',
    releaseDate: '2026-10-15',
    handsFreeMode: 'autoplay',
    tags: ['help-or-sabotage'],
  },
  {
    id: 'thimble-straw',
    title: 'Thimble in the Straw',
    category: 'Casual',
    executable: 'ThimbleStraw.exe',
    releaseDate: '2026-10-15',
    handsFreeMode: 'autoplay',
    tags: ['help-or-sabotage'],
  },
  {
    id: 'pick-a-side',
    title: 'Pick a Side',
    category: 'Party',
    featured: true,
    executable: 'PickASide.exe',
    releaseDate: '2026-10-17',
    handsFreeMode: 'runs',
    tags: ['hands-free'],
  },
  {
    id: 'trivia-comet',
    title: 'Trivia Comet',
    category: 'Party',
    executable: 'TriviaComet.exe',
    releaseDate: '2026-10-17',
    handsFreeMode: 'runs',
    tags: ['hands-free'],
    maxActionAmount: 15,
  },
  {
    id: 'spiral-plunge-versus',
    title: 'Spiral Plunge Versus',
    category: 'Arcade',
    executable: 'SpiralPlungeVersus.exe',
    releaseDate: '2026-10-17',
    hasTwoTeams: true,
    handsFreeMode: 'runs',
    tags: ['team-battle', 'hands-free'],
  },
  {
    id: 'brick-fiesta',
    title: 'Brick Fiesta',
    category: 'Casual',
    executable: 'BrickFiesta.exe',
    releaseDate: '2026-10-18',
    handsFreeMode: 'runs',
    tags: ['hands-free'],
  },
  {
    id: 'labyrinth-gobbler',
    title: 'Labyrinth Gobbler',
    category: 'Arcade',
    executable: 'LabyrinthGobbler.exe',
    releaseDate: '2026-10-18',
    handsFreeMode: 'runs',
  },
  {
    id: 'stop-go-sprint',
    title: 'Stop Go Sprint',
    category: 'Action',
    executable: 'StopGoSprint.exe',
    releaseDate: '2026-10-18',
    handsFreeMode: 'runs',
  },
  {
    id: 'plotter-pal',
    title: 'Plotter Pal',
    category: 'Casual',
    executable: 'PlotterPal.exe',
    releaseDate: '2026-10-18',
    handsFreeMode: 'runs',
  },
  {
    id: 'inkwell',
    title: 'Inkwell',
    category: 'Casual',
    executable: 'Inkwell.exe',
    releaseDate: '2026-10-25',
    handsFreeMode: 'runs',
  },
  {
    id: 'banner-glide',
    title: 'Banner Glide',
    category: 'Party',
    executable: 'BannerGlide.exe',
    releaseDate: '2026-10-26',
    handsFreeMode: 'runs',
    maxActionAmount: 100,
  },
  {
    id: 'cloud-spire',
    title: 'Cloud Spire',
    category: 'Arcade',
    executable: 'CloudSpire.exe',
    releaseDate: '2026-10-27',
    handsFreeMode: 'autoplay',
  },
  {
    id: 'mind-chain',
    title: 'Mind Chain',
    category: 'Party',
    executable: 'MindChain.exe',
    releaseDate: '2026-10-27',
    handsFreeMode: 'runs',
    maxActionAmount: 50,
  },
  {
    id: 'molten-spring',
    title: 'Molten Spring',
    category: 'Action',
    executable: 'MoltenSpring.exe',
    releaseDate: '2026-10-28',
    handsFreeMode: 'runs',
  },
  {
    id: 'glint-trail',
    title: 'Glint Trail',
    category: 'Casual',
    executable: 'GlintTrail.exe',
    releaseDate: '2026-12-15',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
  },
  {
    id: 'still-water',
    title: 'Still Water',
    category: 'Action',
    executable: 'StillWater.exe',
    releaseDate: '2026-11-01',
    maxActionAmount: 49,
  },
  {
    id: 'puddle-talk',
    title: 'Puddle Talk',
    category: 'Party',
    executable: 'PuddleTalk.exe',
    releaseDate: '2026-10-28',
    handsFreeMode: 'runs',
    hasNoStudioButton: true,
    getsGiftsFromLauncher: true,
  },
  {
    id: 'gourd-burst',
    title: 'Gourd Burst',
    category: 'Party',
    executable: 'GourdBurst.exe',
    releaseDate: '2026-11-01',
    handsFreeMode: 'runs',
  },
  {
    id: 'tile-tabby',
    title: 'Tile Tabby',
    category: 'Casual',
    executable: 'TileTabby.exe',
    releaseDate: '2026-11-06',
    handsFreeMode: 'runs',
  },
  {
    id: 'cottage-jam',
    title: 'Cottage in a Jam',
    category: 'Puzzle',
    executable: 'CottageJam.exe',
    releaseDate: '2026-11-06',
    handsFreeMode: 'autoplay',
  },
  {
    id: 'shelf-sweep',
    title: 'Shelf Sweep',
    category: 'Casual',
    executable: 'ShelfSweep.exe',
    releaseDate: '2026-11-07',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 9999999,
  },
  {
    id: 'no-shatter',
    title: 'No Shatter!',
    category: 'Puzzle',
    featured: true,
    executable: 'NoShatter.exe',
    releaseDate: '2026-11-19',
    handsFreeMode: 'autoplay',
    maxActionAmount: 100000,
  },
  {
    id: 'lawn-feud',
    title: 'Lawn Feud',
    category: 'Action',
    executable: 'LawnFeud.exe',
    releaseDate: '2026-11-19',
    handsFreeMode: 'runs',
  },
  {
    id: 'crate-tipper',
    title: 'Crate Tipper',
    category: 'Action',
    executable: 'CrateTipper.exe',
    releaseDate: '2026-11-19',
    handsFreeMode: 'autoplay',
    maxActionAmount: 50,
  },
  {
    id: 'vault-grab',
    title: 'Vault Grab',
    category: 'Casual',
    executable: 'VaultGrab.exe',
    releaseDate: '2026-11-16',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99999990,
  },
  {
    id: 'cut-the-lot',
    title: 'Cut the Lot',
    category: 'Casual',
    executable: 'CutTheLot.exe',
    releaseDate: '2026-11-21',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'sleepy-jesters',
    title: 'Sleepy Jesters',
    category: 'Action',
    executable: 'SleepyJesters.exe',
    releaseDate: '2026-11-23',
    maxActionAmount: 49,
  },
  {
    id: 'till-the-lot',
    title: 'Till the Lot',
    category: 'Casual',
    executable: 'TillTheLot.exe',
    releaseDate: '2026-11-24',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'giant-kicker',
    title: 'Giant Kicker',
    category: 'Action',
    executable: 'GiantKicker.exe',
    releaseDate: '2026-11-23',
    handsFreeMode: 'autoplay',
    maxActionAmount: 100000,
  },
  {
    id: 'soak-circuit',
    title: 'Soak Circuit',
    category: 'Action',
    executable: 'SoakCircuit.exe',
    releaseDate: '2026-11-27',
    maxActionAmount: 50,
    isAlwaysInStore: true,
  },
  {
    id: 'bubble-tub',
    title: 'Bubble Tub Bonanza',
    category: 'Casual',
    executable: 'BubbleTub.exe',
    releaseDate: '2026-11-27',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 9999999,
  },
  {
    id: 'tack-the-lot',
    title: 'Tack the Lot',
    category: 'Casual',
    executable: 'TackTheLot.exe',
    releaseDate: '2026-12-03',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'wild-gander',
    title: 'Wild Gander',
    category: 'Casual',
    executable: 'WildGander.exe',
    releaseDate: '2026-12-01',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'reap-the-lot',
    title: 'Reap the Lot',
    category: 'Casual',
    executable: 'ReapTheLot.exe',
    releaseDate: '2026-12-12',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'swab-the-lot',
    title: 'Swab the Lot',
    category: 'Casual',
    executable: 'SwabTheLot.exe',
    releaseDate: '2026-12-03',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'ladle-the-lot',
    title: 'Ladle the Lot',
    category: 'Casual',
    executable: 'LadleTheLot.exe',
    releaseDate: '2026-12-11',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'buff-the-lot',
    title: 'Buff the Lot',
    category: 'Casual',
    executable: 'BuffTheLot.exe',
    releaseDate: '2026-12-12',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'coat-the-lot',
    title: 'Coat the Lot',
    category: 'Casual',
    executable: 'CoatTheLot.exe',
    releaseDate: '2026-12-06',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'trim-the-lot',
    title: 'Trim the Lot',
    category: 'Casual',
    executable: 'TrimTheLot.exe',
    releaseDate: '2026-12-09',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'sip-the-lot',
    title: 'Sip the Lot',
    category: 'Casual',
    executable: 'SipTheLot.exe',
    releaseDate: '2026-12-03',
    damageIncreasesNumberOnScreen: true,
    handsFreeMode: 'autoplay',
    maxActionAmount: 99000000000,
  },
  {
    id: 'quick-spark',
    title: 'Quick Spark',
    category: 'Casual',
    executable: 'QuickSpark.exe',
    releaseDate: '2026-12-05',
    maxActionAmount: 50,
  },
  {
    id: 'pony-derby',
    title: 'Pony Derby',
    category: 'Casual',
    executable: 'PonyDerby.exe',
    releaseDate: null,
    quiet: true,
    handsFreeMode: 'runs',
    maxActionAmount: 1000,
  },
  {
    id: 'rail-rumble',
    title: 'Rail Rumble',
    category: 'Casual',
    executable: 'RailRumble.exe',
    releaseDate: null,
    quiet: true,
    handsFreeMode: 'runs',
  },
  {
    id: 'twin-stacks',
    title: 'Twin Stacks',
    category: 'Casual',
    executable: 'TwinStacks.exe',
    releaseDate: null,
    quiet: true,
    handsFreeMode: 'runs',
    maxActionAmount: 100000,
  },
  {
    id: 'blast-trek',
    title: 'Blast Trek',
    category: 'Casual',
    executable: 'BlastTrek.exe',
    releaseDate: '2026-12-06',
    maxActionAmount: 50,
  },
  {
    id: 'quiet-corridors',
    title: 'Quiet Corridors',
    category: 'Casual',
    executable: 'QuietCorridors.exe',
    releaseDate: '2026-12-10',
    usesMicrophone: true,
    maxActionAmount: 50,
  },
];

export const GAMES_BY_ID: ReadonlyMap<string, Game> = new Map(GAMES.map((game) => [game.id, game]));

/** Whether the game gets its gifts directly from the realtime server while the server relays the stream. */
export function getsGiftsFromServer(gameId: string | null): boolean {
  const game = GAMES_BY_ID.get(gameId ?? '');
  return game !== undefined && !game.getsGiftsFromLauncher;
}
