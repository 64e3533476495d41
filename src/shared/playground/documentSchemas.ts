import {
  flag,
  type Fitting,
  list,
  number,
  oneOf,
  orNull,
  record,
  type Schema,
  text,
  whole,
} from './schema.ts';

/*
 * A Playground game is a document of objects, rules and settings. An assistant learns its shape from these schemas
 * alone, so their descriptions say what each field does in the game. Metres, seconds and degrees throughout; y is up.
 */

export const PLAYGROUND_SKIES = [
  'day',
  'sunset',
  'night',
  'space',
  'dawn',
  'overcast',
  'storm',
  'candy',
  'inferno',
] as const;

export const PLAYGROUND_EMOTES = [
  'dance',
  'shuffle',
  'boogie',
  'party',
  'clap',
  'laugh',
  'sad',
  'tantrum',
  'fight',
  'pushups',
  'kneel',
  'chill',
  'knockout',
  'swim',
] as const;

export const PLAYGROUND_SHAPES = [
  'platform',
  'block',
  'ramp',
  'wall',
  'pillar',
  'ball',
  'coin',
  'spikes',
  'pad',
  'flag',
  'model',
] as const;

const FALLING_THINGS = ['rain', 'snow', 'leaves', 'embers', 'fireflies', 'sparkles'] as const;

/** The input of a tool without arguments. */
export const emptyObjectSchema = record({});

export const idSchema = (about: string) => text({ pattern: '^[A-Za-z0-9_-]{1,40}$' }, about);

const modelId = (about: string) => text({ pattern: '^[a-z0-9-]{1,30}\\.[a-z0-9-]{1,40}$' }, about);

const colour = (about: string) => text({ pattern: '^#[0-9a-fA-F]{6}$' }, `${about}, e.g. "#ffb020"`);

export const vec3Schema = (about: string, minimum: number, maximum: number): Schema<Vec3> =>
  list(number(minimum, maximum), [3, 3], about) as Schema<unknown> as Schema<Vec3>;
export type Vec3 = [number, number, number];

const NAME = text({ max: 48 }, 'Readable name, shown in the editor and in rules');
const POSITION = vec3Schema(
  'Bottom-centre [x, y, z] in metres, y up: 0 on the ground, 0.5 on a platform whose top is at 0.5',
  -10_000,
  10_000,
);
const ROTATION = number(-360, 360, 'Yaw in degrees; an object faces +Z at 0');
const SIZE = vec3Schema("[width, height, depth] in metres; left out: the shape's default size", 0.1, 400);
const COLOUR = colour("Colour; left out: the shape's default");
const TAGS = list(
  idSchema('A tag, without "#"'),
  [0, 8],
  'Tags; a rule targets every object wearing a tag by writing it as "#tag"',
);

export function lookSchema({ nullable }: { nullable: boolean }) {
  const look = record(
    {
      shine: oneOf(
        ['matte', 'glossy', 'metal', 'neon'],
        'Surface of built-in shapes; a Library model keeps its own',
      ),
      opacity: number(0.2, 1, '1 is solid (default); lower is see-through'),
      glow: number(0, 1, 'Lit by its own colour: 0 none (default), 1 full neon'),
    },
    [],
    nullable
      ? 'Merged into the current look; null puts it back to plain'
      : 'How the object is drawn; collision is unchanged',
  );
  return nullable ? orNull(look) : look;
}

