/** Namespace to document. */
export type LocaleTable = Readonly<Record<string, unknown>>;

/** A table whose namespaces are made when first read: the first frame needs few of them. */
export function createLazyTable(names: readonly string[], make: (name: string) => unknown): LocaleTable {
  const table: LocaleTable = {};
  for (const name of names) {
    let document: unknown;
    Object.defineProperty(table, name, { enumerable: true, get: () => (document ??= make(name)) });
  }
  return table;
}
