import type { IconName } from '../../icons/Icon.tsx';
import { readStoredIds, writeStoredText } from '../../data/storedText.ts';
import { toSearchText } from '../../data/toSearchText.ts';

/** An entry of the command palette, with its texts in the streamer's language. */
export interface PaletteCommand {
  id: string;
  title: string;
  /**
   * The name that streamers search for, if the title contains more: "Kite Loop" for the title "Play Kite
   * Loop".
   */
  nameInTitle?: string;
  /**
   * A second line below the title. Like `keywords`, this text matches a query if it contains the whole query.
   */
  subtitle?: string;
  /** The heading above the entry. */
  group: string;
  icon: IconName;
  keywords?: string;
  run: () => void;
}

const RECENTS_KEY = 'zl-palette-recents';
const MAX_RECENTS = 5;
const MAX_RESULTS = 30;

/** The ids of the commands that the streamer has run last, newest first. */
export const readPaletteRecents = () => readStoredIds(RECENTS_KEY);

export function addRecentPaletteCommand(id: string) {
  const otherIds = readPaletteRecents().filter((otherId) => otherId !== id);
  writeStoredText(RECENTS_KEY, JSON.stringify([id, ...otherIds].slice(0, MAX_RECENTS)));
}

/**
 * Rates how well a title matches the query. Null means that it doesn't match.
 * - A title that starts with the query gets 1000.
 * - Otherwise, the title must contain the query's letters in the same order. They may have gaps: "dl" matches
 *   "Downloads".
 * Consecutive letters, letters at the start of a word and short titles increase the score.
 */
export function scorePaletteTitle(title: string, query: string): number | null {
  const text = toSearchText(title);
  const searchedText = toSearchText(query);
  if (text.startsWith(searchedText)) return 1000;
  let score = -0.4 * text.length;
  let nextIndex = 0;
  let consecutiveCount = 0;
  for (const letter of searchedText) {
    const position = text.indexOf(letter, nextIndex);
    if (position < 0) return null;
    consecutiveCount = position === nextIndex ? consecutiveCount + 1 : 0;
    score +=
      10 + 6 * consecutiveCount + (position === 0 || ' -'.includes(text.charAt(position - 1)) ? 14 : 0);
    nextIndex = position + 1;
  }
  return score;
}

/**
 * The score if the query is exactly the name. It is higher than for titles that only start with the query.
 */
const EXACT_NAME_SCORE = 1001;

function scoreCommand(command: PaletteCommand, query: string): number | null {
  const { title, nameInTitle: name = title, subtitle = '', keywords = '' } = command;
  const searchedText = toSearchText(query.trim());
  if (toSearchText(name) === searchedText) return EXACT_NAME_SCORE;
  const titleScore = scorePaletteTitle(title, query);
  const nameScore = scorePaletteTitle(name, query);
  if (titleScore !== null || nameScore !== null)
    return Math.max(titleScore ?? -Infinity, nameScore ?? -Infinity);
  const isInOtherTexts =
    searchedText.length > 1 && toSearchText(`${subtitle} ${keywords}`).includes(searchedText);
  return isInOtherTexts ? 40 - 0.2 * title.length : null;
}

/**
 * Returns the commands that match the query, best match first. Without a query, returns all commands,
 * starting with those that the streamer has run last.
 */
export function findCommands(
  commands: readonly PaletteCommand[],
  query: string,
  recentCommandIds: readonly string[],
): readonly PaletteCommand[] {
  if (query.trim() === '') {
    const recentCommands = recentCommandIds
      .map((id) => commands.find((command) => command.id === id))
      .filter((command) => command !== undefined);
    return [
      ...recentCommands.map((command) => ({ ...command, group: 'Recent' })),
      ...commands.filter((command) => !recentCommands.includes(command)),
    ];
  }
  return commands
    .map((command) => ({ command, score: scoreCommand(command, query) }))
    .filter((match): match is { command: PaletteCommand; score: number } => match.score !== null)
    .toSorted((a, b) => b.score - a.score)
    .slice(0, MAX_RESULTS)
    .map(({ command }) => command);
}