const BEHAVIORS = {
  repeat: record(
    {
      count: whole(1, 1000, 'How many'),
      offset: vec3Schema('From one copy to the next', -400, 400),
      turn: number(-180, 180, 'Degrees that each copy is turned against the one before; 0 = straight'),
    },
    ['count'],
    'Copies of the object, each shifted from the one before: one object is a whole staircase, row, tower or spiral. ' +
      'Offset [0, 1, 2.6] is one step up and forward',
  ),
  move: record(
    {
      to: vec3Schema('Where to, relative to its own position', -400, 400),
      seconds: number(0.2, 120, 'Each way'),
    },
    [],
    'Slides there and back for ever',
  ),
  spin: record({ speed: number(-720, 720, 'Degrees per second') }, [], 'Spins around the vertical axis'),
  bouncy: record({ strength: number(1, 60) }, [], 'Launches the player upward when landed on'),
  hazard: record(
    {
      effect: oneOf(
        ['respawn', 'lose'],
        '"respawn": back to the last checkpoint; "lose": `amount` off the score',
      ),
      amount: whole(0, 100_000, 'Effect "lose": points taken'),
    },
    [],
    'Touching it hurts',
  ),
  crumble: record(
    {
      delay: number(0.2, 5, 'Seconds after the player steps on it'),
      respawn: number(1, 30, 'Seconds until it is back'),
    },
    [],
    'Falls away under the player and comes back',
  ),
  teleport: record(
    { to: idSchema('The object to land on; not itself, not a template') },
    ['to'],
    'Standing on it sends the player to the top of another object',
  ),
  conveyor: record(
    { speed: number(-20, 20, 'Metres per second; negative runs backwards') },
    [],
    "Carries a player standing on it along the object's forward (+Z)",
  ),
  enemy: record(
    {
      speed: number(0.5, 20, 'Default 3.5'),
      sight: number(0, 100, 'Metres within which it hunts; default 12, 0 = always chasing'),
      fly: flag('Flies instead of walking'),
      stomp: flag('Landing on its head squashes it and fires stomp triggers; default true'),
    },
    [],
    'A creature that hunts the player and goes home when the player gets away. It does not hurt by itself: add ' +
      '`hazard`. On a template, a gift can drop enemies that hunt the player',
  ),
  traffic: record(
    {
      every: number(0.3, 60, 'Seconds between two copies'),
      speed: number(0.5, 80),
      distance: number(2, 2000, 'Metres until a copy disappears'),
    },
    [],
    "A stream of copies that travel along the object's forward: cars, trains, boulders, floating logs. Add `hazard` " +
      'to make them hurt',
  ),
  blink: record(
    {
      on: number(0.3, 30, 'Seconds solid'),
      off: number(0.3, 30, 'Seconds gone'),
      offset: number(0, 60, 'Seconds before the first cycle'),
      stagger: number(0, 10, 'More seconds for each repeat copy: a row blinks as a wave'),
    },
    [],
    'Comes and goes for ever, flickering first. Not together with enemy, traffic or crumble',
  ),
  boost: record(
    {
      strength: number(2, 60, 'Metres per second, forward'),
      lift: number(0, 20, 'Metres per second, upward'),
    },
    [],
    "A speed pad: throws the player along the object's forward for about half a second",
  ),
  surface: record(
    { type: oneOf(['ice', 'mud'], '"ice" is slippery; "mud" is slow and jumps a little lower') },
    [],
    'What it feels like underfoot',
  ),
  switch: record(
    {
      target: idSchema('The tag whose objects it works on, without "#"'),
      action: oneOf(['hide', 'show', 'toggle']),
      once: flag('The first touch only; default true'),
    },
    ['target'],
    'Touching it makes objects disappear, appear or flip: doors, secret bridges. Resets each round',
  ),
  hidden: flag('Starts invisible and non-solid until a switch shows it: give it the tag of the switch'),
  checkpoint: flag('Standing on it makes it the respawn point'),
  finish: flag('Standing on it wins the game'),
  template: flag('Hidden until a spawn action drops copies of it near the player'),
  ghost: flag('Walk-through decoration: no collision, never counts as touched'),
} as const;

const COLLECTIBLE: Schema<boolean | { points?: number }> = {
  ...record({ points: whole(0, 100_000, 'Added to the score the moment it is collected') }),
  type: ['boolean', 'object'],
  description:
    'Disappears when touched (coins, stars). true is worth nothing by itself: pair it with a touch rule. ' +
    '{points: 10} adds 10 to the score, with no rule',
};

type Behavior = typeof BEHAVIORS & { collectible: typeof COLLECTIBLE };
export type ObjectBehaviors = { [K in keyof Behavior]?: Fitting<Behavior[K]> };
export type BehaviorChanges = { [K in keyof Behavior]?: Fitting<Behavior[K]> | null };

export function behaviorsSchema(form: { nullable: false }): Schema<ObjectBehaviors>;
export function behaviorsSchema(form: { nullable: true }): Schema<BehaviorChanges>;
export function behaviorsSchema({ nullable }: { nullable: boolean }): Schema {
  const all: Record<string, Schema> = { ...BEHAVIORS, collectible: COLLECTIBLE };
  const properties = nullable
    ? Object.fromEntries(Object.entries(all).map(([name, behavior]) => [name, orNull(behavior)]))
    : all;
  return record(
    properties,
    [],
    nullable
      ? "Merged into the object's current behaviours; one that is set to null is removed"
      : 'Behaviours to switch on; playground_guide explains each one',
  );
}

