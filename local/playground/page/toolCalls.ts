/*
 * Lets an AI assistant operate the editor through named tools. The returned function looks up the
 * tool, awaits it and wraps its data or image in a result with the call's id; errors become failed
 * results instead of rejections. Tools that edit first get the game from `getEditableGame`, pass
 * it to an edit function, and hand the new game to `session.edit` with a label.
 */
import type { McpToolHandlers } from '../../../src/shared/playground/mcpTools.ts';
import type { PlaygroundToolCall, PlaygroundToolResult } from '../../../src/shared/records/playground.ts';
import { ROOM_GIFTS } from '../../room/roomGifts.ts';
import {
  addObjects,
  changeSettings,
  deleteObjects,
  EditError,
  changeRules,
  updateObjects,
} from '../model/edits.ts';
import { ASSISTANT_GUIDE } from '../model/guide.ts';
import { MODEL_LIBRARY } from '../model/shapes.ts';
import { TEMPLATES } from '../model/templates.ts';
import { type GameStorage, GameStorageError } from './gameStorage.ts';
import type { GameEditorSession } from './gameEditorSession.ts';
import type { WorldView } from './worldView.ts';

/**
 * Tools return only their payload. The handler at the end adds the id and the outcome.
 */
type ToolResult = Pick<PlaygroundToolResult, 'data' | 'image'>;

const NO_GAME = 'No game is open. Open one first (playground_open).';
const GAME_IS_BEING_TESTED = 'The game is being tested. Stop the test first (playground_stop_test).';

/**
 * Creates a function that runs the tool calls of an AI assistant. The streamer sees each change at once, and
 * can undo it.
 */
