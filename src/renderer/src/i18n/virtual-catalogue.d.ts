/** Made by the build from the locale folders beside this file. */
declare module 'virtual:catalogue' {
  /** Namespace to its document as JSON text. */
  export type Documents = Readonly<Record<string, string>>;
  export const CATALOGUE_SCRIPTS: Partial<Record<string, () => Promise<{ default: Documents }>>>;
}
