type Texts = Readonly<Record<string, string | undefined>>;

/** A default text, by its key in the overlay texts. Only `prize.n`, such as "Prize 3", has a number. */
export interface DefaultNameTextKey {
  key: string;
  prizeNumber?: number;
}

/**
 * Returns whether Studio uses this text as the default name of a prize, a card or the side of a coin. If the
 * streamer hasn't changed such a name, widgets show it in the language of the page.
 */
const isDefaultNameKey = (key: string): boolean =>
  (key.startsWith('prize.') && key !== 'prize.n') ||
  key.startsWith('demo.') ||
  ['gift_list.action', 'coin_flip.heads', 'coin_flip.tails'].includes(key);

/**
 * Returns a function that recognises a default name in any language: for "Prize 3", it returns `{ key:
 * 'prize.n', prizeNumber: 3 }`. For a name that the streamer has typed, it returns undefined.
 */
export function createDefaultNameParser(
  translations: readonly (Texts | undefined)[],
  englishTexts: Texts | undefined,
): (typedOrDefaultName: string) => DefaultNameTextKey | undefined {
  const defaultNameKeys = Object.keys(englishTexts ?? {}).filter(isDefaultNameKey);
  const keysByName = new Map(
    translations.flatMap((texts) =>
      defaultNameKeys.flatMap((key) => (texts?.[key] ? [[texts[key], { key }] as const] : [])),
    ),
  );
  const textsAroundPrizeNumber = translations
    .map((texts) => (texts?.['prize.n'] ?? '').split('{n}'))
    .flatMap(([prefix = '', suffix, ...more]) =>
      suffix === undefined || more.length > 0 ? [] : [[prefix, suffix] as const],
    );
  return (typedOrDefaultName) => {
    const defaultNameKey = keysByName.get(typedOrDefaultName);
    if (defaultNameKey) return defaultNameKey;
    for (const [prefix, suffix] of textsAroundPrizeNumber) {
      if (typedOrDefaultName.length <= prefix.length + suffix.length) continue;
      if (!typedOrDefaultName.startsWith(prefix) || !typedOrDefaultName.endsWith(suffix)) continue;
      const numberText = typedOrDefaultName.slice(prefix.length, typedOrDefaultName.length - suffix.length);
      if (/^[0-9]{1,3}$/.test(numberText)) return { key: 'prize.n', prizeNumber: Number(numberText) };
    }
    return undefined;
  };
}
