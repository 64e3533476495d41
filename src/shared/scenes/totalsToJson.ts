import { asRecord, isRecord } from '../fields.ts';

/**
 * Converts a widget's totals to data that can be saved as JSON. JSON has no Maps, Sets and infinite numbers.
 * So a Map becomes `{ $map: [[key, value]] }`, and the others become `{ $set: … }` and `{ $number: … }`.
 */
export const totalsToJson = (value: unknown): unknown => {
  if (value instanceof Map) return { $map: [...value].map(totalsToJson) };
  if (value instanceof Set) return { $set: [...value].map(totalsToJson) };
  if (typeof value === 'number' && !Number.isFinite(value)) return { $number: String(value) };
  if (Array.isArray(value)) return value.map(totalsToJson);
  if (!isRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, totalsToJson(part)]));
};

/** The opposite of `totalsToJson`. */
const totalsFromJson = (value: unknown): unknown => {
  if (Array.isArray(value)) return value.map(totalsFromJson);
  if (!isRecord(value)) return value;
  const { $map, $set, $number } = value;
  if (Array.isArray($map)) return new Map($map.map(totalsFromJson) as [unknown, unknown][]);
  if (Array.isArray($set)) return new Set($set.map(totalsFromJson));
  if (typeof $number === 'string') return Number($number);
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, totalsFromJson(part)]));
};

/** Reads the stored backups of totals, by the ids of their elements. */
export const parseBackups = (storedBackups: unknown): Map<string, unknown> =>
  new Map(Object.entries(asRecord(storedBackups)).map(([id, totals]) => [id, totalsFromJson(totals)]));
