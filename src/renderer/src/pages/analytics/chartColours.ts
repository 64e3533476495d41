/** The color of a line or bar shows the kind of its data. It is the same in all charts. */
export const CHART_COLOURS = { viewers: '#3987e5', diamonds: '#199e70', plays: '#d95926' };
export type Series = keyof typeof CHART_COLOURS;
