/*
 * Builds the schemas that describe a game object when it is added and when it is changed. Small
 * schemas for ids, colours and vectors go into tables of fields, and these go into `objectSchema`
 * and `objectUpdateSchema`. The look and the behaviours have two forms, chosen by `isUpdate`: in
 * the update form, null resets the look or removes a behaviour, while a field that is left out
 * stays as it is. The TypeScript types are derived from the same values with `Infer`, so a changed
 * schema changes its type too. The constants are built when the module loads, so each must stand
 * above its first use.
 */
import {
  boolean,
  type Infer,
  array,
  number,
  oneOf,
  orNull,
  object,
  type Schema,
  string,
  integer,
} from './schema.ts';

/*
 * A Playground game is a document with objects, rules and settings. AI assistants only know its structure
 * from these schemas, so the descriptions explain what each field does in the game. Lengths are in metres,
 * times in seconds, angles in degrees. The y axis points up.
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

/**
 * `objectSchema` takes its choices for `shape` directly from this list, so a new entry here is
 * accepted there at once.
 */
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

export const WEATHER_KINDS = ['rain', 'snow', 'leaves', 'embers', 'fireflies', 'sparkles'] as const;

/** The schema of a tool without arguments. */
export const emptyObjectSchema = object({});

/**
 * The anchors make the pattern cover the whole text: "door_1" fits, but "" and "#door" don't. As
 * an id or tag can't contain "#", a rule can use that sign to tell a tag from an object's id.
 */
export const idSchema = (description: string) => string({ pattern: '^[A-Za-z0-9_-]{1,40}$' }, description);

/**
 * Needs exactly one dot with lower-case text on both sides: "abc.tree-1" fits, "abc" and "a.b.c"
 * don't. The backslash is doubled because this is a string, not a regex literal. With a single
 * one, the dot would match any character.
 */
export const modelIdSchema = (description: string) =>
  string({ pattern: '^[a-z0-9-]{1,30}\\.[a-z0-9-]{1,40}$' }, description);

/**
 * Only the form with six digits fits, not "#fff" or a colour with an alpha part. The example is
 * appended to the description, so a caller's text shouldn't end with a full stop.
 */
export const colorSchema = (description: string) =>
  string({ pattern: '^#[0-9a-fA-F]{6}$' }, `${description}, e.g. "#ffb020"`);

/**
 * The limits apply to each of the three numbers, not to the vector's length. TypeScript takes the
 * tuple type from the cast without checking it, so the range [3, 3] must stay in step with `Vec3`.
 */
export const vec3Schema = (description: string, minimum: number, maximum: number): Schema<Vec3> =>
  array(number(minimum, maximum), [3, 3], description) as Schema<unknown> as Schema<Vec3>;
export type Vec3 = [number, number, number];

const NAME = string({ max: 48 }, 'Readable name, shown in the editor and in rules');
/**
 * Because y is the bottom, an object of height 2 at y = 0.5 reaches up to 2.5.
 */
const POSITION = vec3Schema(
  'Bottom-centre [x, y, z] in metres, y up: 0 on the ground, 0.5 on a platform whose top is at 0.5',
  -10_000,
  10_000,
);
const ROTATION = number(-360, 360, 'Yaw in degrees; an object faces +Z at 0');
const SIZE = vec3Schema("[width, height, depth] in metres; left out: the shape's default size", 0.1, 400);
const COLOUR = colorSchema("Colour; left out: the shape's default");
const TAGS = array(
  idSchema('A tag, without "#"'),
  [0, 8],
  'Tags; a rule targets every object wearing a tag by writing it as "#tag"',
);

/**
 * Both forms share the same three optional fields, so an update can send just `{ glow: 1 }`.
 */
export function lookSchema({ isUpdate }: { isUpdate: boolean }) {
  const look = object(
    {
      shine: oneOf(
        ['matte', 'glossy', 'metal', 'neon'],
        'Surface of built-in shapes; a Library model keeps its own',
      ),
      opacity: number(0.2, 1, '1 is solid (default); lower is see-through'),
      glow: number(0, 1, 'Lit by its own colour: 0 none (default), 1 full neon'),
    },
    [],
    isUpdate
      ? 'Merged into the current look; null puts it back to plain'
      : 'How the object is drawn; collision is unchanged',
  );
  // Only an update may send null. A new object without a special look simply leaves the field out.
  return isUpdate ? orNull(look) : look;
}

