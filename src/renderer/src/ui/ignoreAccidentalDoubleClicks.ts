/** The longest time between the two clicks of a double click, in ms. */
const DOUBLE_CLICK_MS = 200;

/**
 * Returns the clicked button with its label and the title of its dialog. `button` is null if something else
 * was clicked.
 */
function getClickTarget({ target }: MouseEvent) {
  const element = target instanceof Element ? target : document.body;
  const button = element.closest('button');
  const dialogTitle = element.closest('[role="dialog"]')?.getAttribute('aria-label');
  const buttonLabel = button?.getAttribute('aria-label') ?? button?.textContent;
  return { element, button, title: dialogTitle, label: buttonLabel };
}

/**
 * Ignores the second click of a double click if the first one has changed what is under the pointer.
 * Examples:
 * - "Connect" turns into "Disconnect" after the first click. The second click must not disconnect again.
 * - The first click opens a dialog. The second click must not select anything in it.
 * - "Next" leads to the next step of a dialog, which has a new title. A double click must go only one step.
 *   Slower clicks each go one step.
 *
 * The browser counts quick clicks at the same place: `event.detail` is 2 for the second one. After about half
 * a second without a click, it starts at 1 again, and nothing is ignored.
 */
export function ignoreAccidentalDoubleClicks(): () => void {
  let firstClickTarget: ReturnType<typeof getClickTarget> | undefined;
  let lastClickTime = 0;
  let isAccidentalClick = false;
  const handleMouseEvent = (event: MouseEvent) => {
    // Always ignore the side buttons of a mouse. Some lists react to any `mousedown`.
    const isSideButton = event.button > 2;
    if (event.type === 'mousedown' && !isSideButton) {
      const clickTarget = getClickTarget(event);
      if (event.detail < 2) firstClickTarget = clickTarget;
      const isStillInPage = (firstClickTarget?.button ?? firstClickTarget?.element)?.isConnected;
      const isSameButton =
        isStillInPage &&
        clickTarget.button === firstClickTarget?.button &&
        clickTarget.label === firstClickTarget?.label;
      const isSlowEnough = clickTarget.button !== null && event.timeStamp - lastClickTime > DOUBLE_CLICK_MS;
      const isIntended = isSameButton && (clickTarget.title === firstClickTarget?.title || isSlowEnough);
      isAccidentalClick = !isIntended && !clickTarget.element.matches('input, textarea');
      lastClickTime = event.timeStamp;
    }
    if (!isSideButton && (!isAccidentalClick || event.detail < 2)) return;
    event.preventDefault();
    event.stopPropagation();
  };
  const abortController = new AbortController();
  for (const type of ['mousedown', 'click'] as const)
    document.addEventListener(type, handleMouseEvent, { capture: true, signal: abortController.signal });
  return () => abortController.abort();
}