export const objectSchema = record(
  {
    shape: oneOf(PLAYGROUND_SHAPES, 'What to place; "model" places the Library model named in `model`'),
    model: modelId('Shape "model" only: an id from playground_list_models'),
    id: idSchema('Own id, so that later calls, rules and behaviours can name the object; left out: made up'),
    name: NAME,
    position: POSITION,
    rotation: ROTATION,
    size: SIZE,
    color: COLOUR,
    look: lookSchema({ nullable: false }),
    tags: TAGS,
    behaviors: behaviorsSchema({ nullable: false }),
  },
  ['shape', 'position'],
);
export type PlaygroundObject = Fitting<typeof objectSchema>;

export const objectUpdateSchema = record(
  {
    id: idSchema('The object to change: an id from playground_get or playground_add_objects'),
    name: NAME,
    position: POSITION,
    rotation: ROTATION,
    size: SIZE,
    color: COLOUR,
    look: lookSchema({ nullable: true }),
    tags: { ...TAGS, description: 'Replaces the whole list of tags' } as typeof TAGS,
    behaviors: behaviorsSchema({ nullable: true }),
  },
  ['id'],
);
export type PlaygroundObjectUpdate = Fitting<typeof objectUpdateSchema>;

const TARGET = 'An object id, or "#tag" for every object wearing the tag';
const METER = idSchema("The id of one of the game's meters");

const triggerSchema = record(
  {
    type: oneOf(
      [
        'touch',
        'gift',
        'likes',
        'likesUser',
        'follow',
        'followGoal',
        'every',
        'score',
        'start',
        'fall',
        'timeup',
        'stomp',
        'meter',
      ],
      'touch: the player touches `target`. gift: a viewer sends `giftId`. likes: every `count` likes from everyone. ' +
        'likesUser: every `count` likes from one viewer. follow: every new follower. followGoal: every `count` new ' +
        'followers. every: every `seconds`. score: the score reaches `reach`. start: the round starts. fall: the player ' +
        "falls. timeup: the score's time limit runs out. stomp: the player squashes the enemy `target`. meter: `meter` " +
        'reaches `at`',
    ),
    target: text({}, `touch, stomp: ${TARGET}`),
    once: flag('touch: each piece counts the first time only; default true'),
    giftId: whole(1, null, 'gift: the TikTok gift id, from playground_list_gifts or studio_search_gifts'),
    giftName: text({ max: 48 }, "gift: the gift's name, for display"),
    count: whole(1, 1_000_000, 'likes, likesUser, followGoal: fire every N'),
    seconds: number(1, 3600, 'every: the interval'),
    reach: whole(-100_000, 100_000, 'score: fires when the score reaches this'),
    meter: METER,
    at: whole(0, 1_000_000, "meter: the value to reach; 0 (default) = runs out, the meter's max = fills up"),
  },
  ['type'],
  'What fires the rule',
);
export type RuleTrigger = Fitting<typeof triggerSchema>;

const actionSchema = record(
  {
    type: oneOf(
      [
        'score',
        'move',
        'reset',
        'respawn',
        'freeze',
        'spawn',
        'message',
        'sound',
        'win',
        'shake',
        'grow',
        'emote',
        'speed',
        'gravity',
        'weather',
        'sky',
        'rescue',
        'meter',
        'show',
        'hide',
        'toggle',
      ],
      'score: add `amount`. move: push the player `amount` forward. reset: the score back to its start, with `wins` ' +
        'the wins and the level too. respawn. freeze: for `seconds`. spawn: drop `count` copies of the template ' +
        '`object`. message: show `text`. sound: play `sound`. win: win the round. shake: the picture. grow: the player ' +
        'by `scale`. emote: the character does `move`. speed, gravity: times `scale`. weather: `kind`. sky: `sky`. ' +
        "rescue: brings back the score that a viewer's reset rule took, if it fires within `seconds` of that; pair it " +
        'with a gift, likes or follow rule. meter: change `meter` by `amount`. show, hide, toggle: `target`',
    ),
    amount: whole(
      -1_000_000,
      1_000_000,
      'score: points to add, negative takes away. move: metres, negative = back (both within ±100000). meter: the ' +
        'change, never 0',
    ),
    seconds: number(
      0,
      120,
      'freeze 0.5 to 30; shake 0.2 to 5; grow, emote, speed, gravity 1 to 30; weather, sky 3 to 120; rescue 5 to 120 ' +
        '(default 30); show, hide, toggle 1 to 120, then it goes back (left out or 0 = until the round ends)',
    ),
    meter: METER,
    target: text({}, `show, hide, toggle: ${TARGET}`),
    wins: flag('reset: also wipes the wins and the level; only on a rule that viewers fire'),
    object: idSchema('spawn: the template object to drop near the player'),
    count: whole(1, 20, 'spawn: how many copies'),
    named: flag(
      'spawn: each copy wears the name and picture of the viewer who fired the rule; gift, likesUser and follow rules',
    ),
    stay: number(5, 120, 'spawn: seconds that each copy lasts; default 20'),
    text: text({ max: 140 }, 'message: what the screen shows'),
    sound: idSchema('sound: a sound id, listed by playground_guide'),
    scale: number(
      0.2,
      3,
      'grow 0.3 to 3 (2 = giant); speed 0.3 to 3 (1.8 = a sprint); gravity 0.2 to 3 (0.4 = the moon)',
    ),
    move: oneOf(PLAYGROUND_EMOTES, 'emote: the move; default "dance"'),
    kind: oneOf(FALLING_THINGS, 'weather: what falls around the player'),
    sky: oneOf(PLAYGROUND_SKIES, "sky: for `seconds`, then back to the world's own"),
  },
  ['type'],
  'What the rule does',
);
export type RuleAction = Fitting<typeof actionSchema>;

