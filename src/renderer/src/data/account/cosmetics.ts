import { isRecord } from '../../../../shared/fields.ts';
import type { Translator } from '../../i18n/index.ts';

/*
 * How everything looks that a streamer can wear; the launcher's themes stand in `styles/launcherThemes.ts`.
 * An id is a kind, a colon and a name.
 */

/** Of names in the chat. */
export const NAME_COLOURS: ReadonlyMap<string, string> = new Map([
  ['name:ember', '#ff8a3d'],
  ['name:sky', '#5cc8ff'],
  ['name:mint', '#4ade80'],
  ['name:violet', '#b18bff'],
  ['name:rose', '#ff6b9d'],
  ['name:gold', '#ffd166'],
]);

/** Of the ring round a picture. */
export const AVATAR_FRAMES: ReadonlyMap<string, string> = new Map([
  ['frame:gold', '#ffd166'],
  ['frame:flame', '#ff8a3d'],
  ['frame:ice', '#7dd3fc'],
  ['frame:violet', '#b18bff'],
  ['frame:legend', '#f5f5f5'],
  ['frame:puddle', '#2ee6d6'],
]);

export const TITLES: readonly string[] = [
  'title:night-owl',
  'title:hype',
  'title:gift-magnet',
  'title:chill',
  'title:speedrunner',
  'title:game-maker',
  'title:unstoppable',
];

/** Of widgets. What follows the colon is what a widget's address says. */
export const SKIN_IDS: readonly string[] = ['skin:gold', 'skin:candy', 'skin:midnight'];

/** What somebody shows to others. */
export interface Cosmetics {
  name?: string;
  title?: string;
  frame?: string;
}

/** What we know of it; nothing when that is nothing. */
export function sanitizeCosmetics(raw: unknown): Cosmetics | undefined {
  if (!isRecord(raw)) return undefined;
  const { name, title, frame } = raw;
  const known: Cosmetics = {
    ...(typeof name === 'string' && NAME_COLOURS.has(name) && { name }),
    ...(typeof title === 'string' && TITLES.includes(title) && { title }),
    ...(typeof frame === 'string' && AVATAR_FRAMES.has(frame) && { frame }),
  };
  return Object.keys(known).length > 0 ? known : undefined;
}

/** Undefined for a name in no colour of its own. */
export const nameColourOf = (cosmetics: Cosmetics | undefined) => NAME_COLOURS.get(cosmetics?.name ?? '');

/** What anything that can be owned is called, furniture included. */
export function cosmeticLabel(t: Translator, id: string): string {
  const [kind, name = id] = id.split(/:(.*)/s);
  const key = kind === 'room' ? `room.items.${name}` : `community.cosmetics.${kind}.${name}`;
  return t.has(key) ? t(key) : name;
}
