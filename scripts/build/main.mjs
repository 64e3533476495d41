import { build } from 'vite';
import { licencesPlugin } from './licences.mjs';

/**
 * The settings for code that runs in Node. The code isn't minified: that would rename error classes, and the
 * launcher compares their names.
 */
const createNodeBuild = (entry, outDir, output) => ({
  configFile: false,
  publicDir: false,
  logLevel: 'warn',
  plugins: [licencesPlugin],
  ssr: { noExternal: true, external: ['electron'] },
  build: {
    ssr: entry,
    outDir,
    emptyOutDir: false,
    target: 'node24',
    minify: false,
    rolldownOptions: {
      checks: { pluginTimings: false },
      output,
    },
  },
});

/**
 * Builds the main process. `releaseServices` contains the addresses of the services for an installed
 * launcher. For all other builds it is empty.
 */
export const buildMain = (out = 'out', releaseServices = {}) =>
  build({
    // The launcher imports the TikTok client only when it connects to a stream. So `chunkFileNames` gives the
    // client a file of its own.
    ...createNodeBuild('src/main/index.ts', `${out}/main`, {
      format: 'es',
      entryFileNames: '[name].js',
      chunkFileNames: '[name].js',
    }),
    define: { __RELEASE_SERVICES__: JSON.stringify(releaseServices) },
  });

/** Builds the preload script. It must be a single CommonJS file, because it runs in Electron's sandbox. */
export const buildPreloadScript = (out = 'out') =>
  build(
    createNodeBuild('src/bridge/bridge.ts', `${out}/bridge`, {
      format: 'cjs',
      entryFileNames: '[name].cjs',
      codeSplitting: false,
    }),
  );
