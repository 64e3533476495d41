import { ignoreAccidentalDoubleClicks } from './ignoreAccidentalDoubleClicks.ts';
import { ignoreClicksOnChangedButtons } from './ignoreClicksOnChangedButtons.ts';
import { refocusEnabledButtons } from './refocusEnabledButtons.ts';
import { keepFocusWhileTyping } from './typing.ts';

/**
 * Protects clicks and typed letters from changes of the page. These rules apply to all pages, without their
 * help. Returns a function that removes them.
 */
export function protectStreamerInput(): () => void {
  const removers = [
    ignoreAccidentalDoubleClicks(),
    ignoreClicksOnChangedButtons(),
    keepFocusWhileTyping(),
    refocusEnabledButtons(),
  ];
  return () => removers.forEach((remove) => remove());
}