const conditionSchema = record(
  {
    what: oneOf(['score', 'meter', 'level', 'lives']),
    meter: METER,
    is: oneOf(['atLeast', 'under']),
    value: whole(-1_000_000, 1_000_000),
  },
  ['what'],
  'The rule acts only while this is true, e.g. {what: "meter", meter: "keys", is: "atLeast", value: 3}; null takes ' +
    'the condition off',
);
export type RuleCondition = Fitting<typeof conditionSchema>;

const RULE_NAME = text({ max: 48 }, "Name; Studio's Actions page shows it for rules that viewers fire");
const RULE = {
  name: RULE_NAME,
  when: triggerSchema,
  do: actionSchema,
  // oxlint-disable-next-line unicorn/no-thenable -- a list in the file of a game, never a method
  then: orNull(
    list(
      actionSchema,
      [0, 3],
      '"and then…": up to 3 more actions, run after `do` in their order; null = none',
    ),
  ),
  pick: orNull(
    oneOf(
      ['all', 'one'],
      '"all" (default) runs every action; "one" makes it a mystery: one of `do` and `then` at random',
    ),
  ),
  if: orNull(conditionSchema),
} as const;

export const ruleSchema = record(
  { id: idSchema('Own id, for later updates and removals; left out: made up'), ...RULE },
  ['when', 'do'],
);
export type PlaygroundRule = Fitting<typeof ruleSchema>;

export const ruleUpdateSchema = record(
  { id: idSchema('The rule to change: an id from playground_get'), ...RULE },
  ['id'],
  'A given `when` or `do` replaces that half, a given `then` the whole list',
);
export type RuleUpdate = Fitting<typeof ruleUpdateSchema>;

const playerSchema = record(
  {
    view: oneOf(
      ['first', 'third', 'side', 'top'],
      'Camera: first person, third person, side (the level runs along +Z) or top',
    ),
    control: oneOf(
      ['walk', 'flap', 'bounce'],
      '"walk": walks and jumps (default). "flap": flaps up on every press, no ground needed. "bounce": jumps by itself ' +
        'on every landing, the streamer only steers',
    ),
    autoplay: flag(
      'The game plays itself, and the streamer can take over for a few seconds; recommended for streams',
    ),
    autoRun: flag('The player runs forward by itself'),
    lanes: oneOf([0, 2, 3, 4, 5], 'autoRun only: 0 steers freely, 2 to 5 = lanes to hop between'),
    laneWidth: number(1, 10, 'Metres between two lanes'),
    speedUp: number(0, 50, 'autoRun only: percent faster per 100 m, up to 2.5 times the speed'),
    spawn: vec3Schema('Where the player starts (bottom-centre)', -10_000, 10_000),
    speed: number(1, 30, 'Running speed in metres per second'),
    jump: number(1, 40, 'Jump strength'),
    jumps: whole(1, 3, 'Jumps before landing: 2 = double jump'),
    gravity: number(0.3, 2.5, '0.4 = the moon, 1.6 = heavy; default 1'),
    lives: whole(0, 9, 'Hurts and falls that a round survives; 0 = unlimited'),
    model: orNull(
      modelId('A Library model to dress the player as, characters work best; null = the default character'),
    ),
    animate: flag('An animated character walks, runs and jumps with its legs; default true'),
    idle: oneOf(['idle', ...PLAYGROUND_EMOTES], 'What an animated character does standing still'),
    win: oneOf(['none', ...PLAYGROUND_EMOTES], 'What an animated character does when the round is won'),
  },
  [],
  'The player',
);
export type PlayerSettings = Fitting<typeof playerSchema>;

