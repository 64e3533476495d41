/** A module that the build creates from the language folders next to this file. */
declare module 'virtual:catalogue' {
  /** The JSON files of a language as text, by namespace, such as `store`. */
  export type TextFiles = Readonly<Record<string, string>>;
  export interface CatalogueScript {
    /** All texts except those of single games. */
    default: TextFiles;
    /** Loads the texts of single games. They belong to the same namespaces. */
    games?: () => Promise<{ default: TextFiles }>;
  }
  export const CATALOGUE_SCRIPTS: Partial<Record<string, () => Promise<CatalogueScript>>>;
}
