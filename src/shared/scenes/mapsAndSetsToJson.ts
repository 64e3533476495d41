import { asRecord, isRecord } from '../fields.ts';

/**
 * Converts a widget's totals to data that can be saved as JSON. JSON has no Maps, Sets and infinite numbers.
 * So a Map becomes `{ $map: [[key, value]] }`, and the others become `{ $set: … }` and `{ $number: … }`.
 */
export const mapsAndSetsToJson = (value: unknown): unknown => {
  if (value instanceof Map) return { $map: [...value].map(mapsAndSetsToJson) };
  if (value instanceof Set) return { $set: [...value].map(mapsAndSetsToJson) };
  if (typeof value === 'number' && !Number.isFinite(value)) return { $number: String(value) };
  if (Array.isArray(value)) return value.map(mapsAndSetsToJson);
  if (!isRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, mapsAndSetsToJson(part)]));
};

/** The opposite of `mapsAndSetsToJson`. */
const mapsAndSetsFromJson = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(mapsAndSetsFromJson);
  if (!isRecord(value)) return value;
  const { $map, $set, $number } = value;
  if (Array.isArray($map)) return new Map($map.map(mapsAndSetsFromJson) as [unknown, unknown][]);
  if (Array.isArray($set)) return new Set($set.map(mapsAndSetsFromJson));
  if (typeof $number === 'string') return Number($number);
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, mapsAndSetsFromJson(part)]));
};

/** Reads the stored backups of totals, by the ids of their elements. */
export const parseWidgetBackups = (storedBackups: unknown): Map<string, unknown> =>
  new Map(Object.entries(asRecord(storedBackups)).map(([id, totals]) => [id, mapsAndSetsFromJson(totals)]));
