/** A module that the build creates from the language folders next to this file. */
declare module 'virtual:catalogue' {
  /** From each namespace, such as `store`, to the content of its JSON file, as text. */
  export type Documents = Readonly<Record<string, string>>;
  export interface CatalogueScript {
    /** All texts except those of single games. */
    default: Documents;
    /** Loads the texts of single games. They belong to the same namespaces. */
    games?: () => Promise<{ default: Documents }>;
  }
  export const CATALOGUE_SCRIPTS: Partial<Record<string, () => Promise<CatalogueScript>>>;
}
