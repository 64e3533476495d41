import { asRecord, asText, isRecord } from '../../shared/fields.ts';

/** Returns the fields of a record by name, or the items of a list by their `id`. Other items are left out. */
const getParts = (value: unknown): Map<string, unknown> =>
  new Map(
    Array.isArray(value)
      ? value.flatMap((item: unknown) => {
          const id = asText(asRecord(item).id);
          return id === null ? [] : [[id, item] as const];
        })
      : Object.entries(asRecord(value)),
  );

/**
 * Returns the new value of a setting, together with everything in the stored value that this launcher doesn't
 * know. A later version of the launcher has saved that, perhaps on another computer with the same account.
 *
 * `known` is the stored value as this launcher has read it. What is in `known`, but not in `newValue`, was
 * deleted. Example:
 *
 *   stored:   { amount: 5, side: 1, color: "red" }
 *   known:    { amount: 5, side: 1 }
 *   newValue: { amount: 7 }
 *   result:   { amount: 7, color: "red" }
 */
export function keepUnknownFields<T>(newValue: T, known: unknown, stored: unknown): T;
export function keepUnknownFields(newValue: unknown, known: unknown, stored: unknown): unknown {
  const values = [newValue, known, stored];
  if (known === stored || !(values.every(isRecord) || values.every(Array.isArray))) return newValue;
  const [newParts, knownParts, storedParts] = [getParts(newValue), getParts(known), getParts(stored)];
  const keepUnknownPartsOf = (id: string, part: unknown) =>
    keepUnknownFields(part, knownParts.get(id), storedParts.get(id));
  const unknownParts = [...storedParts].filter(([id]) => !knownParts.has(id) && !newParts.has(id));
  if (Array.isArray(newValue))
    return [
      ...newValue.map((item: unknown) => keepUnknownPartsOf(asText(asRecord(item).id) ?? '', item)),
      ...unknownParts.map(([, item]) => item),
    ];
  const newFields = [...newParts].map(([name, field]) => [name, keepUnknownPartsOf(name, field)] as const);
  return Object.fromEntries([...newFields, ...unknownParts]);
}
