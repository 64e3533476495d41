import { getInputIdleMs, isControlHovered, MIN_INPUT_IDLE_MS } from '../ui/inputActivity.ts';

/**
 * Makes room on the page for messages that come and go by themselves: calls `setSpace` with their height in px,
 * at first and whenever it changes. This moves the page, so it waits until there was no input for a moment. Less
 * room also waits until the pointer has left all controls. A click on a message has its effect at once.
 */
export function reserveSpace(messages: HTMLElement, setSpace: (height: number) => void): () => void {
  let space = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const update = () => {
    clearTimeout(timer);
    space = messages.offsetHeight;
    setSpace(space);
  };
  const updateWhenCalm = () => {
    clearTimeout(timer);
    const isAboutToClick =
      getInputIdleMs() < MIN_INPUT_IDLE_MS || (messages.offsetHeight < space && isControlHovered(document));
    if (isAboutToClick) timer = setTimeout(updateWhenCalm, MIN_INPUT_IDLE_MS);
    else update();
  };
  const updateAfterClick = () => void setTimeout(update);

  update();
  const observer = new ResizeObserver(updateWhenCalm);
  observer.observe(messages);
  messages.addEventListener('click', updateAfterClick);
  return () => {
    clearTimeout(timer);
    observer.disconnect();
    messages.removeEventListener('click', updateAfterClick);
  };
}
