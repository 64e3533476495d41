import type { GameFile } from './gameFile.ts';

const MOST_STEPS = 200;

interface Step {
  label: string;
  game: GameFile;
}

/** Every edit is one step, whoever makes it, and each can be taken back. */
export interface History {
  readonly game: GameFile;
  /** What the last step did; "" before the first. */
  readonly label: string;
  readonly canUndo: boolean;
  readonly canRedo: boolean;
  edit(label: string, game: GameFile): void;
  /** Answers how many steps there were to take back. */
  undo(steps?: number): number;
  redo(steps?: number): number;
}

export function createHistory(game: GameFile): History {
  let steps: Step[] = [{ label: '', game }];
  let at = 0;
  const now = () => steps[at] ?? { label: '', game };
  const move = (to: number) => {
    const from = at;
    at = Math.min(steps.length - 1, Math.max(0, to));
    return Math.abs(at - from);
  };
  return {
    get game() {
      return now().game;
    },
    get label() {
      return now().label;
    },
    get canUndo() {
      return at > 0;
    },
    get canRedo() {
      return at < steps.length - 1;
    },
    edit(label, next) {
      steps = [...steps.slice(0, at + 1), { label, game: next }].slice(-MOST_STEPS);
      at = steps.length - 1;
    },
    undo: (count = 1) => move(at - count),
    redo: (count = 1) => move(at + count),
  };
}
