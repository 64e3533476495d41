/** Made by the build from the locale folders beside this file. */
declare module 'virtual:catalogue' {
  export const CATALOGUE_SCRIPTS: Partial<Record<string, () => Promise<{ default: string }>>>;
}
