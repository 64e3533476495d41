const stepsBeforeReplacement: (() => void)[] = [];
let isReplaced = false;

/**
 * Calls `step` right before another page replaces this one. In `step`, do what can't wait, and stop the
 * widget's own sounds and its writing to storage. Afterwards the kit plays no sound and sends nothing to the
 * game, although viewers still see this page for a moment.
 */
export const runBeforePageIsReplaced = (step: () => void): void => void stepsBeforeReplacement.push(step);

export const isPageReplaced = (): boolean => isReplaced;

/** Returns the steps of `runBeforePageIsReplaced`, and forgets them, so that none runs twice. */
export const takeStepsBeforeReplacement = (): (() => void)[] => stepsBeforeReplacement.splice(0);
export const markPageReplaced = (): void => {
  isReplaced = true;
};
