import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from 'vite';

/** Builds and imports `art/sounds/workshop.ts`: the functions that create and measure all sounds. */
export async function importSoundTools(outputFolder) {
  await build({
    configFile: false,
    root: resolve(import.meta.dirname, '..'),
    logLevel: 'error',
    publicDir: false,
    build: {
      ssr: 'art/sounds/workshop.ts',
      outDir: outputFolder,
      emptyOutDir: false,
      minify: false,
      rolldownOptions: { output: { entryFileNames: 'workshop.mjs' } },
    },
  });
  return import(pathToFileURL(join(outputFolder, 'workshop.mjs')).href);
}
