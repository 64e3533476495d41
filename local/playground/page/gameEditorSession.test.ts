/*
 * Tests how the session protects unsaved work when the streamer moves between games. `openSession`
 * gives each test a new session on a storage in memory, which can be set offline or made slow.
 */
import { expect, test } from 'vitest';
import { addObjects } from '../model/edits.ts';
import { createGameEditorSession } from './gameEditorSession.ts';

const openSession = () => {
  const savedTitles = new Map<string, string>();
  const storage = {
    isOnline: true,
    list: async () => [],
    open: () => Promise.reject(new Error('There is none.')),
    async save(id: string | null, { title }: { title: string }) {
      // Read at each save, so a test can go offline in the middle.
      if (!storage.isOnline) throw new Error('Offline');
      const gameId = id ?? `game-${savedTitles.size + 1}`;
      savedTitles.set(gameId, title);
      return { id: gameId, version: 1 };
    },
  };
  const session = createGameEditorSession(
    storage,
    () => {},
    () => {},
  );
  const addCoin = () =>
    session.edit('Add', addObjects(session.history.game, [{ shape: 'coin', position: [0, 0, 0] }]).game);
  return { session, storage, savedTitles, addCoin };
};

test('unsaved changes are saved before another game opens, and if that fails, the game stays open', async () => {
  const { session, storage, savedTitles, addCoin } = openSession();
  // This game is never edited, so it isn't saved, and its title is missing from the list expected
  // below.
  await session.openNewGame('Untouched');
  await session.openNewGame('Tower');
  addCoin();
  await session.openTemplate('staircase');
  expect([...savedTitles.values()]).toEqual(['Tower']);
  addCoin();
  storage.isOnline = false;
  await expect(session.openNewGame()).rejects.toThrow('Offline');
  await expect(session.goHome()).rejects.toThrow('Offline');
  expect([session.screen, session.history.game.title]).toEqual(['editor', 'Staircase']);
});

test('a new game keeps its id when it is saved, even if another game was opened meanwhile', async () => {
  const { session, storage, savedTitles, addCoin } = openSession();
  await session.openNewGame('Tower');
  addCoin();
  // Read now, because opening the next game replaces it.
  const { openGameId: docId } = session;
  const { save } = storage;
  let finishLateSave = () => {};
  // Holds back just the first save. It restores the normal `save` at once, so that the save made
  // by `openNewGame` below isn't held back too.
  storage.save = async (...game) => {
    storage.save = save;
    await new Promise<void>((resolve) => (finishLateSave = resolve));
    return save(...game);
  };
  const lateSave = session.save();
  await session.openNewGame('Bridge');
  finishLateSave();
  await lateSave;
  // If the late save had changed the id to save under, Bridge would overwrite Tower here.
  await session.save();
  expect([...savedTitles]).toEqual([
    [docId, 'Tower'],
    [session.openGameId, 'Bridge'],
  ]);
});
