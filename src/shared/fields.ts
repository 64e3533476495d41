/** An object's fields, of which nothing is known yet: data from a page, a file or a server. */
export type Fields = Record<string, unknown>;

export const isRecord = (raw: unknown): raw is Fields =>
  typeof raw === 'object' && raw !== null && !Array.isArray(raw);

/** No fields for anything but an object. */
export const fieldsOf = (raw: unknown): Fields => (isRecord(raw) ? raw : {});

/** No entries for anything but a list. */
export const listOf = (raw: unknown): readonly unknown[] => (Array.isArray(raw) ? raw : []);

/** The entries of a list that are objects. */
export const recordsOf = (raw: unknown): readonly Fields[] => listOf(raw).filter(isRecord);

/** Texts are no numbers, and neither are NaN and Infinity. */
export const numberOf = (raw: unknown, otherwise = 0): number =>
  typeof raw === 'number' && Number.isFinite(raw) ? raw : otherwise;

/** Also of a text; NaN for what is none. Not every object can even be asked. */
export const parsedNumber = (raw: unknown): number => (typeof raw === 'object' ? Number.NaN : Number(raw));

/** 0 or more. */
export const amountOf = (raw: unknown): number => Math.max(0, numberOf(raw));

/** How many: whole, and 0 or more. */
export const countOf = (raw: unknown): number => Math.floor(amountOf(raw));

/** Null for anything but a text with something in it. */
export const textOf = (raw: unknown): string | null => (typeof raw === 'string' && raw !== '' ? raw : null);

/** A mere slice would keep the whole text in memory for as long as itself, and so does its clone in Electron's Node. */
export const cutText = (text: string, length: number): string =>
  text.length > length ? (JSON.parse(JSON.stringify(text.slice(0, length))) as string) : text;

/** The entry under an id that came from outside: `constructor` and its like are no entries. */
export const entryOf = (fields: Fields, id: string): unknown =>
  Object.hasOwn(fields, id) ? fields[id] : undefined;
