import { replay } from '../draw/replay.ts';
import { type FireOptions, fireAction, whenFired } from '../stream/fire.ts';
import { noteDecided } from '../stream/outcomes.ts';

export interface OutcomeOptions extends FireOptions {
  /** A test gift, or a demo, decided it: the whole show plays, and the game hears nothing */
  test?: boolean;
}

export interface Outcome {
  /** The launcher was asked: leave the chip its place */
  asked: boolean;
  /** Its moment is on screen, with this `wk-ingame` chip: it lights as soon as the game has run the action */
  show(chip: Element): void;
  /** Its moment is over: the chip goes, and a late answer lights nothing */
  hide(): void;
}

/** Which outcome each chip stands for now. */
const shown = new WeakMap<Element, Outcome>();

/**
 * Runs an action of the game for what was just decided. Show and answer may come in either order, and an outcome may
 * wait in a queue of shows, or come back on screen.
 */
export const fireOutcome = (
  gameId: string,
  actionId: string,
  { test = false, ...options }: OutcomeOptions = {},
): Outcome => {
  const key = !test && fireAction(gameId, actionId, options);
  if (options.key != null) noteDecided(options.key);
  let chip: Element | undefined;
  let hasRun = false;

  const light = (): void => {
    if (hasRun && chip && shown.get(chip) === outcome) replay(chip, 'on');
  };
  const outcome: Outcome = {
    asked: key !== false,
    show(next) {
      outcome.hide();
      chip = next;
      chip.classList.remove('on');
      shown.set(chip, outcome);
      light();
    },
    hide() {
      if (chip && shown.get(chip) === outcome) {
        chip.classList.remove('on');
        shown.delete(chip);
      }
      chip = undefined;
    },
  };
  whenFired(key, (ok) => {
    hasRun = ok;
    light();
  });
  return outcome;
};
