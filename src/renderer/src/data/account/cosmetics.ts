import { AVATAR_FRAMES, NAME_COLOURS, TITLES } from '../../../../shared/cosmetics.ts';
import { isRecord } from '../../../../shared/fields.ts';
import type { Translator } from '../../i18n/index.ts';

/**
 * The ids of the cosmetics that a user wears in the chat: the color of their name, their title and their
 * frame.
 */
export interface Cosmetics {
  name?: string;
  title?: string;
  frame?: string;
}

/** Reads the known cosmetics from a server's data. Undefined if there are none. */
export function sanitizeCosmetics(raw: unknown): Cosmetics | undefined {
  if (!isRecord(raw)) return undefined;
  const { name, title, frame } = raw;
  const knownCosmetics: Cosmetics = {
    ...(typeof name === 'string' && NAME_COLOURS.has(name) && { name }),
    ...(typeof title === 'string' && TITLES.includes(title) && { title }),
    ...(typeof frame === 'string' && AVATAR_FRAMES.has(frame) && { frame }),
  };
  return Object.keys(knownCosmetics).length > 0 ? knownCosmetics : undefined;
}

/** The color of a user's name in the chat. Undefined for the default color. */
export const nameColourOf = (cosmetics: Cosmetics | undefined) => NAME_COLOURS.get(cosmetics?.name ?? '');

/** The translated name of a cosmetic or of a room item. */
export function cosmeticLabel(t: Translator, cosmeticId: string): string {
  const [kind, name = cosmeticId] = cosmeticId.split(/:(.*)/s);
  const textKey = kind === 'room' ? `room.items.${name}` : `community.cosmetics.${kind}.${name}`;
  return t.has(textKey) ? t(textKey) : name;
}
