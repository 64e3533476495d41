import { replay } from '../draw/replay.ts';
import { type FireOptions, fireAction, whenFired } from '../stream/fire.ts';
import { markShowFinished } from '../stream/outcomes.ts';

export interface OutcomeOptions extends FireOptions {
  /** The outcome comes from a test gift or a demo: it is shown as usual, but the game runs no action. */
  test?: boolean;
}

/** A result that the widget shows, such as a prize, and the game's action that follows from it. */
export interface Outcome {
  /** Whether the launcher was asked to run the action. Only then can the IN GAME chip light up. */
  isActionRequested: boolean;
  /**
   * Call this when the result is on screen. The chip, a `wk-ingame` element, lights up as soon as the game
   * has run the action.
   */
  attachInGameChip(chip: Element): void;
  /** Call this when the result leaves the screen. Switches the chip off. */
  detachInGameChip(): void;
}

/** The outcome to which each chip belongs at the moment. */
const outcomesByChip = new WeakMap<Element, Outcome>();

/**
 * Requests the action of an outcome, and lights a chip once the game has run it. The launcher's reply may
 * come before `attachInGameChip`, because a result may have to wait in a queue. The chip can be attached
 * again later.
 */
export const fireOutcome = (
  gameId: string,
  actionId: string,
  { test: isTest = false, ...options }: OutcomeOptions = {},
): Outcome => {
  const key = !isTest && fireAction(gameId, actionId, options);
  if (options.key != null) markShowFinished(options.key);
  let attachedChip: Element | undefined;
  let hasActionRun = false;

  const lightUpChipIfRun = (): void => {
    if (hasActionRun && attachedChip && outcomesByChip.get(attachedChip) === outcome) replay(attachedChip, 'on');
  };
  const outcome: Outcome = {
    isActionRequested: key !== false,
    attachInGameChip(chip) {
      outcome.detachInGameChip();
      attachedChip = chip;
      attachedChip.classList.remove('on');
      outcomesByChip.set(attachedChip, outcome);
      lightUpChipIfRun();
    },
    detachInGameChip() {
      if (attachedChip && outcomesByChip.get(attachedChip) === outcome) {
        attachedChip.classList.remove('on');
        outcomesByChip.delete(attachedChip);
      }
      attachedChip = undefined;
    },
  };
  whenFired(key, (ok) => {
    hasActionRun = ok;
    lightUpChipIfRun();
  });
  return outcome;
};
