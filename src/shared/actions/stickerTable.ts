/** The stickers of a game: the pictures of its actions and animations. */
export interface GameStickers {
  /**
   * The ids of the actions and animations that have a sticker, separated by spaces, in the order of the
   * sticker picker. The sticker's file has the same name, and is in the game's folder.
   */
  spaceSeparatedActionIds: string;
  /**
   * Exceptions: the file names of stickers whose file isn't named like their id. With a "/", the file is in
   * another game's folder.
   */
  stickerFilesByActionId?: Readonly<Record<string, string>>;
  /** Further stickers that the streamer can choose, by their label. */
  extraStickerFilesByLabel?: Readonly<Record<string, string>>;
}

/**
 * Keyed by game id. A listed id can be an animation's rather than an action's: ollies-stack has
 * tnt, not dmg25. Spaces separate the ids, so an id can't contain one, and moving an id moves it
 * in the picker. An id without an exception uses its own game's folder: in ollies-stack-versus,
 * steal does so, while tnt points to ollies-stack/tnt. An extra label may reuse a listed id or
 * name a further file, such as coin. Labels are exact keys, and their minus signs differ:
 * halo-stairs has '−1 Win', vault-grab '-1 Win'.
 */
export const STICKER_TABLE: Readonly<Record<string, GameStickers>> = {
  'wire-snip': {
    spaceSeparatedActionIds: 'ice slime bucket slap scissors torch detonator chain save',
  },
  'halo-stairs': {
    spaceSeparatedActionIds:
      'halo bomb wings bombcluster ice ram collapse storm winminus winplus angel cheer heckle',
    extraStickerFilesByLabel: { '+1 Win': 'winplus', '−1 Win': 'winminus', 'Guardian Angel': 'angel' },
  },
  'ollies-stack': {
    spaceSeparatedActionIds: 'hammer tnt rocket meteor nuke cupid',
    stickerFilesByActionId: { cupid: 'heal' },
  },
  'ollies-stack-versus': {
    spaceSeparatedActionIds: 'hammer tnt rocket meteor steal nuke cupid',
    stickerFilesByActionId: {
      hammer: 'ollies-stack/hammer',
      tnt: 'ollies-stack/tnt',
      rocket: 'ollies-stack/rocket',
      meteor: 'ollies-stack/meteor',
      nuke: 'ollies-stack/nuke',
      cupid: 'ollies-stack/heal',
    },
  },
  'kite-loop': {
    spaceSeparatedActionIds: 'bubble fist fan jet train blackhole',
    extraStickerFilesByLabel: { Coin: 'coin' },
  },
  'kite-loop-versus': {
    spaceSeparatedActionIds: 'bubble fist fan jet train blackhole',
    stickerFilesByActionId: {
      bubble: 'kite-loop/bubble',
      fist: 'kite-loop/fist',
      fan: 'kite-loop/fan',
      jet: 'kite-loop/jet',
      train: 'kite-loop/train',
      blackhole: 'kite-loop/blackhole',
    },
  },
  'pixie-climb': {
    spaceSeparatedActionIds:
      'rainbow eagle fairy trollfoot dragon reaper spellbook mimic giant catch cheer heckle',
    extraStickerFilesByLabel: { 'Eagle Catch': 'catch', Cheer: 'cheer', Heckle: 'heckle' },
  },
  'cube-meld': {
    spaceSeparatedActionIds: 'blocksmall blockmed blockbig tntsmall tntmed tntbig',
  },
  'span-scramble': {
    spaceSeparatedActionIds: 'planks boost freeze sabotage',
    extraStickerFilesByLabel: { 'Mega Drop': 'mega', Cheer: 'cheer' },
  },
  'dawnrun-town': {
    spaceSeparatedActionIds: 'jetpack barrier slick shockwave truck warp cheer',
    stickerFilesByActionId: { cheer: 'jetpack' },
  },
  'crosswalk-caper': {
    spaceSeparatedActionIds: 'bird train ufo boulder meteor cheer',
    stickerFilesByActionId: { cheer: 'bird' },
    extraStickerFilesByLabel: { Hopper: 'hopper' },
  },
  'crayon-bounce': {
    spaceSeparatedActionIds: 'jetpack monster_drop down_draft soggy_ink eraser',
  },
  'chalk-chaos': {
    spaceSeparatedActionIds: 'hammer tnt rocket chopper nuke rewind cupid',
  },
  'wobble-wagon': {
    spaceSeparatedActionIds: 'tailwind pothole boulder gust ufo monster tornado',
    extraStickerFilesByLabel: { 'Tow Truck': 'tow' },
  },
  'ram-rodeo': {
    spaceSeparatedActionIds: 'nitro bumper shockwave giant wrecking meteor king join',
  },
  'throng-trot': {
    spaceSeparatedActionIds:
      'banana reinforce blade cannon boulder stampede giant airlift legion cheer recruit',
    extraStickerFilesByLabel: { Airlift: 'airlift', Crowd: 'crowd' },
  },
  'barricade-night': {
    spaceSeparatedActionIds:
      'shambler airstrike sprinter brute horde armored giant gunship tankcolumn crawler soldier',
    extraStickerFilesByLabel: { Gunship: 'gunship', Barricade: 'barricade' },
  },
  'spiral-plunge': {
    spaceSeparatedActionIds:
      'spring fireball jelly updraft balloons rocket rebuild smashback meteor nudge kick',
    extraStickerFilesByLabel: { 'Smash Back': 'smashback', 'Helix Tower': 'helix' },
  },
  'spiral-plunge-versus': {
    spaceSeparatedActionIds:
      'spring fireball jelly updraft balloons rocket rebuild save_a save_b meteor nudge kick',
    stickerFilesByActionId: {
      spring: 'spiral-plunge/spring',
      fireball: 'spiral-plunge/fireball',
      jelly: 'spiral-plunge/jelly',
      updraft: 'spiral-plunge/updraft',
      balloons: 'spiral-plunge/balloons',
      rocket: 'spiral-plunge/rocket',
      rebuild: 'spiral-plunge/rebuild',
      save_a: 'spiral-plunge/smashback',
      save_b: 'spiral-plunge/smashback',
      meteor: 'spiral-plunge/meteor',
      nudge: 'spiral-plunge/nudge',
      kick: 'spiral-plunge/kick',
    },
    extraStickerFilesByLabel: {
      'Smash Back': 'spiral-plunge/smashback',
      'Helix Tower': 'spiral-plunge/helix',
    },
  },
  'chow-the-orca': {
    spaceSeparatedActionIds: 'jellyfish feast eel anchor torpedo orca kraken bitefree frenzy krill snack',
    stickerFilesByActionId: { jellyfish: 'jelly' },
    extraStickerFilesByLabel: { 'Bite Free': 'bitefree', Shark: 'shark' },
  },
  'kite-tally': {
    spaceSeparatedActionIds:
      'pigeons alleyoop flowerpot mascot dumpster scaffold piano movers buzzer cheer heckler',
    extraStickerFilesByLabel: { Movers: 'movers', 'Kite Tally': 'kitetally' },
  },
  'thimble-straw': {
    spaceSeparatedActionIds: 'bale crew pickup combine silo airlift haypocalypse bulldoze megadig scoop crow',
    stickerFilesByActionId: { pickup: 'truck' },
    extraStickerFilesByLabel: { Bulldoze: 'bulldoze', Needle: 'needle' },
  },
  'pick-a-side': {
    spaceSeparatedActionIds: 'power power_a power_b flip skip bigface',
  },
  'trivia-comet': {
    spaceSeparatedActionIds: 'time crowd fifty skip rescue boost meteor',
  },
  'brick-fiesta': {
    spaceSeparatedActionIds:
      'skipline welcome scene giant supergiant float rerate vip encore powercut generator headliner',
    extraStickerFilesByLabel: { Crown: 'crown', Dancer: 'dancer', 'Disco Ball': 'discoball' },
  },
  'labyrinth-gobbler': {
    spaceSeparatedActionIds: 'ghostling turbo chaser bigspook pack mega storm pellet megamunch wisp cherry',
    extraStickerFilesByLabel: { 'Power Pellet': 'pellet', 'Gold Exit': 'exit' },
  },
  'stop-go-sprint': {
    spaceSeparatedActionIds: 'step sprint banana shield pie rocket searchlight blackout jetpack',
    extraStickerFilesByLabel: {
      'Freeze Shield': 'shield',
      Searchlight: 'searchlight',
      Blackout: 'blackout',
      'Finish Flag': 'flag',
      Watcher: 'watcher',
      Zap: 'zap',
    },
  },
  'plotter-pal': {
    spaceSeparatedActionIds: 'mini portrait colour vip refill crest turbo gantry masterpiece hall',
  },
  inkwell: {
    spaceSeparatedActionIds: 'line heart ink stickers gold page honour',
  },
  'banner-glide': {
    spaceSeparatedActionIds: 'letter time region skip tailwind storm rescue jet supersonic worldtour',
  },
  'cloud-spire': {
    spaceSeparatedActionIds:
      'seagull crane wrecking tnt lightning tornado demolition brace skyhook rivet bricklayer',
    extraStickerFilesByLabel: { 'Brace the Beams': 'brace', 'Cloud Spire': 'cloudspire' },
  },
  'mind-chain': {
    spaceSeparatedActionIds:
      'letter time firsts swap link snip break overtime brainstorm reaction masterlink',
  },
  'glint-trail': {
    spaceSeparatedActionIds:
      'bubble honk mud turbo drones carrier blimp jam storm fan inspector trophy cheer heckle',
    stickerFilesByActionId: { cheer: 'bubble', heckle: 'honk' },
  },
  'molten-spring': {
    spaceSeparatedActionIds:
      'puff pebble firebird ascend ember boulder geyser sink eruption titan phoenix cheer heckle',
    stickerFilesByActionId: { ascend: 'firebird' },
  },
  'still-water': {
    spaceSeparatedActionIds: 'pebble decoy push up1 down1 hunt save reset down4 up4 cheer heckle',
    stickerFilesByActionId: { cheer: 'decoy', heckle: 'pebble' },
  },
  'sleepy-jesters': {
    spaceSeparatedActionIds:
      'skip balloon push stop up1 down1 pushtoggle save jack down5 reset up5 cheer heckle',
    stickerFilesByActionId: { cheer: 'balloon', heckle: 'skip' },
  },
  'gourd-burst': {
    spaceSeparatedActionIds: 'welcome handful fistful snip giant hardhat crate turbo blaster mallet golden',
  },
  'tile-tabby': {
    spaceSeparatedActionIds:
      'welcome ring heart treat bigdomino spiral pillow mosaic turbo bridge glove tower strike golden',
  },
  'cottage-jam': {
    spaceSeparatedActionIds:
      'hiccup delivery fork water hotsauce vacuum doctor hide surgery movingday nail helper',
    extraStickerFilesByLabel: {
      'HIDE!': 'hide',
      '−1 Win (Surgery)': 'surgery',
      '+1 Win (Moving Day)': 'movingday',
      'Cottage in a Jam': 'cottagejam',
    },
  },
  'shelf-sweep': {
    spaceSeparatedActionIds:
      'spill crate pallet mop bagboy nightcrew bigspill save closing aisledown aisleup',
    extraStickerFilesByLabel: {
      Save: 'save',
      'Closing Early': 'closing',
      '-1 Aisle': 'aisledown',
      '+1 Aisle': 'aisleup',
    },
  },
  'bubble-tub': {
    spaceSeparatedActionIds: 'toss cannon drop net helper sweeper flood save monster roomdown roomup',
    extraStickerFilesByLabel: {
      Save: 'save',
      'Pit Monster': 'monster',
      '-1 Room': 'roomdown',
      '+1 Room': 'roomup',
    },
  },
  'no-shatter': {
    spaceSeparatedActionIds:
      'tap crack spare hawk gust gull net bell golden glazier quake tornado goose cheer welcome',
    extraStickerFilesByLabel: {
      'Spare Egg': 'spare',
      'Safety Net': 'net',
      'Golden Egg': 'golden',
      Tornado: 'tornado',
      'Golden Goose': 'goose',
      'Welcome Egg': 'welcome',
      Eggbert: 'egg',
    },
  },
  'lawn-feud': {
    spaceSeparatedActionIds:
      'recruit pounce pack charge bigpaw fence stampede frenzy flip megashot thief trophy',
    extraStickerFilesByLabel: { Join: 'join', Nudge: 'nudge', Zoomies: 'zoomies', 'The Ball': 'ball' },
  },
  'crate-tipper': {
    spaceSeparatedActionIds:
      'punch slowfall down1 up1 save up10 down10 bigpunch reset winminus winplus likepunch followchute',
    stickerFilesByActionId: { likepunch: 'punch', followchute: 'slowfall' },
    extraStickerFilesByLabel: {
      Punch: 'punch',
      'Slow Fall': 'slowfall',
      Save: 'save',
      'Big Punch': 'bigpunch',
      '−1 Win': 'winminus',
      '+1 Win': 'winplus',
    },
  },
  'vault-grab': {
    spaceSeparatedActionIds:
      'cashdrop bagman deposit cop truck crew insideman swat restock seized biglift raccoon',
    extraStickerFilesByLabel: {
      'Inside Man': 'insideman',
      'Send a Cop': 'cop',
      'SWAT Raid': 'swat',
      '-1 Win': 'seized',
      '+1 Win': 'biglift',
    },
  },
  'cut-the-lot': {
    spaceSeparatedActionIds:
      'seed goat sprinkler goose fertilizer crew robots storm overgrowth inspector bigmow rabbit welcome',
    extraStickerFilesByLabel: {
      'Robot Mowers': 'robots',
      'Send a Goose': 'goose',
      Thunderstorm: 'storm',
      '-1 Win': 'inspector',
      '+1 Win': 'bigmow',
    },
  },
  'till-the-lot': {
    spaceSeparatedActionIds:
      'snowball reindeer cannon pup dumptruck plowcrew robots blizzard avalanche townplow jetblower penguin welcome',
    extraStickerFilesByLabel: {
      'Robot Snowblowers': 'robots',
      'Send a Pup': 'pup',
      Blizzard: 'blizzard',
      '-1 Win': 'townplow',
      '+1 Win': 'jetblower',
    },
  },
  'buff-the-lot': {
    spaceSeparatedActionIds:
      'snowball welcome penguin seal snowcannon fox slushtruck polishcrew robots blizzard bigfreeze snowcat jetresurfacer',
    extraStickerFilesByLabel: {
      'Robot Polishers': 'robots',
      'Send a Fox': 'fox',
      Blizzard: 'blizzard',
      '-1 Win': 'snowcat',
      '+1 Win': 'jetresurfacer',
    },
  },
  'tack-the-lot': {
    spaceSeparatedActionIds:
      'toss welcome woodpecker beaver nailgun gull truck crew randtool bots storm bigpop inspector bigroll',
    extraStickerFilesByLabel: {
      'Hammer Bots': 'bots',
      'Send a Seagull': 'gull',
      'RANDOM TOOL': 'randtool',
      Downpour: 'storm',
      '-1 Win': 'inspector',
      '+1 Win': 'bigroll',
    },
  },
  'wild-gander': {
    spaceSeparatedActionIds:
      'toss welcome chick hen turret mystery fox truck gaggle smash dogs hawk biglay farmer harvest',
    extraStickerFilesByLabel: {
      Sheepdogs: 'dogs',
      'Send a Fox': 'fox',
      'Mystery Box': 'mystery',
      'Hammer Smash': 'smash',
      'THE HAWK': 'hawk',
      '-1 Win': 'farmer',
      '+1 Win': 'harvest',
    },
  },
  'reap-the-lot': {
    spaceSeparatedActionIds:
      'toss welcome chick hen turret mystery fox truck gaggle smash dogs hawk biglay farmer harvest turbo',
    extraStickerFilesByLabel: {
      'Rescue Combines': 'dogs',
      'Send a Goat': 'fox',
      'Crop Roulette': 'mystery',
      'Speed Boost': 'turbo',
      Jail: 'smash',
      'THE GIANT CROW': 'hawk',
      '-1 Win': 'farmer',
      '+1 Win': 'harvest',
    },
  },
  'swab-the-lot': {
    spaceSeparatedActionIds:
      'spill welcome bucket buffer pipe mystery raccoon turbo forklift crew melon bots jail flood inspector sweeper',
    extraStickerFilesByLabel: {
      'The Bot Squad': 'bots',
      'Send a Raccoon': 'raccoon',
      'Mystery Bag': 'mystery',
      'TURBO BRUSH': 'turbo',
      'Watermelon Drop': 'melon',
      'CART JAIL': 'jail',
      '-1 Win': 'inspector',
      '+1 Win': 'sweeper',
    },
  },
  'ladle-the-lot': {
    spaceSeparatedActionIds:
      'spill welcome bucket buffer pipe mystery raccoon turbo forklift crew melon bots jail flood inspector sweeper',
    extraStickerFilesByLabel: {
      'The Boat Squad': 'bots',
      'Send a Seagull': 'raccoon',
      'Mystery Crate': 'mystery',
      'TURBO SCOOP': 'turbo',
      'Beach Ball Drop': 'melon',
      WHIRLPOOL: 'jail',
      '-1 Win': 'inspector',
      '+1 Win': 'sweeper',
    },
  },
  'trim-the-lot': {
    spaceSeparatedActionIds:
      'toupee welcome snip scissors tonic mystery cat bigbuzz ray bots slap squad gum miracle review giant',
    extraStickerFilesByLabel: {
      'The Barber Squad': 'squad',
      'Send the Cat': 'cat',
      'Mystery Bottle': 'mystery',
      'BIG BUZZ': 'bigbuzz',
      SLAP: 'slap',
      'BUBBLE GUM': 'gum',
      '-1 Win': 'review',
      '+1 Win': 'giant',
    },
  },
  'coat-the-lot': {
    spaceSeparatedActionIds:
      'mud welcome touchup balloon sprinkler mystery squirrel bigbrush graffiti crew bonk painters gum washout inspector duster',
    extraStickerFilesByLabel: {
      'The Speed Painters': 'painters',
      'Send a Squirrel': 'squirrel',
      'Mystery Can': 'mystery',
      'BIG BRUSH': 'bigbrush',
      'Bucket Bonk': 'bonk',
      'BUBBLE GUM': 'gum',
      '-1 Win': 'inspector',
      '+1 Win': 'duster',
    },
  },
  'sip-the-lot': {
    spaceSeparatedActionIds:
      'cloud welcome pelican coffee camel firetruck punch crab tanker pump jail sponge bottle brimswell tsunami plug',
    extraStickerFilesByLabel: {
      'Iced Coffee': 'coffee',
      PUNCH: 'punch',
      'Send a Crab': 'crab',
      JAIL: 'jail',
      'THE SPONGE': 'sponge',
      'Spin the Bottle': 'bottle',
      '-1 Win': 'tsunami',
      '+1 Win': 'plug',
      'The Straw': 'straw',
    },
  },
  'giant-kicker': {
    spaceSeparatedActionIds:
      'throw car boost punch fling winminus winplus explode save win3plus win3minus meteor reset convoy likeboost followthrow',
    extraStickerFilesByLabel: {
      'Throw Object': 'throw',
      'Change Car': 'car',
      Boost: 'boost',
      Punch: 'punch',
      'Fling Up': 'fling',
      'Explode Car': 'explode',
      'Save the Wins': 'save',
      '+3 Wins': 'win3plus',
      '−3 Wins': 'win3minus',
      'Meteor Shower': 'meteor',
      'Golden Convoy': 'convoy',
      'Free Boost (likes)': 'likeboost',
      'Follow Throw': 'followthrow',
    },
  },
  'soak-circuit': {
    spaceSeparatedActionIds:
      'punch freeze turbo down1 up1 punchtoggle save up10 down10 bigpunch reset winminus winplus heckle cheer',
    stickerFilesByActionId: { heckle: 'punch', cheer: 'freeze' },
    extraStickerFilesByLabel: {
      Punch: 'punch',
      Freeze: 'freeze',
      'Speed Up': 'turbo',
      'Punches On/Off': 'punchtoggle',
      Save: 'save',
      'Big Punch': 'bigpunch',
      '−1 Win': 'winminus',
      '+1 Win': 'winplus',
    },
  },
  'quick-spark': {
    spaceSeparatedActionIds:
      'slap addtime burn down1 up1 freeze save wheel up5 down5 reset winminus winplus cheer heckle',
    extraStickerFilesByLabel: {
      Slap: 'slap',
      'Add Time': 'addtime',
      Burn: 'burn',
      'Freeze Fuse': 'freeze',
      Save: 'save',
      'Wheel Spin': 'wheel',
      '−1 Win': 'winminus',
      '+1 Win': 'winplus',
      Cheer: 'cheer',
      Heckle: 'heckle',
    },
  },
  'pony-derby': {
    spaceSeparatedActionIds: 'trot gallop sprint charge stampede pegasus victory',
    extraStickerFilesByLabel: { Pegasus: 'pegasus', 'Victory Lap': 'victory' },
  },
  'rail-rumble': {
    spaceSeparatedActionIds: 'standard comfort business first dome royal cab',
  },
  'twin-stacks': {
    spaceSeparatedActionIds: 'slab crate boost crane golden storey pillar topout wreck',
    extraStickerFilesByLabel: { 'Top Out': 'topout' },
  },
  'blast-trek': {
    spaceSeparatedActionIds:
      'slap addtime burn down1 up1 freeze save wheel up5 down5 reset winminus winplus cheer heckle',
    extraStickerFilesByLabel: {
      Slap: 'slap',
      'Add Time': 'addtime',
      'Cut Time': 'burn',
      'Freeze Timer': 'freeze',
      Save: 'save',
      'Wheel Spin': 'wheel',
      '−1 Win': 'winminus',
      '+1 Win': 'winplus',
      Cheer: 'cheer',
      Heckle: 'heckle',
    },
  },
  'quiet-corridors': {
    spaceSeparatedActionIds:
      'slap addtime burn down1 up1 freeze save wheel up5 down5 reset winminus winplus cheer heckle mega hush up2 down2',
    extraStickerFilesByLabel: {
      Trip: 'slap',
      'Shhh!': 'addtime',
      'Big Hush': 'hush',
      'Tiny Sound': 'burn',
      'Mega Loud Sound': 'mega',
      'Lights Out': 'freeze',
      Save: 'save',
      'Wheel Spin': 'wheel',
      'Up 2 Levels': 'up2',
      'Down 2 Levels': 'down2',
      '−1 Win': 'winminus',
      '+1 Win': 'winplus',
      Cheer: 'cheer',
      Heckle: 'heckle',
    },
  },
};
