import { replay } from '../draw/replay.ts';
import { type FireActionOptions, fireAction, whenFired } from '../stream/fire.ts';
import { markAnimationFinished } from '../stream/actionsAfterAnimations.ts';

export interface FireActionAndShowStatusOptions extends FireActionOptions {
  /** The result comes from a test gift or a demo: it is shown as usual, but the game runs no action. */
  test?: boolean;
}

/**
 * Whether the game has run an action that follows from a result, such as the prize of a wheel. Viewers see
 * this on the IN GAME chip, a label beside the result.
 */
export interface ActionStatusDisplay {
  /** Whether the launcher was asked to run the action. Only then can the IN GAME chip light up. */
  isActionRequested: boolean;
  /**
   * Call this when the result is on screen. The chip, a `wk-ingame` element, lights up as soon as the game
   * has run the action.
   */
  attachStatusChip(chip: Element): void;
  /** Call this when the result leaves the screen. Switches the chip off. */
  detachStatusChip(): void;
}

/** The action whose status each chip shows at the moment. */
const displaysByChip = new WeakMap<Element, ActionStatusDisplay>();

/**
 * Requests an action of the game. The returned object lights the IN GAME chip once the game has run the
 * action, even if the chip is only attached later or attached again.
 */
export const fireActionAndShowStatus = (
  gameId: string,
  actionId: string,
  { test: isTest = false, ...options }: FireActionAndShowStatusOptions = {},
): ActionStatusDisplay => {
  const fullActionKey = !isTest && fireAction(gameId, actionId, options);
  if (options.key != null) markAnimationFinished(options.key);
  let attachedChip: Element | undefined;
  let hasActionRun = false;

  const lightUpChipIfActionRan = (): void => {
    if (hasActionRun && attachedChip && displaysByChip.get(attachedChip) === statusDisplay)
      replay(attachedChip, 'on');
  };
  const statusDisplay: ActionStatusDisplay = {
    isActionRequested: fullActionKey !== false,
    attachStatusChip(chip) {
      statusDisplay.detachStatusChip();
      attachedChip = chip;
      attachedChip.classList.remove('on');
      displaysByChip.set(attachedChip, statusDisplay);
      lightUpChipIfActionRan();
    },
    detachStatusChip() {
      if (attachedChip && displaysByChip.get(attachedChip) === statusDisplay) {
        attachedChip.classList.remove('on');
        displaysByChip.delete(attachedChip);
      }
      attachedChip = undefined;
    },
  };
  whenFired(fullActionKey, (ok) => {
    hasActionRun = ok;
    lightUpChipIfActionRan();
  });
  return statusDisplay;
};
