import { useEffect, useState } from 'react';
import { createStore, useStore } from '../data/createStore.ts';
import { openDialogs } from '../ui/useDialogKeys.ts';

interface Turns {
  /** The longest waiting first. */
  waiting: readonly symbol[];
  open: symbol | null;
}

const turns = createStore<Turns>({ waiting: [], open: null });

function giveTurn() {
  const { waiting, open } = turns.get();
  const [next] = waiting;
  if (next && open === null && openDialogs.get() === 0) turns.change({ open: next });
}
openDialogs.subscribe(giveTurn);

/**
 * For a dialog that opens by itself: whether it may be open now. Such dialogs wait for each other, and for any that the
 * streamer has opened.
 */
export function useTurn(hasNews: boolean): boolean {
  const [own] = useState(() => Symbol('turn'));
  useEffect(() => {
    if (!hasNews) return;
    turns.change({ waiting: [...turns.get().waiting, own] });
    giveTurn();
    return () => {
      const { waiting, open } = turns.get();
      turns.set({ waiting: waiting.filter((other) => other !== own), open: open === own ? null : open });
      giveTurn();
    };
  }, [hasNews, own]);
  const isOpen = useStore(turns, ({ open }) => open === own);
  return hasNews && isOpen;
}
