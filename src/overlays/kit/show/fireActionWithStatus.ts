import { replay } from '../draw/replay.ts';
import { type FireActionOptions, fireAction, whenFired } from '../stream/fire.ts';
import { markAnimationFinished } from '../stream/pendingActions.ts';

export interface ActionStatusOptions extends FireActionOptions {
  /** The result comes from a test gift or a demo: it is shown as usual, but the game runs no action. */
  test?: boolean;
}

/**
 * Whether the game has run an action that follows from a result, such as the prize of a wheel. Viewers see
 * this on the IN GAME chip, a label beside the result.
 */
export interface ActionStatus {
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
const statusesByChip = new WeakMap<Element, ActionStatus>();

/**
 * Requests an action of the game, and lights the IN GAME chip once the game has run the action. The
 * launcher's reply may come before `attachStatusChip`, because a result may have to wait in a queue. The chip
 * can be attached again later.
 */
export const fireActionWithStatus = (
  gameId: string,
  actionId: string,
  { test: isTest = false, ...options }: ActionStatusOptions = {},
): ActionStatus => {
  const fullActionKey = !isTest && fireAction(gameId, actionId, options);
  if (options.key != null) markAnimationFinished(options.key);
  let attachedChip: Element | undefined;
  let hasActionRun = false;

  const lightUpChipIfActionRan = (): void => {
    if (hasActionRun && attachedChip && statusesByChip.get(attachedChip) === actionStatus)
      replay(attachedChip, 'on');
  };
  const actionStatus: ActionStatus = {
    isActionRequested: fullActionKey !== false,
    attachStatusChip(chip) {
      actionStatus.detachStatusChip();
      attachedChip = chip;
      attachedChip.classList.remove('on');
      statusesByChip.set(attachedChip, actionStatus);
      lightUpChipIfActionRan();
    },
    detachStatusChip() {
      if (attachedChip && statusesByChip.get(attachedChip) === actionStatus) {
        attachedChip.classList.remove('on');
        statusesByChip.delete(attachedChip);
      }
      attachedChip = undefined;
    },
  };
  whenFired(fullActionKey, (ok) => {
    hasActionRun = ok;
    lightUpChipIfActionRan();
  });
  return actionStatus;
};
