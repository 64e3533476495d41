/** The stickers of a game: the pictures of its actions and animations. */
export interface GameStickers {
  /**
   * The ids of the actions and animations that have a sticker, separated by spaces, in the order of the
   * sticker picker. The sticker's file has the same name, and is in the game's folder.
   */
  stickerIds: string;
  /**
   * Exceptions: the file names of stickers whose file isn't named like their id. With a "/", the file is in
   * another game's folder.
   */
  fileNamesById?: Readonly<Record<string, string>>;
  /** Further stickers that the streamer can choose, by their label. */
  extraFileNamesByLabel?: Readonly<Record<string, string>>;
}

export const STICKER_TABLE: Readonly<Record<string, GameStickers>> = {
  'wire-snip': {
    stickerIds: 'ice slime bucket slap scissors torch detonator chain save',
  },
  'halo-stairs': {
    stickerIds: 'halo bomb wings bombcluster ice ram collapse storm winminus winplus angel cheer heckle',
    extraFileNamesByLabel: { '+1 Win': 'winplus', '−1 Win': 'winminus', 'Guardian Angel': 'angel' },
  },
  'ollies-stack': {
    stickerIds: 'hammer tnt rocket meteor nuke cupid',
    fileNamesById: { cupid: 'heal' },
  },
  'ollies-stack-versus': {
    stickerIds: 'hammer tnt rocket meteor steal nuke cupid',
    fileNamesById: {
      hammer: 'ollies-stack/hammer',
      tnt: 'ollies-stack/tnt',
      rocket: 'ollies-stack/rocket',
      meteor: 'ollies-stack/meteor',
      nuke: 'ollies-stack/nuke',
      cupid: 'ollies-stack/heal',
    },
  },
  'kite-loop': {
    stickerIds: 'bubble fist fan jet train blackhole',
    extraFileNamesByLabel: { Coin: 'coin' },
  },
  'kite-loop-versus': {
    stickerIds: 'bubble fist fan jet train blackhole',
    fileNamesById: {
      bubble: 'kite-loop/bubble',
      fist: 'kite-loop/fist',
      fan: 'kite-loop/fan',
      jet: 'kite-loop/jet',
      train: 'kite-loop/train',
      blackhole: 'kite-loop/blackhole',
    },
  },
  'pixie-climb': {
    stickerIds: 'rainbow eagle fairy trollfoot dragon reaper spellbook mimic giant catch cheer heckle',
    extraFileNamesByLabel: { 'Eagle Catch': 'catch', Cheer: 'cheer', Heckle: 'heckle' },
  },
  'cube-meld': {
    stickerIds: 'blocksmall blockmed blockbig tntsmall tntmed tntbig',
  },
  'span-scramble': {
    stickerIds: 'planks boost freeze sabotage',
    extraFileNamesByLabel: { 'Mega Drop': 'mega', Cheer: 'cheer' },
  },
  'dawnrun-town': {
    stickerIds: 'jetpack barrier slick shockwave truck warp cheer',
    fileNamesById: { cheer: 'jetpack' },
  },
  'crosswalk-caper': {
    stickerIds: 'bird train ufo boulder meteor cheer',
    fileNamesById: { cheer: 'bird' },
    extraFileNamesByLabel: { Hopper: 'hopper' },
  },
  'crayon-bounce': {
    stickerIds: 'jetpack monster_drop down_draft soggy_ink eraser',
  },
  'chalk-chaos': {
    stickerIds: 'hammer tnt rocket chopper nuke rewind cupid',
  },
  'wobble-wagon': {
    stickerIds: 'tailwind pothole boulder gust ufo monster tornado',
    extraFileNamesByLabel: { 'Tow Truck': 'tow' },
  },
  'ram-rodeo': {
    stickerIds: 'nitro bumper shockwave giant wrecking meteor king join',
  },
  'throng-trot': {
    stickerIds: 'banana reinforce blade cannon boulder stampede giant airlift legion cheer recruit',
    extraFileNamesByLabel: { Airlift: 'airlift', Crowd: 'crowd' },
  },
  'barricade-night': {
    stickerIds: 'shambler airstrike sprinter brute horde armored giant gunship tankcolumn crawler soldier',
    extraFileNamesByLabel: { Gunship: 'gunship', Barricade: 'barricade' },
  },
  'spiral-plunge': {
    stickerIds: 'spring fireball jelly updraft balloons rocket rebuild smashback meteor nudge kick',
    extraFileNamesByLabel: { 'Smash Back': 'smashback', 'Helix Tower': 'helix' },
  },
  'spiral-plunge-versus': {
    stickerIds: 'spring fireball jelly updraft balloons rocket rebuild save_a save_b meteor nudge kick',
    fileNamesById: {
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
    extraFileNamesByLabel: { 'Smash Back': 'spiral-plunge/smashback', 'Helix Tower': 'spiral-plunge/helix' },
  },
  'chow-the-orca': {
    stickerIds: 'jellyfish feast eel anchor torpedo orca kraken bitefree frenzy krill snack',
    fileNamesById: { jellyfish: 'jelly' },
    extraFileNamesByLabel: { 'Bite Free': 'bitefree', Shark: 'shark' },
  },
  'kite-tally': {
    stickerIds: 'pigeons alleyoop flowerpot mascot dumpster scaffold piano movers buzzer cheer heckler',
    extraFileNamesByLabel: { Movers: 'movers', 'Kite Tally': 'kitetally' },
  },
  'thimble-straw': {
    stickerIds: 'bale crew pickup combine silo airlift haypocalypse bulldoze megadig scoop crow',
    fileNamesById: { pickup: 'truck' },
    extraFileNamesByLabel: { Bulldoze: 'bulldoze', Needle: 'needle' },
  },
  'pick-a-side': {
    stickerIds: 'power power_a power_b flip skip bigface',
  },
  'trivia-comet': {
    stickerIds: 'time crowd fifty skip rescue boost meteor',
  },
  'brick-fiesta': {
    stickerIds:
      'skipline welcome scene giant supergiant float rerate vip encore powercut generator headliner',
    extraFileNamesByLabel: { Crown: 'crown', Dancer: 'dancer', 'Disco Ball': 'discoball' },
  },
  'labyrinth-gobbler': {
    stickerIds: 'ghostling turbo chaser bigspook pack mega storm pellet megamunch wisp cherry',
    extraFileNamesByLabel: { 'Power Pellet': 'pellet', 'Gold Exit': 'exit' },
  },
  'stop-go-sprint': {
    stickerIds: 'step sprint banana shield pie rocket searchlight blackout jetpack',
    extraFileNamesByLabel: {
      'Freeze Shield': 'shield',
      Searchlight: 'searchlight',
      Blackout: 'blackout',
      'Finish Flag': 'flag',
      Watcher: 'watcher',
      Zap: 'zap',
    },
  },
  'plotter-pal': {
    stickerIds: 'mini portrait colour vip refill crest turbo gantry masterpiece hall',
  },
  inkwell: {
    stickerIds: 'line heart ink stickers gold page honour',
  },
  'banner-glide': {
    stickerIds: 'letter time region skip tailwind storm rescue jet supersonic worldtour',
  },
  'cloud-spire': {
    stickerIds: 'seagull crane wrecking tnt lightning tornado demolition brace skyhook rivet bricklayer',
    extraFileNamesByLabel: { 'Brace the Beams': 'brace', 'Cloud Spire': 'cloudspire' },
  },
  'mind-chain': {
    stickerIds: 'letter time firsts swap link snip break overtime brainstorm reaction masterlink',
  },
  'glint-trail': {
    stickerIds: 'bubble honk mud turbo drones carrier blimp jam storm fan inspector trophy cheer heckle',
    fileNamesById: { cheer: 'bubble', heckle: 'honk' },
  },
  'molten-spring': {
    stickerIds: 'puff pebble firebird ascend ember boulder geyser sink eruption titan phoenix cheer heckle',
    fileNamesById: { ascend: 'firebird' },
  },
  'still-water': {
    stickerIds: 'pebble decoy push up1 down1 hunt save reset down4 up4 cheer heckle',
    fileNamesById: { cheer: 'decoy', heckle: 'pebble' },
  },
  'sleepy-jesters': {
    stickerIds: 'skip balloon push stop up1 down1 pushtoggle save jack down5 reset up5 cheer heckle',
    fileNamesById: { cheer: 'balloon', heckle: 'skip' },
  },
  'gourd-burst': {
    stickerIds: 'welcome handful fistful snip giant hardhat crate turbo blaster mallet golden',
  },
  'tile-tabby': {
    stickerIds:
      'welcome ring heart treat bigdomino spiral pillow mosaic turbo bridge glove tower strike golden',
  },
  'cottage-jam': {
    stickerIds: 'hiccup delivery fork water hotsauce vacuum doctor hide surgery movingday nail helper',
    extraFileNamesByLabel: {
      'HIDE!': 'hide',
      '−1 Win (Surgery)': 'surgery',
      '+1 Win (Moving Day)': 'movingday',
      'Cottage in a Jam': 'cottagejam',
    },
  },
  'shelf-sweep': {
    stickerIds: 'spill crate pallet mop bagboy nightcrew bigspill save closing aisledown aisleup',
    extraFileNamesByLabel: {
      Save: 'save',
      'Closing Early': 'closing',
      '-1 Aisle': 'aisledown',
      '+1 Aisle': 'aisleup',
    },
  },
  'bubble-tub': {
    stickerIds: 'toss cannon drop net helper sweeper flood save monster roomdown roomup',
    extraFileNamesByLabel: {
      Save: 'save',
      'Pit Monster': 'monster',
      '-1 Room': 'roomdown',
      '+1 Room': 'roomup',
    },
  },
  'no-shatter': {
    stickerIds: 'tap crack spare hawk gust gull net bell golden glazier quake tornado goose cheer welcome',
    extraFileNamesByLabel: {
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
    stickerIds: 'recruit pounce pack charge bigpaw fence stampede frenzy flip megashot thief trophy',
    extraFileNamesByLabel: { Join: 'join', Nudge: 'nudge', Zoomies: 'zoomies', 'The Ball': 'ball' },
  },
  'crate-tipper': {
    stickerIds:
      'punch slowfall down1 up1 save up10 down10 bigpunch reset winminus winplus likepunch followchute',
    fileNamesById: { likepunch: 'punch', followchute: 'slowfall' },
    extraFileNamesByLabel: {
      Punch: 'punch',
      'Slow Fall': 'slowfall',
      Save: 'save',
      'Big Punch': 'bigpunch',
      '−1 Win': 'winminus',
      '+1 Win': 'winplus',
    },
  },
  'vault-grab': {
    stickerIds: 'cashdrop bagman deposit cop truck crew insideman swat restock seized biglift raccoon',
    extraFileNamesByLabel: {
      'Inside Man': 'insideman',
      'Send a Cop': 'cop',
      'SWAT Raid': 'swat',
      '-1 Win': 'seized',
      '+1 Win': 'biglift',
    },
  },
  'cut-the-lot': {
    stickerIds:
      'seed goat sprinkler goose fertilizer crew robots storm overgrowth inspector bigmow rabbit welcome',
    extraFileNamesByLabel: {
      'Robot Mowers': 'robots',
      'Send a Goose': 'goose',
      Thunderstorm: 'storm',
      '-1 Win': 'inspector',
      '+1 Win': 'bigmow',
    },
  },
  'till-the-lot': {
    stickerIds:
      'snowball reindeer cannon pup dumptruck plowcrew robots blizzard avalanche townplow jetblower penguin welcome',
    extraFileNamesByLabel: {
      'Robot Snowblowers': 'robots',
      'Send a Pup': 'pup',
      Blizzard: 'blizzard',
      '-1 Win': 'townplow',
      '+1 Win': 'jetblower',
    },
  },
  'buff-the-lot': {
    stickerIds:
      'snowball welcome penguin seal snowcannon fox slushtruck polishcrew robots blizzard bigfreeze snowcat jetresurfacer',
    extraFileNamesByLabel: {
      'Robot Polishers': 'robots',
      'Send a Fox': 'fox',
      Blizzard: 'blizzard',
      '-1 Win': 'snowcat',
      '+1 Win': 'jetresurfacer',
    },
  },
  'tack-the-lot': {
    stickerIds:
      'toss welcome woodpecker beaver nailgun gull truck crew randtool bots storm bigpop inspector bigroll',
    extraFileNamesByLabel: {
      'Hammer Bots': 'bots',
      'Send a Seagull': 'gull',
      'RANDOM TOOL': 'randtool',
      Downpour: 'storm',
      '-1 Win': 'inspector',
      '+1 Win': 'bigroll',
    },
  },
  'wild-gander': {
    stickerIds:
      'toss welcome chick hen turret mystery fox truck gaggle smash dogs hawk biglay farmer harvest',
    extraFileNamesByLabel: {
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
    stickerIds:
      'toss welcome chick hen turret mystery fox truck gaggle smash dogs hawk biglay farmer harvest turbo',
    extraFileNamesByLabel: {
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
    stickerIds:
      'spill welcome bucket buffer pipe mystery raccoon turbo forklift crew melon bots jail flood inspector sweeper',
    extraFileNamesByLabel: {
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
    stickerIds:
      'spill welcome bucket buffer pipe mystery raccoon turbo forklift crew melon bots jail flood inspector sweeper',
    extraFileNamesByLabel: {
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
    stickerIds:
      'toupee welcome snip scissors tonic mystery cat bigbuzz ray bots slap squad gum miracle review giant',
    extraFileNamesByLabel: {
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
    stickerIds:
      'mud welcome touchup balloon sprinkler mystery squirrel bigbrush graffiti crew bonk painters gum washout inspector duster',
    extraFileNamesByLabel: {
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
    stickerIds:
      'cloud welcome pelican coffee camel firetruck punch crab tanker pump jail sponge bottle brimswell tsunami plug',
    extraFileNamesByLabel: {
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
    stickerIds:
      'throw car boost punch fling winminus winplus explode save win3plus win3minus meteor reset convoy likeboost followthrow',
    extraFileNamesByLabel: {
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
    stickerIds:
      'punch freeze turbo down1 up1 punchtoggle save up10 down10 bigpunch reset winminus winplus heckle cheer',
    fileNamesById: { heckle: 'punch', cheer: 'freeze' },
    extraFileNamesByLabel: {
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
    stickerIds: 'slap addtime burn down1 up1 freeze save wheel up5 down5 reset winminus winplus cheer heckle',
    extraFileNamesByLabel: {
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
    stickerIds: 'trot gallop sprint charge stampede pegasus victory',
    extraFileNamesByLabel: { Pegasus: 'pegasus', 'Victory Lap': 'victory' },
  },
  'rail-rumble': {
    stickerIds: 'standard comfort business first dome royal cab',
  },
  'twin-stacks': {
    stickerIds: 'slab crate boost crane golden storey pillar topout wreck',
    extraFileNamesByLabel: { 'Top Out': 'topout' },
  },
  'blast-trek': {
    stickerIds: 'slap addtime burn down1 up1 freeze save wheel up5 down5 reset winminus winplus cheer heckle',
    extraFileNamesByLabel: {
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
    stickerIds:
      'slap addtime burn down1 up1 freeze save wheel up5 down5 reset winminus winplus cheer heckle mega hush up2 down2',
    extraFileNamesByLabel: {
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