/**
 * The keys are the behaviours' names in both schemas and in both types below, so an entry added
 * here reaches all four. The list after the fields names the required ones: `repeat`, `teleport`
 * and `switch` each have one, while the other object behaviours accept `{}`. Rules between
 * behaviours, such as the one for `blink`, stand only in the descriptions, as each schema covers a
 * single behaviour.
 */
const BEHAVIORS = {
  repeat: object(
    {
      count: integer(1, 1000, 'How many'),
      offset: vec3Schema('From one copy to the next', -400, 400),
      turn: number(-180, 180, 'Degrees that each copy is turned against the one before; 0 = straight'),
    },
    ['count'],
    'Copies of the object, each shifted from the one before: one object is a whole staircase, row, tower or spiral. ' +
      'Offset [0, 1, 2.6] is one step up and forward',
  ),
  move: object(
    {
      to: vec3Schema('Where to, relative to its own position', -400, 400),
      seconds: number(0.2, 120, 'Each way'),
    },
    [],
    'Slides there and back for ever',
  ),
  spin: object({ speed: number(-720, 720, 'Degrees per second') }, [], 'Spins around the vertical axis'),
  bouncy: object({ strength: number(1, 60) }, [], 'Launches the player upward when landed on'),
  hazard: object(
    {
      effect: oneOf(
        ['respawn', 'lose'],
        '"respawn": back to the last checkpoint; "lose": `amount` off the score',
      ),
      amount: integer(0, 100_000, 'Effect "lose": points taken'),
    },
    [],
    'Touching it hurts',
  ),
  crumble: object(
    {
      delay: number(0.2, 5, 'Seconds after the player steps on it'),
      respawn: number(1, 30, 'Seconds until it is back'),
    },
    [],
    'Falls away under the player and comes back',
  ),
  teleport: object(
    { to: idSchema('The object to land on; not itself, not a template') },
    ['to'],
    'Standing on it sends the player to the top of another object',
  ),
  conveyor: object(
    { speed: number(-20, 20, 'Metres per second; negative runs backwards') },
    [],
    "Carries a player standing on it along the object's forward (+Z)",
  ),
  enemy: object(
    {
      speed: number(0.5, 20, 'Default 3.5'),
      sight: number(0, 100, 'Metres within which it hunts; default 12, 0 = always chasing'),
      fly: boolean('Flies instead of walking'),
      stomp: boolean('Landing on its head squashes it and fires stomp triggers; default true'),
    },
    [],
    'A creature that hunts the player and goes home when the player gets away. It does not hurt by itself: add ' +
      '`hazard`. On a template, a gift can drop enemies that hunt the player',
  ),
  traffic: object(
    {
      every: number(0.3, 60, 'Seconds between two copies'),
      speed: number(0.5, 80),
      distance: number(2, 2000, 'Metres until a copy disappears'),
    },
    [],
    "A stream of copies that travel along the object's forward: cars, trains, boulders, floating logs. Add `hazard` " +
      'to make them hurt',
  ),
  blink: object(
    {
      on: number(0.3, 30, 'Seconds solid'),
      off: number(0.3, 30, 'Seconds gone'),
      offset: number(0, 60, 'Seconds before the first cycle'),
      stagger: number(0, 10, 'More seconds for each repeat copy: a row blinks as a wave'),
    },
    [],
    'Comes and goes for ever, flickering first. Not together with enemy, traffic or crumble',
  ),
  boost: object(
    {
      strength: number(2, 60, 'Metres per second, forward'),
      lift: number(0, 20, 'Metres per second, upward'),
    },
    [],
    "A speed pad: throws the player along the object's forward for about half a second",
  ),
  surface: object(
    { type: oneOf(['ice', 'mud'], '"ice" is slippery; "mud" is slow and jumps a little lower') },
    [],
    'What it feels like underfoot',
  ),
  switch: object(
    {
      target: idSchema('The tag whose objects it works on, without "#"'),
      action: oneOf(['hide', 'show', 'toggle']),
      once: boolean('The first touch only; default true'),
    },
    ['target'],
    'Touching it makes objects disappear, appear or flip: doors, secret bridges. Resets each round',
  ),
  hidden: boolean('Starts invisible and non-solid until a switch shows it: give it the tag of the switch'),
  checkpoint: boolean('Standing on it makes it the respawn point'),
  finish: boolean('Standing on it wins the game'),
  template: boolean('Hidden until a spawn action drops copies of it near the player'),
  ghost: boolean('Walk-through decoration: no collision, never counts as touched'),
} as const;

