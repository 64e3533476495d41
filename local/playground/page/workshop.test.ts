/*
 * Runs the workshop against a cloud kept in memory, to check when a game is saved and under which
 * id. `openWorkshop` builds a fresh pair for each test, and `build` makes the edit that gives the
 * workshop something to save.
 */
import { expect, test } from 'vitest';
import { addObjects } from '../model/edits.ts';
import { createWorkshop } from './workshop.ts';

const openWorkshop = () => {
  const saved = new Map<string, string>();
  // The workshop holds this same object, so a test can take it offline or replace its `save`
  // midway.
  const cloud = {
    isThere: true,
    list: async () => [],
    open: () => Promise.reject(new Error('There is none.')),
    async save(id: string | null, { title }: { title: string }) {
      if (!cloud.isThere) throw new Error('Offline');
      const kept = id ?? `game-${saved.size + 1}`;
      saved.set(kept, title);
      return { id: kept, version: 1 };
    },
  };
  const workshop = createWorkshop(
    cloud,
    () => {},
    () => {},
  );
  const build = () =>
    workshop.edit('Add', addObjects(workshop.history.game, [{ shape: 'coin', position: [0, 0, 0] }]).game);
  return { workshop, cloud, saved, build };
};

test('what the streamer has built is saved before another game takes its place, or stays', async () => {
  const { workshop, cloud, saved, build } = openWorkshop();
  await workshop.openNew('Untouched');
  await workshop.openNew('Tower');
  build();
  await workshop.openTemplate('staircase');
  // `Untouched` was never edited, so leaving it saved nothing.
  expect([...saved.values()]).toEqual(['Tower']);
  build();
  cloud.isThere = false;
  await expect(workshop.openNew()).rejects.toThrow('Offline');
  await expect(workshop.goHome()).rejects.toThrow('Offline');
  expect([workshop.place, workshop.history.game.title]).toEqual(['editor', 'Staircase']);
});

test('what is set for a game’s rules stays with it once it is saved, and a late answer is not for the next game', async () => {
  const { workshop, cloud, saved, build } = openWorkshop();
  await workshop.openNew('Tower');
  build();
  const { docId } = workshop;
  const { save } = cloud;
  let answerLate = () => {};
  cloud.save = async (...game) => {
    // Only the first call is held back. The save that `openNew` makes has to go through, or the
    // test would wait forever.
    cloud.save = save;
    // A promise runs its function at once, so `answerLate` is set by the time `workshop.save()`
    // returns.
    await new Promise<void>((answer) => (answerLate = answer));
    return save(...game);
  };
  const late = workshop.save();
  await workshop.openNew('Bridge');
  answerLate();
  await late;
  await workshop.save();
  // Had the late answer been applied to the open game, Bridge would have been saved under Tower's
  // id.
  expect([...saved]).toEqual([
    [docId, 'Tower'],
    [workshop.docId, 'Bridge'],
  ]);
});
