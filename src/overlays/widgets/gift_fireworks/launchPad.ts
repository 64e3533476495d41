import { type Shell, enqueue } from './shells.ts';

/** Between two launches, however fast gifts come, ms */
const STAGGER_MS = 120;

/** Launches what waits, one after another, as long as there is room in the air. */
export const launchPad = ({
  most,
  inTheAir,
  launch,
}: {
  most: number;
  inTheAir: () => number;
  launch: (shell: Shell) => void;
}) => {
  let waiting: readonly Shell[] = [];
  let last = -Infinity;
  let isSet = false;

  const isFree = (): boolean => waiting.length > 0 && inTheAir() < most;

  const next = (): void => {
    if (isSet || !isFree()) return;
    isSet = true;
    const fire = (): void => {
      isSet = false;
      const [shell, ...others] = waiting;
      if (!shell || !isFree()) return;
      waiting = others;
      last = performance.now();
      launch(shell);
      next();
    };
    setTimeout(fire, Math.max(0, last + STAGGER_MS - performance.now()));
  };

  return {
    add(shell: Shell): void {
      waiting = enqueue(waiting, shell);
      next();
    },
    /** Call it when a rocket has burst: there is room again. */
    next,
  };
};
