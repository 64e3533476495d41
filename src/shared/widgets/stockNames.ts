type Texts = Readonly<Record<string, string | undefined>>;

/** An overlay text by its key; `prize.n` bears a number. */
export interface StockName {
  key: string;
  n?: number;
}

/** Names that Studio fills prizes, cards and coin sides with. A streamer who kept one never chose its language. */
const isStock = (key: string): boolean =>
  (key.startsWith('prize.') && key !== 'prize.n') ||
  key.startsWith('demo.') ||
  key.startsWith('team_wins.team') ||
  ['gift_list.action', 'coin_flip.heads', 'coin_flip.tails'].includes(key);

/** Recognises such a name in any of the languages; undefined is the streamer's own. */
export function stockNames(
  languages: readonly (Texts | undefined)[],
  english: Texts | undefined,
): (name: string) => StockName | undefined {
  const keys = Object.keys(english ?? {}).filter(isStock);
  const known = new Map(
    languages.flatMap((texts) =>
      keys.flatMap((key) => (texts?.[key] ? [[texts[key], { key }] as const] : [])),
    ),
  );
  const numbered = languages
    .map((texts) => (texts?.['prize.n'] ?? '').split('{n}'))
    .flatMap(([before = '', after, ...more]) =>
      after === undefined || more.length > 0 ? [] : [[before, after] as const],
    );
  return (name) => {
    const stock = known.get(name);
    if (stock) return stock;
    for (const [before, after] of numbered) {
      if (name.length <= before.length + after.length) continue;
      if (!name.startsWith(before) || !name.endsWith(after)) continue;
      const middle = name.slice(before.length, name.length - after.length);
      if (/^[0-9]{1,3}$/.test(middle)) return { key: 'prize.n', n: Number(middle) };
    }
    return undefined;
  };
}
