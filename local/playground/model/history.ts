import type { GameFile } from './gameFile.ts';

const MAX_STEPS = 200;

interface EditStep {
  label: string;
  game: GameFile;
}

/** The undo history. Every edit is one step, whether the streamer or an AI assistant makes it. */
export interface EditHistory {
  readonly game: GameFile;
  /** The name of the last edit that isn't undone, e.g. "Paint". "" if there is none. */
  readonly label: string;
  readonly canUndo: boolean;
  readonly canRedo: boolean;
  edit(label: string, game: GameFile): void;
  /** Returns how many steps were undone. There may be fewer than `steps`. */
  undo(steps?: number): number;
  redo(steps?: number): number;
}

export function createEditHistory(game: GameFile): EditHistory {
  let steps: EditStep[] = [{ label: '', game }];
  let index = 0;
  const getCurrentStep = () => steps[index] ?? { label: '', game };
  const moveTo = (newIndex: number) => {
    const previousIndex = index;
    index = Math.min(steps.length - 1, Math.max(0, newIndex));
    return Math.abs(index - previousIndex);
  };
  return {
    get game() {
      return getCurrentStep().game;
    },
    get label() {
      return getCurrentStep().label;
    },
    get canUndo() {
      return index > 0;
    },
    get canRedo() {
      return index < steps.length - 1;
    },
    edit(label, newGame) {
      steps = [...steps.slice(0, index + 1), { label, game: newGame }].slice(-MAX_STEPS);
      index = steps.length - 1;
    },
    undo: (count = 1) => moveTo(index - count),
    redo: (count = 1) => moveTo(index + count),
  };
}
