import { countedTriggerTypes } from '../../../../shared/actions/triggerTypes.ts';
import { type UnknownRecord, asRecord, isRecord, asText } from '../../../../shared/fields.ts';
import type { SoundLibraryItem, SoundRule, SoundTrigger } from '../../../../shared/records/sounds.ts';

/** What can trigger a sound, in the order in which pages offer it. */
export const SOUND_TRIGGER_TYPES: readonly SoundTrigger['type'][] = [
  'gift',
  'anygift',
  ...countedTriggerTypes.map(({ type }) => type),
];

/** Returns the given fields that contain a number. */
const pickNumbers = <Name extends string>(raw: UnknownRecord, names: readonly Name[]) =>
  Object.fromEntries(names.filter((name) => Number.isFinite(raw[name])).map((name) => [name, raw[name]])) as {
    [name in Name]?: number;
  };

function readTrigger(raw: unknown): SoundTrigger | null {
  if (!isRecord(raw)) return { type: 'gift' };
  const type = SOUND_TRIGGER_TYPES.find((knownType) => knownType === raw.type);
  return type ? { type, ...pickNumbers(raw, ['giftId', 'minCoins', 'threshold']) } : null;
}

/** Null if this page can't show the rule, because it is damaged or was made by a newer launcher. */
function readRule(raw: unknown): SoundRule | null {
  const fields = asRecord(raw);
  const { soundId, actionId } = fields;
  const [id, gameId, label] = [fields.id, fields.gameId, fields.label].map(asText);
  const trigger = readTrigger(fields.trigger);
  if (!id || !gameId || !trigger || typeof soundId !== 'string') return null;
  if (actionId !== undefined && typeof actionId !== 'string') return null;
  return {
    id,
    gameId,
    ...(actionId && { actionId }),
    soundId,
    volume: 100,
    cooldownMs: 400,
    ...pickNumbers(fields, ['volume', 'cooldownMs']),
    trigger,
    ...(label && { label }),
  };
}

/**
 * Reads the rules that decide when a sound plays. They come from the account or from a file, so they may
 * contain anything. Rules that this page can't show aren't changed in the stored settings.
 */
export const readSoundRules = (raw: readonly unknown[]): SoundRule[] =>
  raw.map(readRule).filter((rule) => rule !== null);

export const readSoundLibrary = (raw: readonly unknown[]): SoundLibraryItem[] =>
  raw.flatMap((entry) => {
    const { id, name, file } = asRecord(entry);
    const soundId = asText(id);
    return soundId ? [{ id: soundId, name: asText(name) ?? soundId, file: asText(file) ?? '' }] : [];
  });
