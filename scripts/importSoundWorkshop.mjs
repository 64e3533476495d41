import { join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build } from 'vite';

/** Builds `art/sounds/workshop.ts`, which creates and measures all sounds, into the folder and imports it. */
export async function importSoundWorkshop(folder) {
  await build({
    configFile: false,
    root: resolve(import.meta.dirname, '..'),
    logLevel: 'error',
    publicDir: false,
    build: {
      ssr: 'art/sounds/workshop.ts',
      outDir: folder,
      emptyOutDir: false,
      minify: false,
      rolldownOptions: { output: { entryFileNames: 'workshop.mjs' } },
    },
  });
  return import(pathToFileURL(join(folder, 'workshop.mjs')).href);
}
