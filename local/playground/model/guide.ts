import { MODEL_CATEGORIES, SHAPE_DEFAULTS } from './shapes.ts';
import { MAX_METERS, MAX_OBJECTS, MAX_RULES } from './gameFile.ts';
import { TEMPLATES } from './templates.ts';

export const SOUNDS = ['pling', 'boing', 'thud', 'fanfare'] as const;

const shapeLines = Object.entries(SHAPE_DEFAULTS).map(
  ([shape, { size, color }]) => `- ${shape}: ${size.join(' × ')} m, ${color}`,
);

/** The instructions that AI assistants read before they build a game. */
export const ASSISTANT_GUIDE = `# Playground game files

Metres, seconds, degrees. y is up. \`position\` is an object's bottom-centre: on the ground y = 0, on a platform whose top is at 0.5, y = 0.5. \`rotation\` is yaw; at 0 an object faces +Z, and the player starts looking along +Z.

## Shapes and their default size (width × height × depth) and colour
${shapeLines.join('\n')}
- model: a Library model, with its own size. Categories: ${MODEL_CATEGORIES.join(', ')}.

## Behaviours that this Playground plays
repeat, move, spin, bouncy, hazard, crumble, teleport, conveyor, blink, boost, switch, hidden, collectible, checkpoint, finish, template, ghost. Coins are walked through; give them \`collectible\` to be taken.

## Rules
Triggers: touch, gift, likes, likesUser, follow, followGoal, every, score, start, fall, timeup, meter.
Actions: score, move, reset, respawn, freeze, spawn, message, sound, win, shake, grow, emote, speed, gravity, sky, rescue, meter, show, hide, toggle.
Sounds: ${SOUNDS.join(', ')}. A rescue belongs to a reset that viewers fire.

## Kept in the file, but not played here
This is the practice Playground. It saves, merges and undoes everything that its tools take, but does not act on: the behaviours enemy, traffic and surface, the trigger stomp, the action weather; player control flap and bounce, autoplay, lanes, view first (plays as third), model and its moves; world fog, weather, look, music and endless. Build games that work without them.

## Limits
${MAX_OBJECTS} objects, ${MAX_RULES} rules, ${MAX_METERS} meters, 200 undo steps.

## Recipes
- Staircase: one platform with {repeat: {count: 12, offset: [0, 0.4, 2.6]}}, and score {mode: "path", path: its id, goal: 12}.
- Coin rush: coins tagged loot with {collectible: {points: 1}}, score {goal: 20, timeLimit: 60}, hud {timer: true}.
- Obby: world {ground: false}, platforms 4 m apart, a pad with checkpoint half-way, a flag with finish.
- Tug of war: a gift rule that scores +5, another that scores −5, score {goal: 50}.
- King of the hill: score {goal: 20, hold: 10}.
- Boss: a meter hp {max: 100, start: 100}, a gift rule {type: "meter", meter: "hp", amount: -10}, and a rule when meter hp runs out → win.

Steps higher than 0.45 m need a jump; the usual jump reaches 1.5 m. Templates: ${TEMPLATES.map(({ id }) => id).join(', ')}.
Look at your work with playground_screenshot, then playground_test.`;
