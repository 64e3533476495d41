import { countedTriggerTypes, hasThreshold, triggerTypes } from '../actions/triggerTypes.ts';
import {
  emptyObjectSchema,
  idSchema,
  objectSchema,
  objectUpdateSchema,
  undoStepsSchema,
} from './documentSchemas.ts';
import { ruleSchema, ruleUpdateSchema } from './ruleSchemas.ts';
import { settingsSchema } from './settingsSchemas.ts';
import { type Infer, type JsonSchema, array, oneOf, object, string, integer } from './schema.ts';

/**
 * What a tool may do. AI apps show this, or ask the streamer before they call a destructive tool. The field
 * names come from the Model Context Protocol (MCP).
 * - `read-only`: changes nothing
 * - `additive`: only adds something
 * - `replacing`: replaces or deletes something. A second call with the same arguments changes nothing more
 * - `destructive`: the same, but each call changes something again
 * - `harmless`: only changes what the streamer sees, such as the selection
 */
export const MCP_TOOL_HINTS = {
  'read-only': { readOnlyHint: true, destructiveHint: false, idempotentHint: true, openWorldHint: false },
  additive: { readOnlyHint: false, destructiveHint: false, idempotentHint: false, openWorldHint: false },
  replacing: { readOnlyHint: false, destructiveHint: true, idempotentHint: true, openWorldHint: false },
  destructive: { readOnlyHint: false, destructiveHint: true, idempotentHint: false, openWorldHint: false },
  harmless: { readOnlyHint: false, destructiveHint: false, idempotentHint: true, openWorldHint: false },
} as const;

type Hints = (typeof MCP_TOOL_HINTS)[keyof typeof MCP_TOOL_HINTS];

/** A tool that an AI assistant can call. */
export interface McpTool {
  readonly name: McpToolName;
  readonly title: string;
  readonly description: string;
  readonly inputSchema: JsonSchema;
  readonly annotations: { readonly title: string } & Hints;
  readonly via: 'launcher' | 'game';
  readonly operation?: McpOperation;
  readonly timeoutMs?: number;
}

/** An entry of `TOOLS`. */
interface ToolDefinition {
  /** A short English title for the AI app. */
  title: string;
  /** Whether the launcher runs the tool or the running Playground game. */
  via: McpTool['via'];
  /**
   * With `via: 'launcher'`: the request that the launcher page handles to run the tool. If it is missing, the
   * main process runs the tool.
   */
  operation?: string;
  /** What a call may change: see `MCP_TOOL_HINTS`. */
  hints: keyof typeof MCP_TOOL_HINTS;
  /** For the assistant, in English: what the tool does, when to call it, and what it returns. */
  description: string;
  /** Missing if the tool has no arguments. */
  inputSchema?: JsonSchema;
  /** With `via: 'game'`: how long a call may take, in ms. Only set for slow tools. */
  timeoutMs?: number;
}

export const defineMcpTool = ({
  hints,
  inputSchema,
  timeoutMs,
  ...tool
}: ToolDefinition & Pick<McpTool, 'name' | 'operation'>): McpTool => ({
  ...tool,
  inputSchema: inputSchema ?? emptyObjectSchema,
  annotations: { title: tool.title, ...MCP_TOOL_HINTS[hints] },
  ...(timeoutMs && { timeoutMs }),
});

const thresholdTypes = countedTriggerTypes.map(({ type }) => type).filter(hasThreshold);

export const triggerChangeSchema = object(
  {
    type: oneOf([...triggerTypes.map(({ type }) => type), 'off', 'default']),
    giftId: integer(1, null, "type 'gift': the TikTok gift id."),
    count: integer(1, 1_000_000, `type ${thresholdTypes.map((type) => `'${type}'`).join(' / ')}: every N.`),
  },
  ['type'],
);

const countedTriggersText = countedTriggerTypes
  .map(
    ({ type, textForAssistants }) =>
      `'${type}' ${hasThreshold(type) ? 'with count ' : ''}(${textForAssistants})`,
  )
  .join(', ');

const actionId = string({ min: 1, max: 120 }, 'An action id from studio_list_actions.');

