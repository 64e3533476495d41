import type { JsonFileStore } from '../store.ts';

interface WordLists {
  /** A text with one of these terms is refused. */
  block: string[];
  /** These terms are replaced by asterisks. */
  mask: string[];
}

const DEFAULT_LISTS: WordLists = { block: ['scamcoin', 'free robux'], mask: ['dang', 'heck'] };

const escapeTerm = (term: string) => term.replace(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`);
const createPattern = (terms: readonly string[]) =>
  new RegExp(String.raw`(?<![\p{L}\p{N}])(?:${terms.map(escapeTerm).join('|')})(?![\p{L}\p{N}])`, 'giu');

const LINK_PATTERN =
  /(?:https?:\/\/|www\.)\S+|\b(?:[a-z0-9-]+\.)+(?:com|net|org|gg|io|co|tv|me|ly|xyz|live|app|link|site|shop|ru|cn)\b(?:\/\S*)?/gi;

export type WordFilter = ReturnType<typeof createWordFilter>;

/** Finds forbidden words and links in the texts of the community. */
export function createWordFilter(store: JsonFileStore) {
  const savedLists = store.getMap<WordLists>('community-words');
  const getLists = () => savedLists.get('lists') ?? DEFAULT_LISTS;
  return {
    getLists,
    save(newLists: WordLists): void {
      savedLists.set('lists', newLists);
      store.save();
    },
    isBlocked: (text: string): boolean => {
      const { block } = getLists();
      return block.length > 0 && createPattern(block).test(text);
    },
    mask: (text: string): string => {
      const { mask } = getLists();
      return mask.length === 0 ? text : text.replace(createPattern(mask), (word) => '*'.repeat(word.length));
    },
    /** Returns the first link to another web site, or null. */
    findForeignLink(text: string, isOwnHost: (host: string) => boolean): string | null {
      for (const [linkText] of text.matchAll(LINK_PATTERN)) {
        const address = linkText.replace(/[)\]}>.,;:!?'"]+$/, '');
        const url = URL.parse(/^https?:/i.test(address) ? address : `https://${address}`);
        if (url && !isOwnHost(url.host)) return address;
      }
      return null;
    },
  };
}
