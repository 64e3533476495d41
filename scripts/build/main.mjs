import { build } from 'vite';

/** One file per entry, readable as written: error classes keep their names, which the launcher looks at. */
const node = (entry, outDir, format, extension) => ({
  configFile: false,
  publicDir: false,
  logLevel: 'warn',
  ssr: { noExternal: true, external: ['electron'] },
  build: {
    ssr: entry,
    outDir,
    emptyOutDir: false,
    target: 'node24',
    minify: false,
    rolldownOptions: {
      checks: { pluginTimings: false },
      output: { format, entryFileNames: `[name].${extension}`, codeSplitting: false },
    },
  },
});

/** `release` holds the addresses that an installed launcher falls back to; a development build has none. */
export const buildMain = (release = {}) =>
  build({
    ...node('src/main/index.ts', 'out/main', 'es', 'js'),
    define: { __RELEASE_SETTINGS__: JSON.stringify(release) },
  });

/** A sandboxed preload can only be a CommonJS file. */
export const buildBridge = () => build(node('src/bridge/bridge.ts', 'out/bridge', 'cjs', 'cjs'));