/** All tools, by the name under which AI assistants call them. */
const TOOLS = {
  zanderloop_status: {
    title: 'Zanderloop status',
    via: 'launcher',
    hints: 'read-only',
    description:
      'See what Zanderloop is doing right now: the launcher version, whether the streamer is signed in, whether TikTok LIVE is connected (username, live, viewers), which game is running, and whether Zanderloop Playground (the no-code game maker) is open and ready for AI control. Call this first, and again whenever another tool says something is not running.',
  },
  zanderloop_list_games: {
    title: 'List Zanderloop games',
    via: 'launcher',
    operation: 'games',
    hints: 'read-only',
    description:
      "List the games this account can play in Zanderloop, with each game's id, title and whether it is installed. Pass an id from here to zanderloop_launch_game.",
  },
  zanderloop_launch_game: {
    title: 'Launch a game',
    via: 'launcher',
    operation: 'launch',
    hints: 'replacing',
    description:
      "Start a game on the streamer's PC, exactly like pressing Play in the store; it is downloaded first when needed. Closes whatever other game is running. Waits until the game window is up, or says it is still starting. To build games use playground_open instead — it launches Playground and opens the editor in one step.",
    inputSchema: object(
      {
        gameId: string(
          { pattern: '^[a-z0-9-]{1,40}$' },
          "A game id from zanderloop_list_games, e.g. 'playground'.",
        ),
      },
      ['gameId'],
    ),
  },
  studio_list_actions: {
    title: 'List Studio actions',
    via: 'launcher',
    operation: 'actions',
    hints: 'read-only',
    description:
      "List the running game's Studio actions, which are what TikTok viewers can make happen in it: each action's id, label, kind (help / hurt / special) and what triggers it right now (a gift, every N likes, a follow, or off). Needs a running game. The ids serve studio_test_action and studio_bind_action.",
  },
  studio_test_action: {
    title: 'Test a Studio action',
    via: 'launcher',
    hints: 'destructive',
    description:
      "Fire one of the running game's actions right now, exactly like Studio's Test button: the effect really happens in the live game (and on stream). Use it to demo an action or check that it works. Ids come from studio_list_actions.",
    inputSchema: object({ actionId }, ['actionId']),
  },
  studio_bind_action: {
    title: 'Change what triggers an action',
    via: 'launcher',
    hints: 'replacing',
    description: `Change what triggers one of the running game's actions — the same as editing it in Studio → Actions, saved immediately and applied to the running game. Trigger types: 'gift' with giftId (a viewer sends that gift; ids from studio_search_gifts), ${countedTriggersText}, 'off' (never fires), 'default' (back to the game's own trigger).`,
    inputSchema: object({ actionId, trigger: triggerChangeSchema }, ['actionId', 'trigger']),
  },
  studio_search_gifts: {
    title: 'Search TikTok gifts',
    via: 'launcher',
    operation: 'gifts',
    hints: 'read-only',
    description:
      'Search the TikTok gift catalogue by name. Answers gift ids with their coin prices; an id serves studio_bind_action or a Playground gift rule. An empty query lists the cheapest gifts first.',
    inputSchema: object(
      {
        query: string({ max: 60 }, 'Part of the gift name; an empty text asks for the cheapest gifts.'),
        limit: integer(1, 50, 'How many results (default 20).'),
      },
      ['query'],
    ),
  },
  playground_guide: {
    title: 'Playground guide',
    via: 'game',
    hints: 'read-only',
    description:
      "Read this before building anything: the complete, always-current reference for Playground game files. Coordinates (y is up, position is an object's bottom-centre in metres, rotation is yaw in degrees), every shape with its default size, every behaviour with its fields and ranges, the player, world, score and hud settings, rule triggers and actions, limits, the model Library's categories, and short recipes (staircase, obby, tug of war, timed coin rush, runner, monster arena, one-button flyer, king of the hill). Needs Playground open (playground_open).",
  },
  playground_open: {
    title: 'Open the Playground editor',
    via: 'game',
    hints: 'destructive',
    timeoutMs: 120_000,
    description:
      "Open the Playground editor, launching Playground first when it is not running (that can take up to a minute and closes any other running game). target 'new' makes a blank game (optional title); 'template' makes an editable copy of a template (template: an id from playground_list, e.g. 'staircase'; optional title); 'game' opens one of the streamer's saved games (gameId from playground_list); 'home' shows Playground's home screen. Answers a summary of the open game. Everything you build next shows live on the streamer's screen.",
    inputSchema: object(
      {
        target: oneOf(['home', 'new', 'template', 'game']),
        template: string({ max: 40 }, "target 'template': an id from playground_list."),
        gameId: string({ max: 40 }, "target 'game': an id from playground_list."),
        title: string({ max: 48 }, "target 'new' or 'template': the new game's title."),
      },
      ['target'],
    ),
  },
  playground_list: {
    title: 'List Playground games and templates',
    via: 'game',
    hints: 'read-only',
    description:
      "List the streamer's saved Playground games and the templates you can start from (ids and titles), for playground_open.",
  },
  playground_get: {
    title: 'Read the open game',
    via: 'game',
    hints: 'read-only',
    description:
      'Get the game open in the editor: the full game file (every object with its id, position, size, colour, tags and behaviors; every rule; the player / world / score / hud settings), its id, whether it has unsaved changes, and what is selected. Call this before changing a game you did not just build, so you know the ids.',
  },
  playground_add_objects: {
    title: 'Add objects',
    via: 'game',
    hints: 'additive',
    description:
      "Add up to 200 objects to the open game in one undo step. position is the bottom-centre with y up: on the ground y = 0; on top of a platform whose top is at 0.5, y = 0.5. An omitted size or colour takes the shape's default. Answers the new ids. Prefer ONE object with a repeat behavior over many copies — a 12-step staircase is one platform with {repeat: {count: 12, offset: [0, 1, 2.6]}}.",
    inputSchema: object({ objects: array(objectSchema, [1, 200]) }, ['objects']),
  },
  playground_update_objects: {
    title: 'Change objects',
    via: 'game',
    hints: 'replacing',
    description:
      "Change existing objects by id: move, turn, resize, recolour, rename, retag, or change behaviours. Behaviours are merged into the object's current ones; a behaviour set to null is removed. Up to 200 changes in one undo step.",
    inputSchema: object({ updates: array(objectUpdateSchema, [1, 200]) }, ['updates']),
  },
  playground_delete_objects: {
    title: 'Delete objects',
    via: 'game',
    hints: 'replacing',
    description:
      'Delete objects by id (one undo step — playground_undo brings them back). Rules that name a deleted object stop working; check with playground_get.',
    inputSchema: object({ ids: array(idSchema('An object id'), [1, 400]) }, ['ids']),
  },
  playground_set_rules: {
    title: 'Add, change or remove rules',
    via: 'game',
    hints: 'destructive',
    description:
      "Edit the game's rules: one-sentence \"When X → do Y\" logic, at most 40 per game. add new rules, update existing ones by id (a given when or do replaces that half), remove by id, all in one undo step. Rules triggered by viewers (gift, likes, likesUser, follow, followGoal) automatically become Studio actions the streamer can rebind. Example, 1 point for every object tagged loot: {add: [{when: {type: 'touch', target: '#loot'}, do: {type: 'score', amount: 1}}]}. A rule may also carry then (up to 3 more actions, \"and then…\"), pick 'one' (a mystery: one of them at random) and if (it acts only while a condition is true).",
    inputSchema: object({
      add: array(ruleSchema, [0, 40], 'New rules'),
      update: array(ruleUpdateSchema, [0, 40], 'Changes of existing rules'),
      remove: array(idSchema('A rule id'), [0, 40], 'Rules to take out'),
    }),
  },
  playground_set_settings: {
    title: 'Change game settings',
    via: 'game',
    hints: 'replacing',
    description:
      "Change the open game's settings, in one undo step. Only what you pass changes, and each section is merged: title, blurb, player (camera view, controls walk and jump, flap or bounce, autoplay, auto-run and lanes, spawn point, speed, jump, extra jumps, gravity, lives, character model and its moves), world (sky, fog, weather, colour grade, ground and its style, fall height, music, endless course), score (points, path or distance, the path object, goal, hold the goal, label, time limit), hud (timer, gifters, gift pops), meters (extra numbers with their own bar: a boss health bar, keys, energy).",
    inputSchema: settingsSchema,
  },
  playground_undo: {
    title: 'Undo',
    via: 'game',
    hints: 'destructive',
    description:
      "Undo the last editor steps (default 1). Each AI edit is one step labelled 'AI: …'; the streamer's own edits are steps too.",
    inputSchema: undoStepsSchema,
  },
  playground_redo: {
    title: 'Redo',
    via: 'game',
    hints: 'destructive',
    description: 'Redo steps that were undone (default 1).',
    inputSchema: undoStepsSchema,
  },
  playground_save: {
    title: 'Save the game',
    via: 'game',
    hints: 'replacing',
    description:
      "Save the open game to the streamer's account — the editor's own Save, thumbnail included. Returns the game id, its version and any problems the server found (e.g. a rule pointing at a missing object). Saving never publishes.",
  },
  playground_test: {
    title: 'Play-test the game',
    via: 'game',
    hints: 'destructive',
    timeoutMs: 30_000,
    description:
      "Save if needed, then start a Test run of the open game: the streamer plays it for real, server-scored, and viewers' gifts work. Use playground_stop_test to return to the editor.",
  },
  playground_stop_test: {
    title: 'Stop the test',
    via: 'game',
    hints: 'harmless',
    description: 'Stop the Test run and go back to the editor.',
  },
  playground_screenshot: {
    title: 'Screenshot the editor',
    via: 'game',
    hints: 'read-only',
    description:
      "Take a screenshot so you can SEE what you built. angle: 'current' (the streamer's view, default), 'overview' (the whole level), 'top' (straight down), 'side', 'player' (from the spawn point). Check your work with it after building.",
    inputSchema: object({
      angle: oneOf(['current', 'overview', 'top', 'side', 'player']),
      width: integer(320, 1280, 'Image width in pixels.'),
    }),
  },
  playground_list_models: {
    title: 'Browse the model Library',
    via: 'game',
    hints: 'read-only',
    description:
      "Browse the model Library (characters, enemies, vehicles, platforms, buildings, nature, hazards, props) by category, by the Zanderloop game a model comes from, or by a search query. Answers model ids with names and default sizes. Place a model with playground_add_objects (shape 'model' with model set to the id) or make it the player's character with playground_set_settings (player.model).",
    inputSchema: object({
      category: string(
        { max: 30 },
        'characters, enemies, vehicles, platforms, buildings, nature, hazards or props.',
      ),
      game: string({ max: 30 }, 'The id of the game that the models come from.'),
      query: string({ max: 60 }, 'Words in the model name or tags.'),
    }),
  },
  playground_list_gifts: {
    title: 'List gifts for rules',
    via: 'game',
    hints: 'read-only',
    description:
      "The editor's gift list — id, name and coin price of the gifts most sent on TikTok LIVE — for gift rules.",
  },
  playground_select: {
    title: 'Select and frame objects',
    via: 'game',
    hints: 'harmless',
    description:
      'Select objects in the editor and frame the camera on them, so the streamer can see what you mean. An empty list clears the selection.',
    inputSchema: object({ ids: array(idSchema('An object id'), [0, 400]) }, ['ids']),
  },
} as const satisfies Record<string, ToolDefinition>;

