import type { IconName } from '../../icons/Icon.tsx';
import { readStoredIds, writeStoredText } from '../../data/storedText.ts';
import { toSearchText } from '../../data/toSearchText.ts';

/** One thing that the palette finds and does. */
export interface PaletteCommand {
  id: string;
  title: string;
  /** What the title is about, where it says more: whoever looks for a game types its name alone. */
  name?: string;
  /** Found like the keywords, as a whole. */
  subtitle?: string;
  /** The heading that it stands under. */
  group: string;
  icon: IconName;
  keywords?: string;
  run: () => void;
}

const RECENTS = 'zl-palette-recents';
const MOST_RECENT = 5;
const MOST_FOUND = 30;

/** The ids of the commands run last, the newest first. */
export const readPaletteRecents = () => readStoredIds(RECENTS);

export function noteRecent(id: string) {
  const others = readPaletteRecents().filter((other) => other !== id);
  writeStoredText(RECENTS, JSON.stringify([id, ...others].slice(0, MOST_RECENT)));
}

/**
 * How well the letters of `query`, as typed, fit a title in their order; null when they don't. A beginning beats all;
 * then letters in a row and beginnings of words count, and short titles lead.
 */
export function scorePaletteTitle(title: string, query: string): number | null {
  const text = toSearchText(title);
  const wanted = toSearchText(query);
  if (text.startsWith(wanted)) return 1000;
  let score = -0.4 * text.length;
  let next = 0;
  let run = 0;
  for (const letter of wanted) {
    const found = text.indexOf(letter, next);
    if (found < 0) return null;
    run = found === next ? run + 1 : 0;
    score += 10 + 6 * run + (found === 0 || ' -'.includes(text.charAt(found - 1)) ? 14 : 0);
    next = found + 1;
  }
  return score;
}

/** A whole name beats the beginning of a longer one. */
const WHOLE = 1001;

function score(command: PaletteCommand, query: string): number | null {
  const { title, name = title, subtitle = '', keywords = '' } = command;
  const words = toSearchText(query.trim());
  if (toSearchText(name) === words) return WHOLE;
  const byTitle = scorePaletteTitle(title, query);
  const byName = scorePaletteTitle(name, query);
  if (byTitle !== null || byName !== null) return Math.max(byTitle ?? -Infinity, byName ?? -Infinity);
  const isFound = words.length > 1 && toSearchText(`${subtitle} ${keywords}`).includes(words);
  return isFound ? 40 - 0.2 * title.length : null;
}

/** Without a query everything, what was run last first; else what fits, the best first. */
export function findCommands(
  commands: readonly PaletteCommand[],
  query: string,
  recents: readonly string[],
): readonly PaletteCommand[] {
  if (query.trim() === '') {
    const recent = recents
      .map((id) => commands.find((command) => command.id === id))
      .filter((command) => command !== undefined);
    return [
      ...recent.map((command) => ({ ...command, group: 'Recent' })),
      ...commands.filter((command) => !recent.includes(command)),
    ];
  }
  return commands
    .map((command) => ({ command, fits: score(command, query) }))
    .filter((found): found is { command: PaletteCommand; fits: number } => found.fits !== null)
    .toSorted((one, other) => other.fits - one.fits)
    .slice(0, MOST_FOUND)
    .map(({ command }) => command);
}
