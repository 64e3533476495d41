/** The texts of one language: from each namespace, such as `store`, to the content of its JSON file. */
export type LocaleTable = Readonly<Record<string, unknown>>;

/** Creates a table that parses a namespace only when it is first read. The first frame needs few of them. */
export function createLazyTable(
  namespaces: readonly string[],
  parseNamespace: (name: string) => unknown,
): LocaleTable {
  const table: LocaleTable = {};
  for (const name of namespaces) {
    let parsedNamespace: unknown;
    Object.defineProperty(table, name, {
      enumerable: true,
      get: () => (parsedNamespace ??= parseNamespace(name)),
    });
  }
  return table;
}
