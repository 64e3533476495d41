/**
 * Ignores the repeated key presses while Enter is held down. They would click the focused button again and
 * again, for example start and stop a game. In a text area, Enter still repeats.
 */
export function preventEnterRepeat(): () => void {
  const handleKeyDown = (event: KeyboardEvent) => {
    const { key, repeat, target } = event;
    if (repeat && key === 'Enter' && !(target instanceof HTMLTextAreaElement)) event.preventDefault();
  };
  document.addEventListener('keydown', handleKeyDown, true);
  return () => document.removeEventListener('keydown', handleKeyDown, true);
}
