import { createEmptyGame, type GameFile } from '../model/gameFile.ts';
import { createEditHistory, type EditHistory } from '../model/history.ts';
import { findBrokenReferences } from '../model/edits.ts';
import { createGameFromTemplate, TEMPLATES } from '../model/templates.ts';
import { createGameRun, type GameRun, type GameEvent } from '../play/gameRun.ts';
import type { GameStorage } from './gameStorage.ts';

export type ScreenName = 'home' | 'editor' | 'play';

/**
 * The state of the page: the open game with its undo history, and the game run, if the game is being played.
 */
export interface GameEditorSession {
  readonly screen: ScreenName;
  readonly history: EditHistory;
  /**
   * The id of the game. A new game has one before it is first saved, because the ids of its actions contain
   * it.
   */
  readonly openGameId: string;
  /** The game has no unsaved changes. */
  readonly isSaved: boolean;
  /** The ids of the selected objects. */
  readonly selectedIds: readonly string[];
  /** The running game. Null in the editor. */
  readonly gameRun: GameRun | null;
  /**
   * Shows the home screen. This and all functions that open another game first save unsaved changes. If
   * saving fails, they reject, and the game stays open.
   */
  goHome(): Promise<void>;
  openNewGame(title?: string): Promise<void>;
  openTemplate(id: string, title?: string): Promise<boolean>;
  openSavedGame(id: string): Promise<void>;
  /** Replaces the open game by a changed version. `label`: the name of this step in the undo history. */
  edit(label: string, game: GameFile): void;
  /**
   * Undoes edits if `steps` is negative, otherwise redoes them. Returns how many were undone or redone.
   */
  undoOrRedo(steps: number): number;
  selectObjects(ids: readonly string[]): void;
  save(): Promise<{ id: string; version: number; problems: string[] }>;
  /** Starts the open game, so that the streamer can play it. */
  startTest(): void;
  stopTest(): void;
}

/**
 * Creates the id of a new game. The game keeps it when it is saved, because Studio saves the streamer's
 * settings under this id.
 */
const createGameId = () => `my-${crypto.randomUUID().slice(0, 18)}`;

export function createGameEditorSession(
  storage: GameStorage,
  onChange: () => void,
  onEvent: (event: GameEvent) => void,
): GameEditorSession {
  let currentScreen: ScreenName = 'home';
  let history = createEditHistory(createEmptyGame());
  let openGameId = createGameId();
  /** The id under which to save the game. Null for another account's game: saving then creates a copy. */
  let idToSaveUnder: string | null = openGameId;
  let lastSavedGame: GameFile | null = null;
  let selectedIds: readonly string[] = [];
  let gameRun: GameRun | null = null;

  const save = async () => {
    const { game } = history;
    const gameIdBeforeSaving = openGameId;
    const { id, version } = await storage.save(idToSaveUnder, game);
    // While the game was being saved, the streamer may have opened another one. Don't mark that one as saved.
    if (openGameId === gameIdBeforeSaving) {
      idToSaveUnder = id;
      lastSavedGame = game;
      onChange();
    }
    return { id, version, problems: findBrokenReferences(game) };
  };
  const saveUnsavedChanges = async () => {
    if (currentScreen !== 'home' && history.canUndo && lastSavedGame !== history.game) await save();
  };

  const openGame = (game: GameFile, id = createGameId(), isMine = true) => {
    history = createEditHistory(game);
    openGameId = id;
    idToSaveUnder = isMine ? id : null;
    lastSavedGame = null;
    selectedIds = [];
    gameRun = null;
    currentScreen = 'editor';
    onChange();
  };

  return {
    get screen() {
      return currentScreen;
    },
    get history() {
      return history;
    },
    get openGameId() {
      return openGameId;
    },
    get isSaved() {
      return lastSavedGame === history.game;
    },
    get selectedIds() {
      return selectedIds;
    },
    get gameRun() {
      return gameRun;
    },
    async goHome() {
      await saveUnsavedChanges();
      gameRun = null;
      currentScreen = 'home';
      onChange();
    },
    async openNewGame(title) {
      await saveUnsavedChanges();
      openGame(createEmptyGame(title));
    },
    async openTemplate(id, title) {
      const template = TEMPLATES.find((each) => each.id === id);
      if (!template) return false;
      await saveUnsavedChanges();
      const game = createGameFromTemplate(template);
      openGame(title ? { ...game, title } : game);
      return true;
    },
    async openSavedGame(id) {
      await saveUnsavedChanges();
      const { game, isMine } = await storage.open(id);
      openGame(game, id, isMine);
      if (isMine) lastSavedGame = game;
    },
    edit(label, game) {
      if (game === history.game) return;
      history.edit(label, game);
      const ids = new Set(game.objects.map((object) => object.id));
      selectedIds = selectedIds.filter((id) => ids.has(id));
      onChange();
    },
    undoOrRedo(steps) {
      const movedStepCount = steps < 0 ? history.undo(-steps) : history.redo(steps);
      onChange();
      return movedStepCount;
    },
    selectObjects(ids) {
      selectedIds = ids;
      onChange();
    },
    save,
    startTest() {
      gameRun = createGameRun(history.game, onEvent);
      currentScreen = 'play';
      onChange();
    },
    stopTest() {
      gameRun = null;
      if (currentScreen === 'play') currentScreen = 'editor';
      onChange();
    },
  };
}
