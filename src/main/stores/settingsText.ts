import { setImmediate as breathe } from 'node:timers/promises';
import { type Fields, isRecord } from '../../shared/fields.ts';

/** Entries are replaced, never changed in place: the text of one holds for as long as the entry itself. */
const texts = new WeakMap<object, string>();

function entryText(entry: unknown): string {
  const known = typeof entry === 'object' && entry !== null ? texts.get(entry) : undefined;
  if (known !== undefined) return known;
  const text = (JSON.stringify(entry, null, 2) ?? 'null').replaceAll('\n', '\n  ');
  if (typeof entry === 'object' && entry !== null) texts.set(entry, text);
  return text;
}

/** JSON with two-space indentation. */
export function toSettingsText(content: Fields): string {
  const entries = Object.entries(content).map(
    ([id, entry]) => `\n  ${JSON.stringify(id)}: ${entryText(entry)}`,
  );
  return entries.length === 0 ? '{}' : `{${entries.join(',')}\n}`;
}

/** How long the stream may be held up in one go, in ms. */
const SLICE_MS = 1;

/** The same for large settings while gifts come in: the texts are made a few at a time. */
export async function toSettingsTextInSlices(content: Fields): Promise<string> {
  let began = performance.now();
  for (const entry of Object.values(content)) {
    entryText(entry);
    if (performance.now() - began < SLICE_MS) continue;
    await breathe();
    began = performance.now();
  }
  return toSettingsText(content);
}

/** Null for a damaged text. Some editors begin a file with a byte-order mark. */
export function readSettingsText(text: string): Fields | null {
  try {
    const content: unknown = JSON.parse(text.replace(/^\uFEFF/, ''));
    return isRecord(content) ? content : null;
  } catch {
    return null;
  }
}
