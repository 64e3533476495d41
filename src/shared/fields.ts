// Functions for data from outside: from a page, a file or a server. Its types are unknown, and it may be
// invalid.
// Each function returns a value of the expected type, or else a fallback. They never throw.

/** An object whose fields are unknown. */
export type UnknownRecord = Record<string, unknown>;

export const isRecord = (value: unknown): value is UnknownRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Returns {} if `value` isn't an object. */
export const asRecord = (value: unknown): UnknownRecord => (isRecord(value) ? value : {});

/** Returns [] if `value` isn't an array. */
export const asList = (value: unknown): readonly unknown[] => (Array.isArray(value) ? value : []);

/** Returns the objects in an array, without its other entries. */
export const asRecords = (value: unknown): readonly UnknownRecord[] => asList(value).filter(isRecord);

/** Returns the fallback for texts such as "5", and for NaN and Infinity. */
export const asNumber = (value: unknown, fallback = 0): number =>
  typeof value === 'number' && Number.isFinite(value) ? value : fallback;

/**
 * Also converts texts: "5" becomes 5. Returns NaN if `value` isn't a number. Objects are excluded because
 * `Number` throws for some of them.
 */
export const parseNumberOrNaN = (value: unknown): number =>
  typeof value === 'object' ? Number.NaN : Number(value);

/** Returns a number that is 0 or higher. */
export const asNonNegativeNumber = (value: unknown): number => Math.max(0, asNumber(value));

/** Returns a whole number that is 0 or higher. */
export const asNonNegativeInteger = (value: unknown): number => Math.floor(asNonNegativeNumber(value));

/** Returns null for an empty text, and if `value` isn't a text. */
export const asText = (value: unknown): string | null =>
  typeof value === 'string' && value !== '' ? value : null;

/**
 * Cuts a text to this length, and copies the result. Without the copy, the whole text would stay in memory,
 * because the result of `slice` refers to it. `structuredClone` wouldn't help: in Electron, its result refers
 * to the whole text, too.
 */
export const truncateToSaveMemory = (text: string, maxLength: number): string =>
  text.length > maxLength ? (JSON.parse(JSON.stringify(text.slice(0, maxLength))) as string) : text;

/**
 * Returns the entry with this id. Undefined for inherited names such as "constructor", which could come from
 * outside.
 */
export const getOwnEntry = (record: UnknownRecord, id: string): unknown =>
  Object.hasOwn(record, id) ? record[id] : undefined;
