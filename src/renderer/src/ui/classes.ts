/**
 * Joins CSS classes and skips those that are false. The order has no effect. To override a control's own
 * class, add an exclamation mark, as in `rounded-xl!`.
 */
export const classes = (...names: (string | false | undefined)[]): string => names.filter(Boolean).join(' ');
