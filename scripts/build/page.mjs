import { createHash } from 'node:crypto';
import { cpSync, readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import react from '@vitejs/plugin-react';
import tailwind from '@tailwindcss/vite';
import { build } from 'vite';
import { translationsPlugin } from './translationsPlugin.mjs';
import { licencesPlugin } from './licences.mjs';

/**
 * Adds the stylesheet after Vite has processed the page. Otherwise Vite would try to bundle the fonts in it.
 */
const documentStyles = {
  name: 'document-styles',
  transformIndexHtml: {
    order: 'post',
    handler: () => [
      { tag: 'style', injectTo: 'head', children: readFileSync('src/renderer/document.css', 'utf8') },
    ],
  },
};

/**
 * The page's Content-Security-Policy only allows scripts from files. This adds the hashes of the scripts
 * inside the page.
 */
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
 * Writes special characters such as "…" as "\u2026". If a script contains a single one, the browser stores
 * the whole script with two bytes for each character, and reads it more slowly. Scripts with many of them,
 * such as Russian texts, stay as they are.
 */
const asciiScripts = {
  name: 'plain-scripts',
  enforce: 'post',
  generateBundle(_options, files) {
    for (const file of Object.values(files)) {
      if (file.type !== 'chunk') continue;
      const specialCount = file.code.match(/[\u0080-\uffff]/g)?.length ?? 0;
      if (specialCount > file.code.length / 50) continue;
      file.code = file.code.replace(/\\?[\u0080-\uffff]|\\[^]/g, (text) => {
        const code = text.charCodeAt(text.length - 1);
        return code < 128 ? text : `\\u${code.toString(16).padStart(4, '0')}`;
      });
    }
  },
};

const buildDocument = (document, outDir) => {
  // The process that builds may run in development mode. React would then be slow, and the page would contain
  // paths of this computer.
  process.env.NODE_ENV = 'production';
  return build({
    configFile: false,
    logLevel: 'warn',
    root: 'src/renderer',
    base: './',
    plugins: [
      react(),
      tailwind(),
      translationsPlugin(),
      documentStyles,
      inlineScripts,
      licencesPlugin,
      asciiScripts,
    ],
    build: {
      outDir: resolve(outDir),
      emptyOutDir: false,
      target: 'chrome140',
      // Don't warn about large files: one file is the fastest, because it is loaded from disk.
      chunkSizeWarningLimit: 4000,
      rolldownOptions: { input: `src/renderer/${document}`, checks: { pluginTimings: false } },
    },
  });
};

export const buildPage = (out = 'out') => buildDocument('index.html', `${out}/renderer`);

/**
 * Builds a page that shows all controls, for development and for the journeys. It is never part of a release.
 */
export const buildGallery = async (outDir = 'out/gallery') => {
  await buildDocument('gallery.html', outDir);
  cpSync('src/overlays/fonts', `${outDir}/overlays/fonts`, { recursive: true });
};
