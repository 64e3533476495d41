import { useEffect, useId } from 'react';
import { createStore, useStore } from '../data/createStore.ts';
import { openDialogs } from '../ui/useDialogKeys.ts';

interface Turns {
  /** Who has something to say, the first of them first. */
  waiting: readonly { id: string; isHeld: boolean }[];
  open: string | null;
}

const turns = createStore<Turns>({ waiting: [], open: null });

function giveTurn() {
  const { waiting, open } = turns.get();
  const next = waiting.find(({ isHeld }) => !isHeld);
  if (next && open === null && openDialogs.get() === 0) turns.change({ open: next.id });
}
openDialogs.subscribe(giveTurn);

/**
 * For dialogs that open by themselves: they wait for each other, for those that the streamer has opened, and as long as
 * they are held back. Answers whether this one may show now. Its turn ends when it has nothing to say any more.
 */
export function useTurn(hasNews: boolean, isHeld = false): boolean {
  const id = useId();
  useEffect(() => {
    if (!hasNews) return;
    turns.change({ waiting: [...turns.get().waiting, { id, isHeld: true }] });
    return () => {
      const { waiting, open } = turns.get();
      turns.set({ waiting: waiting.filter((other) => other.id !== id), open: open === id ? null : open });
      giveTurn();
    };
  }, [hasNews, id]);
  useEffect(() => {
    const waiting = turns.get().waiting.map((other) => (other.id === id ? { id, isHeld } : other));
    turns.change({ waiting });
    giveTurn();
  }, [hasNews, isHeld, id]);
  return useStore(turns, ({ open }) => open === id);
}
