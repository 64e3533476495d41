import { preview } from 'vite';
import { buildGallery } from './build/page.mjs';

// Shows every control of the launcher page in a browser, for work on their looks.
await buildGallery('out/gallery');
const server = await preview({ configFile: false, logLevel: 'error', build: { outDir: 'out/gallery' } });
console.log(`${server.resolvedUrls?.local[0]}gallery.html`);
