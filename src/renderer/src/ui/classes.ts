/**
 * Joins style classes and leaves out what doesn't apply. Their order means nothing to the browser: a class of the
 * caller's that contradicts one of the control's own wins only with an exclamation mark, as in `rounded-xl!`.
 */
export const classes = (...names: (string | false | undefined)[]): string => names.filter(Boolean).join(' ');