const worldSchema = record(
  {
    sky: oneOf(PLAYGROUND_SKIES),
    fog: oneOf(['none', 'light', 'normal', 'thick'], 'How far one can see; default "normal"'),
    weather: oneOf(['none', ...FALLING_THINGS], 'What falls around the player'),
    look: oneOf(
      ['natural', 'vivid', 'warm', 'cool', 'retro', 'noir', 'dream'],
      'A colour grade over the whole picture',
    ),
    ground: flag('false = no ground: the level floats, and falling below `killY` respawns'),
    groundColor: colour('Tint of the floor'),
    groundStyle: oneOf(
      ['plain', 'grass', 'sand', 'snow', 'stone', 'checker', 'water', 'lava'],
      'What the floor is made of',
    ),
    killY: number(-10_000, 10_000, 'Falling below this height counts as a fall'),
    music: oneOf(['off', 'upbeat', 'chill', 'adventure']),
    endless: flag(
      'An endless course: all ahead of the spawn (+Z) is cut into stretches, played first, then shuffled, for ever; ' +
        'goes with score mode "distance"',
    ),
    section: number(10, 200, 'endless: the length of one stretch in metres'),
  },
  [],
  'The world',
);
export type WorldSettings = Fitting<typeof worldSchema>;

const scoreSchema = record(
  {
    mode: oneOf(
      ['points', 'path', 'distance'],
      '"points": rules add and take them. "path": how far along `path` the player stands (step N = score N). ' +
        '"distance": the furthest metre along +Z from the spawn',
    ),
    path: orNull(idSchema('mode "path": the object, usually one with repeat, whose pieces are the steps')),
    goal: whole(0, 1_000_000, 'The score that wins; 0 = no goal'),
    hold: whole(
      0,
      60,
      'Reaching the goal starts a countdown of this many seconds, and the round is won if the score is still there at ' +
        'its end (king of the hill); 0 = off',
    ),
    label: text({ max: 20 }, 'The word by the score, such as "STEPS"'),
    timeLimit: whole(0, 3600, 'Seconds per round, 0 = none; pair it with a timeup rule'),
    levels: flag('Every won round is followed by the next level'),
    levelStep: whole(0, 1_000_000, 'levels: how much the goal grows each level; not with mode "path"'),
  },
  [],
  'Scoring and rounds',
);
export type ScoreSettings = Fitting<typeof scoreSchema>;

const hudSchema = record(
  {
    timer: flag('Show the round timer'),
    gifters: flag('Show who sent gifts'),
    pops: flag('Pop up who sent what as gifts arrive; default true'),
    wins: flag('Show the WINS counter; default true in a game that can be won'),
  },
  [],
  'What the screen shows',
);
export type HudSettings = Fitting<typeof hudSchema>;

const meterSchema = record(
  {
    id: idSchema('The id that rules name, e.g. "hp"'),
    name: text({ max: 20 }, 'The word on its bar, such as "Boss health"'),
    max: whole(1, 1_000_000, 'How much it holds; default 100'),
    start: whole(0, 1_000_000, 'Where it starts every round: 0 = empty (default), `max` = full'),
    color: colour('Colour of its bar'),
    bar: flag('false hides its bar; default true'),
    remove: flag('true takes the meter out; change or remove the rules that use it first'),
  },
  ['id'],
);
export type MeterChange = Fitting<typeof meterSchema>;

export const settingsSchema = record(
  {
    title: text({ max: 48 }, "The game's title"),
    blurb: text({ max: 140 }, 'One sentence that describes the game'),
    player: playerSchema,
    world: worldSchema,
    score: scoreSchema,
    hud: hudSchema,
    meters: list(
      meterSchema,
      [0, 8],
      'Extra numbers with their own bar (a boss health bar, keys, energy); a game holds at most 4. Merged by id: a ' +
        'known id changes that meter, a new one adds a meter, {id, remove: true} takes one out',
    ),
  },
  [],
);
export type PlaygroundSettings = Fitting<typeof settingsSchema>;

export const undoStepsSchema = record({
  steps: { ...whole(1, 20, 'How many editor steps; default 1'), default: 1 } as Schema<number>,
});
