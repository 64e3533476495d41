import { preview } from 'vite';
import { OUTPUT_FOLDERS } from './build/sources.mjs';
import { ensureBuild } from './ensureBuild.mjs';

// Opens a local web page that shows all controls of the launcher page, for work on their design.
ensureBuild(['gallery']);
const server = await preview({
  configFile: false,
  logLevel: 'error',
  build: { outDir: OUTPUT_FOLDERS.gallery },
});
console.log(
  `All controls of the launcher page (stop with Ctrl+C): ${server.resolvedUrls?.local[0]}gallery.html`,
);
