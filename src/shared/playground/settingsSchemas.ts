import {
  WEATHER_KINDS,
  PLAYGROUND_EMOTES,
  PLAYGROUND_SKIES,
  colorSchema,
  idSchema,
  modelIdSchema,
  vec3Schema,
} from './documentSchemas.ts';
import { boolean, type Infer, array, number, oneOf, orNull, object, string, integer } from './schema.ts';

const playerSchema = object(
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
    autoplay: boolean(
      'The game plays itself, and the streamer can take over for a few seconds; recommended for streams',
    ),
    autoRun: boolean('The player runs forward by itself'),
    lanes: oneOf([0, 2, 3, 4, 5], 'autoRun only: 0 steers freely, 2 to 5 = lanes to hop between'),
    laneWidth: number(1, 10, 'Metres between two lanes'),
    speedUp: number(0, 50, 'autoRun only: percent faster per 100 m, up to 2.5 times the speed'),
    spawn: vec3Schema('Where the player starts (bottom-centre)', -10_000, 10_000),
    speed: number(1, 30, 'Running speed in metres per second'),
    jump: number(1, 40, 'Jump strength'),
    jumps: integer(1, 3, 'Jumps before landing: 2 = double jump'),
    gravity: number(0.3, 2.5, '0.4 = the moon, 1.6 = heavy; default 1'),
    lives: integer(0, 9, 'Hurts and falls that a round survives; 0 = unlimited'),
    model: orNull(
      modelIdSchema(
        'A Library model to dress the player as, characters work best; null = the default character',
      ),
    ),
    animate: boolean('An animated character walks, runs and jumps with its legs; default true'),
    idle: oneOf(['idle', ...PLAYGROUND_EMOTES], 'What an animated character does standing still'),
    win: oneOf(['none', ...PLAYGROUND_EMOTES], 'What an animated character does when the round is won'),
  },
  [],
  'The player',
);
export type PlayerSettings = Infer<typeof playerSchema>;

const worldSchema = object(
  {
    sky: oneOf(PLAYGROUND_SKIES),
    fog: oneOf(['none', 'light', 'normal', 'thick'], 'How far one can see; default "normal"'),
    weather: oneOf(['none', ...WEATHER_KINDS], 'What falls around the player'),
    look: oneOf(
      ['natural', 'vivid', 'warm', 'cool', 'retro', 'noir', 'dream'],
      'A colour grade over the whole picture',
    ),
    ground: boolean('false = no ground: the level floats, and falling below `killY` respawns'),
    groundColor: colorSchema('Tint of the floor'),
    groundStyle: oneOf(
      ['plain', 'grass', 'sand', 'snow', 'stone', 'checker', 'water', 'lava'],
      'What the floor is made of',
    ),
    killY: number(-10_000, 10_000, 'Falling below this height counts as a fall'),
    music: oneOf(['off', 'upbeat', 'chill', 'adventure']),
    endless: boolean(
      'An endless course: all ahead of the spawn (+Z) is cut into stretches, played first, then shuffled, for ever; ' +
        'goes with score mode "distance"',
    ),
    section: number(10, 200, 'endless: the length of one stretch in metres'),
  },
  [],
  'The world',
);
export type WorldSettings = Infer<typeof worldSchema>;

const scoreSchema = object(
  {
    mode: oneOf(
      ['points', 'path', 'distance'],
      '"points": rules add and take them. "path": how far along `path` the player stands (step N = score N). ' +
        '"distance": the furthest metre along +Z from the spawn',
    ),
    path: orNull(idSchema('mode "path": the object, usually one with repeat, whose pieces are the steps')),
    goal: integer(0, 1_000_000, 'The score that wins; 0 = no goal'),
    hold: integer(
      0,
      60,
      'Reaching the goal starts a countdown of this many seconds, and the round is won if the score is still there at ' +
        'its end (king of the hill); 0 = off',
    ),
    label: string({ max: 20 }, 'The word by the score, such as "STEPS"'),
    timeLimit: integer(0, 3600, 'Seconds per round, 0 = none; pair it with a timeup rule'),
    levels: boolean('Every won round is followed by the next level'),
    levelStep: integer(0, 1_000_000, 'levels: how much the goal grows each level; not with mode "path"'),
  },
  [],
  'Scoring and rounds',
);
export type ScoreSettings = Infer<typeof scoreSchema>;

const hudSchema = object(
  {
    timer: boolean('Show the round timer'),
    gifters: boolean('Show who sent gifts'),
    pops: boolean('Pop up who sent what as gifts arrive; default true'),
    wins: boolean('Show the WINS counter; default true in a game that can be won'),
  },
  [],
  'What the screen shows',
);
export type HudSettings = Infer<typeof hudSchema>;

const meterSchema = object(
  {
    id: idSchema('The id that rules name, e.g. "hp"'),
    name: string({ max: 20 }, 'The word on its bar, such as "Boss health"'),
    max: integer(1, 1_000_000, 'How much it holds; default 100'),
    start: integer(0, 1_000_000, 'Where it starts every round: 0 = empty (default), `max` = full'),
    color: colorSchema('Colour of its bar'),
    bar: boolean('false hides its bar; default true'),
    remove: boolean('true takes the meter out; change or remove the rules that use it first'),
  },
  ['id'],
);
export type MeterChange = Infer<typeof meterSchema>;

export const settingsSchema = object(
  {
    title: string({ max: 48 }, "The game's title"),
    blurb: string({ max: 140 }, 'One sentence that describes the game'),
    player: playerSchema,
    world: worldSchema,
    score: scoreSchema,
    hud: hudSchema,
    meters: array(
      meterSchema,
      [0, 8],
      'Extra numbers with their own bar (a boss health bar, keys, energy); a game holds at most 4. Merged by id: a ' +
        'known id changes that meter, a new one adds a meter, {id, remove: true} takes one out',
    ),
  },
  [],
);
export type PlaygroundSettings = Infer<typeof settingsSchema>;
