/**
 * For a field whose text is about to be set after somebody has typed there. The browser's undo doesn't know of that and
 * would glue the two texts together, even when pressed elsewhere; with the type of a field it forgets all of it.
 */
export function forgetTyping(field: HTMLInputElement): void {
  field.type = 'search';
  field.type = 'text';
}
