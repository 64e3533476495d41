import { useEffect, useId } from 'react';
import { createStore, useStore } from '../data/createStore.ts';

/** Who has something to say, the first of them first. */
const queue = createStore<readonly string[]>([]);

/**
 * For dialogs that open by themselves: they wait for each other. Answers whether this one may show now. Its turn ends
 * when it has nothing to say any more.
 */
export function useTurn(hasNews: boolean): boolean {
  const id = useId();
  useEffect(() => {
    if (!hasNews) return;
    queue.set([...queue.get(), id]);
    return () => queue.set(queue.get().filter((other) => other !== id));
  }, [hasNews, id]);
  return useStore(queue, ([first]) => first === id);
}
