const lastWords: (() => void)[] = [];
let isSilent = false;

/**
 * Another page takes this one's place, and soon. Here a widget says what can't wait: from then on no sound of the kit
 * plays, and nothing reaches the game. Sounds and stores of its own end here too.
 */
export const whenLeaving = (step: () => void): void => void lastWords.push(step);

export const hasLeft = (): boolean => isSilent;

/** Answers what is still to be done before this page falls silent. */
export const takeLastWords = (): (() => void)[] => lastWords.splice(0);
export const fallSilent = (): void => {
  isSilent = true;
};
