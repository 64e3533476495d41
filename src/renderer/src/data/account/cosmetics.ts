import { isRecord } from '../../../../shared/fields.ts';
import type { Translator } from '../../i18n/index.ts';

/*
 * The cosmetics that a streamer can wear. The ids consist of a kind, a colon and a name, such as
 * `frame:gold`. The colors of the launcher's themes are in `styles/launcherThemes.ts`.
 */

type NameColourId = string;
type AvatarFrameId = string;
type TitleId = string;

/** The colors of names in the chat. */
export const NAME_COLOURS: ReadonlyMap<NameColourId, string> = new Map([
  ['name:ember', '#ff8a3d'],
  ['name:sky', '#5cc8ff'],
  ['name:mint', '#4ade80'],
  ['name:violet', '#b18bff'],
  ['name:rose', '#ff6b9d'],
  ['name:gold', '#ffd166'],
]);

/** The colors of the ring around a profile picture. */
export const AVATAR_FRAMES: ReadonlyMap<AvatarFrameId, string> = new Map([
  ['frame:gold', '#ffd166'],
  ['frame:flame', '#ff8a3d'],
  ['frame:ice', '#7dd3fc'],
  ['frame:violet', '#b18bff'],
  ['frame:legend', '#f5f5f5'],
  ['frame:puddle', '#2ee6d6'],
]);

/** Titles, which are shown next to a name in the chat. */
export const TITLES: readonly TitleId[] = [
  'title:night-owl',
  'title:hype',
  'title:gift-magnet',
  'title:chill',
  'title:speedrunner',
  'title:game-maker',
  'title:unstoppable',
];

/** Skins for widgets. The part after the colon is the value in the widget's address. */
export const SKIN_IDS: readonly string[] = ['skin:gold', 'skin:candy', 'skin:midnight'];

/**
 * The ids of the cosmetics that a user wears in the chat: the color of their name, their title and their
 * frame.
 */
export interface Cosmetics {
  name?: NameColourId;
  title?: TitleId;
  frame?: AvatarFrameId;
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