/**
 * Accepts true, false or an object. The spread must come first: `type` and `description` then
 * replace those of the plain object schema, which would otherwise rule out booleans.
 */
const COLLECTIBLE: Schema<boolean | { points?: number }> = {
  ...object({ points: integer(0, 100_000, 'Added to the score the moment it is collected') }),
  type: ['boolean', 'object'],
  description:
    'Disappears when touched (coins, stars). true is worth nothing by itself: pair it with a touch rule. ' +
    '{points: 10} adds 10 to the score, with no rule',
};

/**
 * Must list the same behaviours as the spread in `behaviorsSchema`, as the compiler doesn't
 * compare the two.
 */
type Behavior = typeof BEHAVIORS & { collectible: typeof COLLECTIBLE };
export type ObjectBehaviors = { [K in keyof Behavior]?: Infer<Behavior[K]> };
export type BehaviorChanges = { [K in keyof Behavior]?: Infer<Behavior[K]> | null };

/**
 * The overloads give callers the exact type for a literal true or false. A variable of type
 * `boolean` fits neither of them.
 */
export function behaviorsSchema(form: { isUpdate: false }): Schema<ObjectBehaviors>;
export function behaviorsSchema(form: { isUpdate: true }): Schema<BehaviorChanges>;
export function behaviorsSchema({ isUpdate }: { isUpdate: boolean }): Schema {
  const schemas: Record<string, Schema> = { ...BEHAVIORS, collectible: COLLECTIBLE };
  // Null is allowed for a whole behaviour, not for the fields inside it: `{ spin: null }` removes
  // the spin, but `{ spin: { speed: null } }` doesn't fit.
  const properties = isUpdate
    ? Object.fromEntries(Object.entries(schemas).map(([name, behavior]) => [name, orNull(behavior)]))
    : schemas;
  return object(
    properties,
    [],
    isUpdate
      ? "Merged into the object's current behaviours; one that is set to null is removed"
      : 'Behaviours to switch on; playground_guide explains each one',
  );
}

/**
 * `{ shape: 'coin', position: [0, 1, 0] }` is already enough. That shape "model" goes with `model`
 * is said only in the descriptions, not in the list of required fields.
 */
export const objectSchema = object(
  {
    shape: oneOf(PLAYGROUND_SHAPES, 'What to place; "model" places the Library model named in `model`'),
    model: modelIdSchema('Shape "model" only: an id from playground_list_models'),
    id: idSchema('Own id, so that later calls, rules and behaviours can name the object; left out: made up'),
    name: NAME,
    position: POSITION,
    rotation: ROTATION,
    size: SIZE,
    color: COLOUR,
    look: lookSchema({ isUpdate: false }),
    tags: TAGS,
    behaviors: behaviorsSchema({ isUpdate: false }),
  },
  ['shape', 'position'],
);
export type PlaygroundObject = Infer<typeof objectSchema>;

/**
 * Has no `shape` and no `model`, so an update can't turn an object into another one. Look and
 * behaviours are merged, but tags are replaced: sending ["a"] to an object with "a" and "b" leaves
 * only "a". The copy of `TAGS` gets its own description, so that the text in `objectSchema` stays
 * unchanged.
 */
export const objectUpdateSchema = object(
  {
    id: idSchema('The object to change: an id from playground_get or playground_add_objects'),
    name: NAME,
    position: POSITION,
    rotation: ROTATION,
    size: SIZE,
    color: COLOUR,
    look: lookSchema({ isUpdate: true }),
    tags: { ...TAGS, description: 'Replaces the whole list of tags' } as typeof TAGS,
    behaviors: behaviorsSchema({ isUpdate: true }),
  },
  ['id'],
);
export type PlaygroundObjectUpdate = Infer<typeof objectUpdateSchema>;

/**
 * `steps` may be left out. The spread adds `default` to the schema of the integer, and the cast
 * keeps its type a plain number for `Infer`.
 */
export const undoStepsSchema = object({
  steps: { ...integer(1, 20, 'How many editor steps; default 1'), default: 1 } as Schema<number>,
});
