/** Joins style classes and leaves out what doesn't apply. */
export const classes = (...names: (string | false | undefined)[]): string => names.filter(Boolean).join(' ');
