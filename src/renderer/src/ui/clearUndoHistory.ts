/**
 * Clears a field's undo history. Call this before code changes the text of a field in which the streamer has
 * typed. The browser doesn't record such changes, so undo would later mix both texts, even if it is pressed
 * in another field. Changing the type of the field clears the history.
 */
export function clearUndoHistory(field: HTMLInputElement): void {
  field.type = 'search';
  field.type = 'text';
}
