import { createHash } from 'node:crypto';
import { cpSync, readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import react from '@vitejs/plugin-react';
import tailwind from '@tailwindcss/vite';
import { build } from 'vite';
import { cataloguePlugin } from './catalogue.mjs';
import { licencesPlugin } from './licences.mjs';

/** After Vite's own pass over the document, which would try to bundle the faces. */
const documentStyles = {
  name: 'document-styles',
  transformIndexHtml: {
    order: 'post',
    handler: () => [
      { tag: 'style', injectTo: 'head', children: readFileSync('src/renderer/document.css', 'utf8') },
    ],
  },
};

/** The document's policy lets run what stands in it, and nothing else that isn't a file of ours. */
const inlineScripts = {
  name: 'inline-scripts',
  transformIndexHtml: {
    order: 'post',
    handler(html) {
      const scripts = [...html.matchAll(/<script>(.*?)<\/script>/gs)].map(
        ([, script]) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`,
      );
      return html.replace("script-src 'self'", ["script-src 'self'", ...scripts].join(' '));
    },
  },
};

/**
 * A browser keeps a script with a single "…" in it at twice the size, and reads it more slowly: here it is written
 * "\u2026". Where letters beyond ASCII are many, as in Russian texts, they stay.
 */
const plainScripts = {
  name: 'plain-scripts',
  enforce: 'post',
  generateBundle(_options, files) {
    for (const file of Object.values(files)) {
      if (file.type !== 'chunk') continue;
      const count = file.code.match(/[\u0080-\uffff]/g)?.length ?? 0;
      if (count > file.code.length / 50) continue;
      file.code = file.code.replace(/\\?[\u0080-\uffff]|\\[^]/g, (found) => {
        const code = found.charCodeAt(found.length - 1);
        return code < 128 ? found : `\\u${code.toString(16).padStart(4, '0')}`;
      });
    }
  },
};

const page = (document, outDir) => {
  // Whoever builds may be running for development or tests: the page would be slow, and tell of this computer's folders.
  process.env.NODE_ENV = 'production';
  return build({
    configFile: false,
    logLevel: 'warn',
    root: 'src/renderer',
    base: './',
    plugins: [
      react(),
      tailwind(),
      cataloguePlugin(),
      documentStyles,
      inlineScripts,
      licencesPlugin,
      plainScripts,
    ],
    build: {
      outDir: resolve(outDir),
      emptyOutDir: false,
      target: 'chrome140',
      // Read from disk, not over a network: one piece is the fastest.
      chunkSizeWarningLimit: 4000,
      rolldownOptions: { input: `src/renderer/${document}`, checks: { pluginTimings: false } },
    },
  });
};

export const buildPage = (out = 'out') => page('index.html', `${out}/renderer`);

/** Every control on one page, for development and for the journeys; never part of a release. */
export const buildGallery = async (outDir = 'out/gallery') => {
  await page('gallery.html', outDir);
  cpSync('src/overlays/fonts', `${outDir}/overlays/fonts`, { recursive: true });
};
