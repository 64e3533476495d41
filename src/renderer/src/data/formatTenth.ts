const TENTH = new Intl.NumberFormat(undefined, { minimumFractionDigits: 1, maximumFractionDigits: 1 });

/** 12.3 as this computer writes it: with a point, 12.300 would be meant in half of Europe. */
export const formatTenth = (value: number) => TENTH.format(value);