export function createAssistantToolHandler(
  session: GameEditorSession,
  storage: GameStorage,
  world: WorldView,
) {
  // Reads the session at the moment of the call, so tools must call it after their change to
  // report the new state.
  const getSummary = () => {
    const { title, objects, rules } = session.history.game;
    return {
      docId: session.openGameId,
      title,
      objects: objects.length,
      rules: rules.length,
      saved: session.isSaved,
    };
  };
  /** Returns the open game. Throws if none is open or if it is being tested. */
  const getEditableGame = () => {
    // Both cases throw an `EditError`, whose message is passed on to the assistant unchanged and
    // tells it which tool to call first.
    if (session.screen === 'home') throw new EditError(NO_GAME);
    if (session.screen === 'play') throw new EditError(GAME_IS_BEING_TESTED);
    return session.history.game;
  };
  const formatCount = (number: number, noun: string) => `${number} ${noun}${number === 1 ? '' : 's'}`;

  const tools: McpToolHandlers<{ via: 'game' }, ToolResult | Promise<ToolResult>> = {
    playground_guide: () => ({ data: ASSISTANT_GUIDE }),
    async playground_open({ target, template = '', gameId = '', title }) {
      if (target === 'home') await session.goHome();
      else if (target === 'new') await session.openNewGame(title);
      else if (target === 'game') await session.openSavedGame(gameId);
      else if (!(await session.openTemplate(template, title))) {
        // Reached when the target is none of the three above and `openTemplate` reports no
        // success. Listing the ids lets the assistant correct its call.
        throw new EditError(
          `There is no template "${template}". There are: ${TEMPLATES.map(({ id }) => id).join(', ')}.`,
        );
      }
      return { data: target === 'home' ? { home: true } : getSummary() };
    },
    playground_list: async () => ({
      data: {
        games: await storage.list(),
        templates: TEMPLATES.map(({ id, title, blurb }) => ({ id, title, blurb })),
      },
    }),
    playground_get: () => ({
      data: {
        ...getSummary(),
        selected: session.selectedIds,
        ...(session.screen !== 'home' && { game: session.history.game }),
      },
    }),
    playground_add_objects({ objects }) {
      const result = addObjects(getEditableGame(), objects);
      session.edit(`AI: add ${formatCount(objects.length, 'object')}`, result.game);
      return { data: { ids: result.ids } };
    },
    playground_update_objects({ updates }) {
      // The arguments are evaluated first, so if the game isn't editable or `updateObjects`
      // throws, `session.edit` is never called.
      session.edit(
        `AI: change ${formatCount(updates.length, 'object')}`,
        updateObjects(getEditableGame(), updates),
      );
      return { data: getSummary() };
    },
    playground_delete_objects({ ids }) {
      session.edit(`AI: delete ${formatCount(ids.length, 'object')}`, deleteObjects(getEditableGame(), ids));
      return { data: getSummary() };
    },
    playground_set_rules(changes) {
      const changed = changeRules(getEditableGame(), changes);
      session.edit('AI: change the rules', changed.game);
      return { data: { ids: changed.ids, rules: changed.game.rules.length } };
    },
    playground_set_settings(settings) {
      session.edit('AI: change the settings', changeSettings(getEditableGame(), settings));
      return { data: getSummary() };
    },
    playground_undo({ steps = 1 }) {
      // Called only for its check: it throws if no game is open or a test is running.
      getEditableGame();
      // A negative number of steps means undo. The summary is spread after the call, so it
      // describes the game that results from it.
      return { data: { undone: session.undoOrRedo(-steps), ...getSummary() } };
    },
    playground_redo({ steps = 1 }) {
      getEditableGame();
      return { data: { redone: session.undoOrRedo(steps), ...getSummary() } };
    },
    async playground_save() {
      getEditableGame();
      return { data: await session.save() };
    },
    async playground_test() {
      getEditableGame();
      // An unsaved game is saved before the test starts. If saving fails, the error ends this tool
      // and no test begins.
      if (!session.isSaved) await session.save();
      session.startTest();
      return { data: { playing: true } };
    },
    playground_stop_test() {
      session.stopTest();
      return { data: { playing: false } };
    },
    playground_screenshot({ angle = 'current', width = 960 }) {
      // Unlike the editing tools, this one also works during a test, so the assistant can see the
      // game being played.
      if (session.screen === 'home') throw new EditError(NO_GAME);
      return { image: world.takeScreenshot(angle, width) };
    },
    playground_list_models({ category, game: source, query = '' }) {
      // Each word must occur in the name or in a tag, but different words may match different
      // texts. An empty query becomes one empty word, which every text contains, so it filters
      // nothing out.
      const searchWords = query.toLowerCase().split(/\s+/);
      const matchingModels = MODEL_LIBRARY.filter(
        ({ id, name, category: kind, tags }) =>
          (!category || kind === category) &&
          (!source || id.startsWith(`${source}.`)) &&
          searchWords.every((word) => [name.toLowerCase(), ...tags].some((text) => text.includes(word))),
      );
      return {
        data: matchingModels.map(({ id, name, category: kind, size }) => ({
          id,
          name,
          category: kind,
          size,
        })),
      };
    },
    playground_list_gifts: () => ({ data: ROOM_GIFTS.map(({ id, name, coins }) => ({ id, name, coins })) }),
    playground_select({ ids }) {
      // All ids are checked before anything is selected, so one wrong id leaves the selection as
      // it was.
      const objectIds = new Set(getEditableGame().objects.map(({ id }) => id));
      const missingId = ids.find((id) => !objectIds.has(id));
      if (missingId !== undefined)
        throw new EditError(`There is no object "${missingId}". See playground_get.`);
      session.selectObjects(ids);
      // With an empty list there is nothing to look at, so the view isn't asked to move.
      if (ids.length > 0) world.lookAtObjects(ids);
      return { data: { selected: ids } };
    },
  };
  // Checks own properties only, so that inherited names such as "toString" don't count as tools.
  const isTool = (name: string): name is keyof typeof tools => Object.hasOwn(tools, name);

  return async ({ id, tool, args, until }: PlaygroundToolCall): Promise<PlaygroundToolResult | null> => {
    // Ignore the call: the assistant has given up waiting, and may have called the tool again.
    if (Date.now() > until) return null;
    try {
      if (!isTool(tool)) return { id, ok: false, error: `This Playground doesn't know ${tool}.` };
      // Awaiting inside the `try` handles tools that return directly and those that return a
      // promise, and also catches rejections.
      return { id, ok: true, ...(await tools[tool](args as never)) };
    } catch (error) {
      // These two kinds of error carry messages meant for reading. Others get a prefix that marks
      // them as unexpected.
      const hasReadableMessage = error instanceof EditError || error instanceof GameStorageError;
      return {
        id,
        ok: false,
        error: hasReadableMessage ? error.message : `Playground stumbled: ${String(error)}`,
      };
    }
  };
}
