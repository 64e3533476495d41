import { PlaygroundNavEntry } from '../ui/PlaygroundNavEntry.tsx';
import { openPlayground, usePlaygroundButtonState } from './launchGame.ts';

/** The sidebar's entry for the Playground. Hidden while the store doesn't have this game. */
export function PlaygroundSidebarItem() {
  const state = usePlaygroundButtonState();
  return state && <PlaygroundNavEntry state={state} onClick={openPlayground} />;
}
