/** The streamer may pause for this time while they are typing, in ms. */
const MAX_TYPING_PAUSE_MS = 10_000;

let lastKeyTime = -Infinity;
/** Whether the streamer's last input was a letter, rather than a click or a key such as Enter, Tab or "Ctrl+K". */
let isLastInputText = false;

/** These keys may only be the first part of a letter, such as of "A", "@" or "é". */
const MODIFIER_KEYS = new Set(['Shift', 'Control', 'Alt', 'AltGraph', 'Dead']);

for (const type of ['input', 'keydown', 'pointerdown'])
  document.addEventListener(
    type,
    (event) => {
      if (type !== 'pointerdown') lastKeyTime = performance.now();
      if (event instanceof KeyboardEvent && MODIFIER_KEYS.has(event.key)) return;
      isLastInputText = type === 'input';
    },
    true,
  );

/** Whether the streamer is typing. Dialogs that open by themselves wait until this is false. */
export const isStreamerTyping = (): boolean =>
  document.activeElement?.matches('input, textarea') === true &&
  performance.now() - lastKeyTime < MAX_TYPING_PAUSE_MS;

/**
 * Ignores calls of `focus()` while the streamer is typing. Example: data arrives, and a component with `autoFocus`
 * appears. It would get the next letters, and a space would press its button. After a click or a key such as
 * Enter, `focus()` works again: the streamer has probably caused the call.
 */
export function keepFocusWhileTyping(): () => void {
  const { focus } = HTMLElement.prototype;
  HTMLElement.prototype.focus = function (options) {
    if (!isLastInputText || !isStreamerTyping()) focus.call(this, options);
  };
  return () => void (HTMLElement.prototype.focus = focus);
}
