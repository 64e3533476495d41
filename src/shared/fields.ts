// Functions for data from outside: from a page, a file or a server. Its types are unknown, and it may be
// invalid.
// Each function returns a value of the expected type, or else a fallback. They never throw.

/** An object whose fields are unknown. */
export type UnknownRecord = Record<string, unknown>;

export const isRecord = (raw: unknown): raw is UnknownRecord =>
  typeof raw === 'object' && raw !== null && !Array.isArray(raw);

/** Returns {} if `raw` isn't an object. */
export const asRecord = (raw: unknown): UnknownRecord => (isRecord(raw) ? raw : {});

/** Returns [] if `raw` isn't an array. */
export const asList = (raw: unknown): readonly unknown[] => (Array.isArray(raw) ? raw : []);

/** Returns the objects in an array, without its other entries. */
export const asRecords = (raw: unknown): readonly UnknownRecord[] => asList(raw).filter(isRecord);

/** Returns the fallback for texts such as "5", and for NaN and Infinity. */
export const asNumber = (raw: unknown, fallback = 0): number =>
  typeof raw === 'number' && Number.isFinite(raw) ? raw : fallback;

/**
 * Also converts texts: "5" becomes 5. Returns NaN if `raw` isn't a number. Objects are excluded because
 * `Number` throws for some of them.
 */
export const toNumber = (raw: unknown): number => (typeof raw === 'object' ? Number.NaN : Number(raw));

/** Returns a number that is 0 or higher. */
export const asAmount = (raw: unknown): number => Math.max(0, asNumber(raw));

/** Returns a whole number that is 0 or higher. */
export const asCount = (raw: unknown): number => Math.floor(asAmount(raw));

/** Returns null for an empty text, and if `raw` isn't a text. */
export const asText = (raw: unknown): string | null => (typeof raw === 'string' && raw !== '' ? raw : null);

/**
 * Cuts a text to this length. The result is a real copy: a mere `slice` refers to the whole text, which then
 * stays in memory. In Electron, the result of `structuredClone` does, too.
 */
export const truncateText = (text: string, maxLength: number): string =>
  text.length > maxLength ? (JSON.parse(JSON.stringify(text.slice(0, maxLength))) as string) : text;

/**
 * Returns the entry with this id. Undefined for inherited names such as "constructor", which could come from
 * outside.
 */
export const getOwnEntry = (record: UnknownRecord, id: string): unknown =>
  Object.hasOwn(record, id) ? record[id] : undefined;