type Tools = typeof TOOLS;
export type McpToolName = keyof Tools;

type ArgumentsOf<Definition> = Definition extends { inputSchema: infer Arguments }
  ? Infer<Arguments>
  : Infer<typeof emptyObjectSchema>;

/** A function for each tool whose definition matches `Definition`, such as `{ via: 'game' }`. */
export type McpToolHandlers<Definition, Result> = {
  [Name in McpToolName as Tools[Name] extends Definition ? Name : never]: (
    args: ArgumentsOf<Tools[Name]>,
  ) => Result;
};

type LauncherPageTool = Extract<Tools[McpToolName], { operation: string }>;
export type McpOperation = LauncherPageTool['operation'];
export type McpOperationArguments<Operation extends McpOperation> = ArgumentsOf<
  Extract<LauncherPageTool, { operation: Operation }>
>;

export const MCP_TOOLS: readonly McpTool[] = (Object.keys(TOOLS) as McpToolName[]).map((name) =>
  defineMcpTool({ name, ...TOOLS[name] }),
);

export const MCP_TOOLS_BY_NAME: ReadonlyMap<string, McpTool> = new Map(
  MCP_TOOLS.map((tool) => [tool.name, tool]),
);

/**
 * The ports that the MCP server may use. There are only a few, because streamers paste the server's URL into
 * their AI apps.
 */
export const MCP_PORTS: readonly number[] = Array.from({ length: 10 }, (_, n) => 47_880 + n);
