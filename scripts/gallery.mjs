import { preview } from 'vite';
import { buildGallery } from './build/page.mjs';

// Shows every control of the launcher page in a browser, for work on their looks.
const outDir = '.cache/gallery';
await buildGallery(outDir);
const server = await preview({ configFile: false, logLevel: 'error', build: { outDir } });
console.log(`Every control of the launcher page, until Ctrl+C: ${server.resolvedUrls?.local[0]}gallery.html`);
