import { type Fields, fieldsOf, isRecord, textOf } from '../../../../shared/fields.ts';
import type { SoundLibraryItem, SoundRule, SoundTrigger } from '../../../../shared/records/sounds.ts';

/** In the order in which they are offered. */
export const SOUND_TRIGGER_TYPES = [
  'gift',
  'anygift',
  'likes',
  'likesUser',
  'follow',
  'followGoal',
] as const satisfies SoundTrigger['type'][];

/** Of these fields, those that hold a number. */
const numbersIn = <Name extends string>(raw: Fields, names: readonly Name[]) =>
  Object.fromEntries(names.filter((name) => Number.isFinite(raw[name])).map((name) => [name, raw[name]])) as {
    [name in Name]?: number;
  };

function readTrigger(raw: unknown): SoundTrigger | null {
  if (!isRecord(raw)) return { type: 'gift' };
  const type = SOUND_TRIGGER_TYPES.find((one) => one === raw.type);
  return type ? { type, ...numbersIn(raw, ['giftId', 'minCoins', 'threshold']) } : null;
}

/** Null for a rule that this page can't show: a damaged one, or one of a later version. */
function readRule(raw: unknown): SoundRule | null {
  const fields = fieldsOf(raw);
  const { soundId, actionId } = fields;
  const [id, gameId, label] = [fields.id, fields.gameId, fields.label].map(textOf);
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
    ...numbersIn(fields, ['volume', 'cooldownMs']),
    trigger,
    ...(label && { label }),
  };
}

/** The account's copy and a settings file may hold anything. What this page can't show stays there as it is. */
export const readSoundRules = (raw: readonly unknown[]): SoundRule[] =>
  raw.map(readRule).filter((rule) => rule !== null);

export const readSoundLibrary = (raw: readonly unknown[]): SoundLibraryItem[] =>
  raw.flatMap((one) => {
    const { id, name, file } = fieldsOf(one);
    const soundId = textOf(id);
    return soundId ? [{ id: soundId, name: textOf(name) ?? soundId, file: textOf(file) ?? '' }] : [];
  });
