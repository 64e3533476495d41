import { build } from 'vite';
import { licencesPlugin } from './licences.mjs';

/** Readable as written: error classes keep their names, which the launcher looks at. */
const node = (entry, outDir, output) => ({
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

/** `release` holds the addresses that an installed launcher keeps to; any other build has none. */
export const buildMain = (out = 'out', release = {}) =>
  build({
    // The TikTok client is a file of its own, which only a launcher that connects has to read.
    ...node('src/main/index.ts', `${out}/main`, {
      format: 'es',
      entryFileNames: '[name].js',
      chunkFileNames: '[name].js',
    }),
    define: { __RELEASE_SERVICES__: JSON.stringify(release) },
  });

/** A sandboxed preload can only be a CommonJS file. */
export const buildBridge = (out = 'out') =>
  build(
    node('src/bridge/bridge.ts', `${out}/bridge`, {
      format: 'cjs',
      entryFileNames: '[name].cjs',
      codeSplitting: false,
    }),
  );
