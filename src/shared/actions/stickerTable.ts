/** The stickers of a game: the pictures of its actions and animations. */
export interface GameStickers {
  /**
   * The ids of the actions and animations that have a sticker, separated by spaces, in the order of the
   * sticker picker. The sticker's file has the same name, and is in the game's folder.
   */
  ids: string;
  /**
   * The sticker's file for each id whose file has another name. With a "/", the file is in another game's
   * folder.
   */
  files?: Readonly<Record<string, string>>;
  /** Further stickers that the streamer can choose, by their label. */
  extra?: Readonly<Record<string, string>>;
}

export const STICKER_TABLE: Readonly<Record<string, GameStickers>> = {
  'wire-snip': {
    ids: 'ice slime bucket slap scissors torch detonator chain save',
  },
  'halo-stairs': {
    ids: 'halo bomb wings bombcluster ice ram collapse storm winminus winplus angel cheer heckle',
    extra: { '+1 Win': 'winplus', '−1 Win': 'winminus', 'Guardian Angel': 'angel' },
  },
  'ollies-stack': {
    ids: 'hammer tnt rocket meteor nuke cupid',
    files: { cupid: 'heal' },
  },
  'ollies-stack-versus': {
    ids: 'hammer tnt rocket meteor steal nuke cupid',
    files: {
      hammer: 'ollies-stack/hammer',
      tnt: 'ollies-stack/tnt',
      rocket: 'ollies-stack/rocket',
      meteor: 'ollies-stack/meteor',
      nuke: 'ollies-stack/nuke',
      cupid: 'ollies-stack/heal',
    },
  },
  'kite-loop': {
    ids: 'bubble fist fan jet train blackhole',
    extra: { Coin: 'coin' },
  },
  'kite-loop-versus': {
    ids: 'bubble fist fan jet train blackhole',
    files: {
      bubble: 'kite-loop/bubble',
      fist: 'kite-loop/fist',
      fan: 'kite-loop/fan',
      jet: 'kite-loop/jet',
      train: 'kite-loop/train',
      blackhole: 'kite-loop/blackhole',
    },
  },
  'pixie-climb': {
    ids: 'rainbow eagle fairy trollfoot dragon reaper spellbook mimic giant catch cheer heckle',
    extra: { 'Eagle Catch': 'catch', Cheer: 'cheer', Heckle: 'heckle' },
  },
  'cube-meld': {
    ids: 'blocksmall blockmed blockbig tntsmall tntmed tntbig',
  },
  'span-scramble': {
    ids: 'planks boost freeze sabotage',
    extra: { 'Mega Drop': 'mega', Cheer: 'cheer' },
  },
  'dawnrun-town': {
    ids: 'jetpack barrier slick shockwave truck warp cheer',
    files: { cheer: 'jetpack' },
  },
  'crosswalk-caper': {
    ids: 'bird train ufo boulder meteor cheer',
    files: { cheer: 'bird' },
    extra: { Hopper: 'hopper' },
  },
  'crayon-bounce': {
    ids: 'jetpack monster_drop down_draft soggy_ink eraser',
  },
  'chalk-chaos': {
    ids: 'hammer tnt rocket chopper nuke rewind cupid',
  },
  'wobble-wagon': {
    ids: 'tailwind pothole boulder gust ufo monster tornado',
    extra: { 'Tow Truck': 'tow' },
  },
  'ram-rodeo': {
    ids: 'nitro bumper shockwave giant wrecking meteor king join',
  },
  'throng-trot': {
    ids: 'banana reinforce blade cannon boulder stampede giant airlift legion cheer recruit',
    extra: { Airlift: 'airlift', Crowd: 'crowd' },
  },
  'barricade-night': {
    ids: 'shambler airstrike sprinter brute horde armored giant gunship tankcolumn crawler soldier',
    extra: { Gunship: 'gunship', Barricade: 'barricade' },
  },
  'spiral-plunge': {
    ids: 'spring fireball jelly updraft balloons rocket rebuild smashback meteor nudge kick',
    extra: { 'Smash Back': 'smashback', 'Helix Tower': 'helix' },
  },
  'spiral-plunge-versus': {
    ids: 'spring fireball jelly updraft balloons rocket rebuild save_a save_b meteor nudge kick',
    files: {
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
    extra: { 'Smash Back': 'spiral-plunge/smashback', 'Helix Tower': 'spiral-plunge/helix' },
  },
  'chow-the-orca': {
    ids: 'jellyfish feast eel anchor torpedo orca kraken bitefree frenzy krill snack',
    files: { jellyfish: 'jelly' },
    extra: { 'Bite Free': 'bitefree', Shark: 'shark' },
  },
  'kite-tally': {
    ids: 'pigeons alleyoop flowerpot mascot dumpster scaffold piano movers buzzer cheer heckler',
    extra: { Movers: 'movers', 'Kite Tally': 'kitetally' },
  },
  'thimble-straw': {
    ids: 'bale crew pickup combine silo airlift haypocalypse bulldoze megadig scoop crow',
    files: { pickup: 'truck' },
    extra: { Bulldoze: 'bulldoze', Needle: 'needle' },
  },
  'pick-a-side': {
    ids: 'power power_a power_b flip skip bigface',
  },
  'trivia-comet': {
    ids: 'time crowd fifty skip rescue boost meteor',
  },
  'brick-fiesta': {
    ids: 'skipline welcome scene giant supergiant float rerate vip encore powercut generator headliner',
    extra: { Crown: 'crown', Dancer: 'dancer', 'Disco Ball': 'discoball' },
  },
  'labyrinth-gobbler': {
    ids: 'ghostling turbo chaser bigspook pack mega storm pellet megamunch wisp cherry',
    extra: { 'Power Pellet': 'pellet', 'Gold Exit': 'exit' },
  },
  'stop-go-sprint': {
    ids: 'step sprint banana shield pie rocket searchlight blackout jetpack',
    extra: {
      'Freeze Shield': 'shield',
      Searchlight: 'searchlight',
      Blackout: 'blackout',
      'Finish Flag': 'flag',
      Watcher: 'watcher',
      Zap: 'zap',
    },
  },
  'plotter-pal': {
    ids: 'mini portrait colour vip refill crest turbo gantry masterpiece hall',
  },
  inkwell: {
    ids: 'line heart ink stickers gold page honour',
  },
  'banner-glide': {
    ids: 'letter time region skip tailwind storm rescue jet supersonic worldtour',
  },
  'cloud-spire': {
    ids: 'seagull crane wrecking tnt lightning tornado demolition brace skyhook rivet bricklayer',
    extra: { 'Brace the Beams': 'brace', 'Cloud Spire': 'cloudspire' },
  },
  'mind-chain': {
    ids: 'letter time firsts swap link snip break overtime brainstorm reaction masterlink',
  },
  'glint-trail': {
    ids: 'bubble honk mud turbo drones carrier blimp jam storm fan inspector trophy cheer heckle',
    files: { cheer: 'bubble', heckle: 'honk' },
  },
  'molten-spring': {
    ids: 'puff pebble firebird ascend ember boulder geyser sink eruption titan phoenix cheer heckle',
    files: { ascend: 'firebird' },
  },
  'still-water': {
    ids: 'pebble decoy push up1 down1 hunt save reset down4 up4 cheer heckle',
    files: { cheer: 'decoy', heckle: 'pebble' },
  },
  'sleepy-jesters': {
    ids: 'skip balloon push stop up1 down1 pushtoggle save jack down5 reset up5 cheer heckle',
    files: { cheer: 'balloon', heckle: 'skip' },
  },
  'gourd-burst': {
    ids: 'welcome handful fistful snip giant hardhat crate turbo blaster mallet golden',
  },
  'tile-tabby': {
    ids: 'welcome ring heart treat bigdomino spiral pillow mosaic turbo bridge glove tower strike golden',
  },
  'cottage-jam': {
    ids: 'hiccup delivery fork water hotsauce vacuum doctor hide surgery movingday nail helper',
    extra: {
      'HIDE!': 'hide',
      '−1 Win (Surgery)': 'surgery',
      '+1 Win (Moving Day)': 'movingday',
      'Cottage in a Jam': 'cottagejam',
    },
  },
  'shelf-sweep': {
    ids: 'spill crate pallet mop bagboy nightcrew bigspill save closing aisledown aisleup',
    extra: { Save: 'save', 'Closing Early': 'closing', '-1 Aisle': 'aisledown', '+1 Aisle': 'aisleup' },
  },
  'bubble-tub': {
    ids: 'toss cannon drop net helper sweeper flood save monster roomdown roomup',
    extra: { Save: 'save', 'Pit Monster': 'monster', '-1 Room': 'roomdown', '+1 Room': 'roomup' },
  },
  'no-shatter': {
    ids: 'tap crack spare hawk gust gull net bell golden glazier quake tornado goose cheer welcome',
    extra: {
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
    ids: 'recruit pounce pack charge bigpaw fence stampede frenzy flip megashot thief trophy',
    extra: { Join: 'join', Nudge: 'nudge', Zoomies: 'zoomies', 'The Ball': 'ball' },
  },
  'crate-tipper': {
    ids: 'punch slowfall down1 up1 save up10 down10 bigpunch reset winminus winplus likepunch followchute',
    files: { likepunch: 'punch', followchute: 'slowfall' },
    extra: {
      Punch: 'punch',
      'Slow Fall': 'slowfall',
      Save: 'save',
      'Big Punch': 'bigpunch',
      '−1 Win': 'winminus',
      '+1 Win': 'winplus',
    },
  },
  'vault-grab': {
    ids: 'cashdrop bagman deposit cop truck crew insideman swat restock seized biglift raccoon',
    extra: {
      'Inside Man': 'insideman',
      'Send a Cop': 'cop',
      'SWAT Raid': 'swat',
      '-1 Win': 'seized',
      '+1 Win': 'biglift',
    },
  },
  'cut-the-lot': {
    ids: 'seed goat sprinkler goose fertilizer crew robots storm overgrowth inspector bigmow rabbit welcome',
    extra: {
      'Robot Mowers': 'robots',
      'Send a Goose': 'goose',
      Thunderstorm: 'storm',
      '-1 Win': 'inspector',
      '+1 Win': 'bigmow',
    },
  },
  'till-the-lot': {
    ids: 'snowball reindeer cannon pup dumptruck plowcrew robots blizzard avalanche townplow jetblower penguin welcome',
    extra: {
      'Robot Snowblowers': 'robots',
      'Send a Pup': 'pup',
      Blizzard: 'blizzard',
      '-1 Win': 'townplow',
      '+1 Win': 'jetblower',
    },
  },
  'buff-the-lot': {
    ids: 'snowball welcome penguin seal snowcannon fox slushtruck polishcrew robots blizzard bigfreeze snowcat jetresurfacer',
    extra: {
      'Robot Polishers': 'robots',
      'Send a Fox': 'fox',
      Blizzard: 'blizzard',
      '-1 Win': 'snowcat',
      '+1 Win': 'jetresurfacer',
    },
  },
  'tack-the-lot': {
    ids: 'toss welcome woodpecker beaver nailgun gull truck crew randtool bots storm bigpop inspector bigroll',
    extra: {
      'Hammer Bots': 'bots',
      'Send a Seagull': 'gull',
      'RANDOM TOOL': 'randtool',
      Downpour: 'storm',
      '-1 Win': 'inspector',
      '+1 Win': 'bigroll',
    },
  },
  'wild-gander': {
    ids: 'toss welcome chick hen turret mystery fox truck gaggle smash dogs hawk biglay farmer harvest',
    extra: {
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
    ids: 'toss welcome chick hen turret mystery fox truck gaggle smash dogs hawk biglay farmer harvest turbo',
    extra: {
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
    ids: 'spill welcome bucket buffer pipe mystery raccoon turbo forklift crew melon bots jail flood inspector sweeper',
    extra: {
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
    ids: 'spill welcome bucket buffer pipe mystery raccoon turbo forklift crew melon bots jail flood inspector sweeper',
    extra: {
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
    ids: 'toupee welcome snip scissors tonic mystery cat bigbuzz ray bots slap squad gum miracle review giant',
    extra: {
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
    ids: 'mud welcome touchup balloon sprinkler mystery squirrel bigbrush graffiti crew bonk painters gum washout inspector duster',
    extra: {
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
    ids: 'cloud welcome pelican coffee camel firetruck punch crab tanker pump jail sponge bottle brimswell tsunami plug',
    extra: {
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
    ids: 'throw car boost punch fling winminus winplus explode save win3plus win3minus meteor reset convoy likeboost followthrow',
    extra: {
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
    ids: 'punch freeze turbo down1 up1 punchtoggle save up10 down10 bigpunch reset winminus winplus heckle cheer',
    files: { heckle: 'punch', cheer: 'freeze' },
    extra: {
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
    ids: 'slap addtime burn down1 up1 freeze save wheel up5 down5 reset winminus winplus cheer heckle',
    extra: {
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
    ids: 'trot gallop sprint charge stampede pegasus victory',
    extra: { Pegasus: 'pegasus', 'Victory Lap': 'victory' },
  },
  'rail-rumble': {
    ids: 'standard comfort business first dome royal cab',
  },
  'twin-stacks': {
    ids: 'slab crate boost crane golden storey pillar topout wreck',
    extra: { 'Top Out': 'topout' },
  },
  'blast-trek': {
    ids: 'slap addtime burn down1 up1 freeze save wheel up5 down5 reset winminus winplus cheer heckle',
    extra: {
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
    ids: 'slap addtime burn down1 up1 freeze save wheel up5 down5 reset winminus winplus cheer heckle mega hush up2 down2',
    extra: {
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
