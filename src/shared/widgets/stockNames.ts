type Texts = Readonly<Record<string, string | undefined>>;

/** An overlay text by its key; `prize.n` bears a number. */
export interface StockName {
  key: string;
  n?: number;
}

/** Names that Studio fills prizes, cards and coin sides with. A streamer who kept one never chose its language. */
const isStockKey = (key: string): boolean =>
  (key.startsWith('prize.') && key !== 'prize.n') ||
  key.startsWith('demo.') ||
  key.startsWith('team_wins.team') ||
  ['gift_list.action', 'coin_flip.heads', 'coin_flip.tails'].includes(key);

/** Recognises such a name in any of the languages; undefined is the streamer's own. */
export function createStockNameLookup(
  languages: readonly (Texts | undefined)[],
  english: Texts | undefined,
): (name: string) => StockName | undefined {
  const keys = Object.keys(english ?? {}).filter(isStockKey);
  const keysByName = new Map(
    languages.flatMap((texts) =>
      keys.flatMap((key) => (texts?.[key] ? [[texts[key], { key }] as const] : [])),
    ),
  );
  const numberedNames = languages
    .map((texts) => (texts?.['prize.n'] ?? '').split('{n}'))
    .flatMap(([prefix = '', suffix, ...more]) =>
      suffix === undefined || more.length > 0 ? [] : [[prefix, suffix] as const],
    );
  return (name) => {
    const stock = keysByName.get(name);
    if (stock) return stock;
    for (const [prefix, suffix] of numberedNames) {
      if (name.length <= prefix.length + suffix.length) continue;
      if (!name.startsWith(prefix) || !name.endsWith(suffix)) continue;
      const numberText = name.slice(prefix.length, name.length - suffix.length);
      if (/^[0-9]{1,3}$/.test(numberText)) return { key: 'prize.n', n: Number(numberText) };
    }
    return undefined;
  };
}
