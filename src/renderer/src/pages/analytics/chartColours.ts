/** The same kind of data has the same color in every chart. */
export const CHART_COLOURS = { viewers: '#3987e5', diamonds: '#199e70', plays: '#d95926' };
export type Series = keyof typeof CHART_COLOURS;
