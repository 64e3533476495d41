/**
 * Held down, Enter would press a button or send a form again and again: it would start and stop a game by turns. Only in
 * a text of several lines it is a letter like others.
 */
export function pressOncePerKey(): () => void {
  const press = (event: KeyboardEvent) => {
    const { key, repeat, target } = event;
    if (repeat && key === 'Enter' && !(target instanceof HTMLTextAreaElement)) event.preventDefault();
  };
  document.addEventListener('keydown', press, true);
  return () => document.removeEventListener('keydown', press, true);
}
