import { preview } from 'vite';
import { FOLDERS } from './build/sources.mjs';
import { ensureBuild } from './ensureBuild.mjs';

// Shows every control of the launcher page in a browser, for work on their looks.
ensureBuild(['gallery']);
const server = await preview({
  configFile: false,
  logLevel: 'error',
  build: { outDir: FOLDERS.gallery },
});
console.log(`Every control of the launcher page, until Ctrl+C: ${server.resolvedUrls?.local[0]}gallery.html`);
