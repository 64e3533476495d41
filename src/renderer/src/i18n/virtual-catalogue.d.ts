/** Made by the build from the locale folders beside this file. */
declare module 'virtual:catalogue' {
  /** Namespace to its document as JSON text. */
  export type Documents = Readonly<Record<string, string>>;
  export interface CatalogueScript {
    default: Documents;
    /** The same namespaces once more, with what they say about single games. */
    games?: () => Promise<{ default: Documents }>;
  }
  export const CATALOGUE_SCRIPTS: Partial<Record<string, () => Promise<CatalogueScript>>>;
}
