import type { Store } from '../store.ts';

interface Lists {
  /** Terms that keep a text from being written. */
  block: string[];
  /** Terms that turn into asterisks. */
  mask: string[];
}

const FIRST: Lists = { block: ['scamcoin', 'free robux'], mask: ['dang', 'heck'] };

const escaped = (term: string) => term.replace(/[.*+?^${}()|[\]\\]/g, String.raw`\$&`);
const matcher = (terms: readonly string[]) =>
  new RegExp(String.raw`(?<![\p{L}\p{N}])(?:${terms.map(escaped).join('|')})(?![\p{L}\p{N}])`, 'giu');

const LINK =
  /(?:https?:\/\/|www\.)\S+|\b(?:[a-z0-9-]+\.)+(?:com|net|org|gg|io|co|tv|me|ly|xyz|live|app|link|site|shop|ru|cn)\b(?:\/\S*)?/gi;

export type WordFilter = ReturnType<typeof createWordFilter>;

/** What may not be written anywhere in the community. */
export function createWordFilter(store: Store) {
  const kept = store.map<Lists>('community-words');
  const lists = () => kept.get('lists') ?? FIRST;
  return {
    lists,
    save(next: Lists): void {
      kept.set('lists', next);
      store.save();
    },
    isBlocked: (text: string): boolean => {
      const { block } = lists();
      return block.length > 0 && matcher(block).test(text);
    },
    masked: (text: string): string => {
      const { mask } = lists();
      return mask.length === 0 ? text : text.replace(matcher(mask), (word) => '*'.repeat(word.length));
    },
    /** The first link to somebody else's site. */
    foreignLink(text: string, isOwnHost: (host: string) => boolean): string | null {
      for (const [found] of text.matchAll(LINK)) {
        const address = found.replace(/[)\]}>.,;:!?'"]+$/, '');
        const url = URL.parse(/^https?:/i.test(address) ? address : `https://${address}`);
        if (url && !isOwnHost(url.host)) return address;
      }
      return null;
    },
  };
}
