import { PLAYGROUND_RULE_COMMANDS } from '../records/actions.ts';
import { WEATHER_KINDS, PLAYGROUND_EMOTES, PLAYGROUND_SKIES, idSchema } from './documentSchemas.ts';
import { boolean, type Infer, array, number, oneOf, orNull, object, string, integer } from './schema.ts';

const TARGET = 'An object id, or "#tag" for every object wearing the tag';
const METER = idSchema("The id of one of the game's meters");

const triggerSchema = object(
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
    target: string({}, `touch, stomp: ${TARGET}`),
    once: boolean('touch: each piece counts the first time only; default true'),
    giftId: integer(1, null, 'gift: the TikTok gift id, from playground_list_gifts or studio_search_gifts'),
    giftName: string({ max: 48 }, "gift: the gift's name, for display"),
    count: integer(1, 1_000_000, 'likes, likesUser, followGoal: fire every N'),
    seconds: number(1, 3600, 'every: the interval'),
    reach: integer(-100_000, 100_000, 'score: fires when the score reaches this'),
    meter: METER,
    at: integer(
      0,
      1_000_000,
      "meter: the value to reach; 0 (default) = runs out, the meter's max = fills up",
    ),
  },
  ['type'],
  'What fires the rule',
);
export type RuleTrigger = Infer<typeof triggerSchema>;

const actionSchema = object(
  {
    type: oneOf(
      PLAYGROUND_RULE_COMMANDS,
      'score: add `amount`. move: push the player `amount` forward. reset: the score back to its start, with `wins` ' +
        'the wins and the level too. respawn. freeze: for `seconds`. spawn: drop `count` copies of the template ' +
        '`object`. message: show `text`. sound: play `sound`. win: win the round. shake: the picture. grow: the player ' +
        'by `scale`. emote: the character does `move`. speed, gravity: times `scale`. weather: `kind`. sky: `sky`. ' +
        "rescue: brings back the score that a viewer's reset rule took, if it fires within `seconds` of that; pair it " +
        'with a gift, likes or follow rule. meter: change `meter` by `amount`. show, hide, toggle: `target`',
    ),
    amount: integer(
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
    target: string({}, `show, hide, toggle: ${TARGET}`),
    wins: boolean('reset: also wipes the wins and the level; only on a rule that viewers fire'),
    object: idSchema('spawn: the template object to drop near the player'),
    count: integer(1, 20, 'spawn: how many copies'),
    named: boolean(
      'spawn: each copy wears the name and picture of the viewer who fired the rule; gift, likesUser and follow rules',
    ),
    stay: number(5, 120, 'spawn: seconds that each copy lasts; default 20'),
    text: string({ max: 140 }, 'message: what the screen shows'),
    sound: idSchema('sound: a sound id, listed by playground_guide'),
    scale: number(
      0.2,
      3,
      'grow 0.3 to 3 (2 = giant); speed 0.3 to 3 (1.8 = a sprint); gravity 0.2 to 3 (0.4 = the moon)',
    ),
    move: oneOf(PLAYGROUND_EMOTES, 'emote: the move; default "dance"'),
    kind: oneOf(WEATHER_KINDS, 'weather: what falls around the player'),
    sky: oneOf(PLAYGROUND_SKIES, "sky: for `seconds`, then back to the world's own"),
  },
  ['type'],
  'What the rule does',
);
export type RuleAction = Infer<typeof actionSchema>;

const conditionSchema = object(
  {
    what: oneOf(['score', 'meter', 'level', 'lives']),
    meter: METER,
    is: oneOf(['atLeast', 'under']),
    value: integer(-1_000_000, 1_000_000),
  },
  ['what'],
  'The rule acts only while this is true, e.g. {what: "meter", meter: "keys", is: "atLeast", value: 3}; null takes ' +
    'the condition off',
);
export type RuleCondition = Infer<typeof conditionSchema>;

const RULE_NAME = string({ max: 48 }, "Name; Studio's Actions page shows it for rules that viewers fire");
const RULE = {
  name: RULE_NAME,
  when: triggerSchema,
  do: actionSchema,
  // oxlint-disable-next-line unicorn/no-thenable -- a list in the file of a game, never a method
  then: orNull(
    array(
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

export const ruleSchema = object(
  { id: idSchema('Own id, for later updates and removals; left out: made up'), ...RULE },
  ['when', 'do'],
);
export type PlaygroundRule = Infer<typeof ruleSchema>;

export const ruleUpdateSchema = object(
  { id: idSchema('The rule to change: an id from playground_get'), ...RULE },
  ['id'],
  'A given `when` or `do` replaces that half, a given `then` the whole list',
);
export type RuleUpdate = Infer<typeof ruleUpdateSchema>;
