import { PlaygroundNavEntry } from '../ui/PlaygroundNavEntry.tsx';
import { openPlayground, usePlaygroundState } from './launchGame.ts';

/** The rail's entry for the Playground. Hidden while the store doesn't have this game. */
export function PlaygroundRailItem() {
  const state = usePlaygroundState();
  return state && <PlaygroundNavEntry state={state} onClick={openPlayground} />;
}
