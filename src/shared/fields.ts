/** An object's fields, of which nothing is known yet: data from a page, a file or a server. */
export type Fields = Record<string, unknown>;

export const isRecord = (raw: unknown): raw is Fields =>
  typeof raw === 'object' && raw !== null && !Array.isArray(raw);

/** No fields for anything but an object. */
export const fieldsOf = (raw: unknown): Fields => (isRecord(raw) ? raw : {});

/** Null for anything but a text with something in it. */
export const textOf = (raw: unknown): string | null => (typeof raw === 'string' && raw !== '' ? raw : null);

/** The entry under an id that came from outside: `constructor` and its like are no entries. */
export const entryOf = (fields: Fields, id: string): unknown =>
  Object.hasOwn(fields, id) ? fields[id] : undefined;
