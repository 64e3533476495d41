/** Made once: a number's own `toLocaleString` makes one for each number. */
const WHOLE = new Intl.NumberFormat(undefined, { maximumFractionDigits: 0 });

/** 1,500 as this computer writes it. */
export const formatWhole = (value: number) => WHOLE.format(Math.round(value));
