import { PlaygroundNavEntry } from '../ui/PlaygroundNavEntry.tsx';
import { openPlayground, usePlaygroundState } from './gameActions.ts';

/** Only while the store has the Playground. */
export function PlaygroundEntry() {
  const state = usePlaygroundState();
  return state && <PlaygroundNavEntry state={state} onClick={openPlayground} />;
}
