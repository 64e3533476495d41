import { existsSync, mkdirSync, readdirSync, writeFileSync } from 'node:fs';
import { build } from 'vite';

/** Files that become programs of their own, besides `index.ts`. */
const ADDITIONAL_PROGRAMS = { desktop: ['run', 'electron', 'createAppExecutable'] };

const buildFolder = (folder, names) =>
  build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    ssr: { external: ['electron'] },
    build: {
      ssr: true,
      outDir: `out/local/${folder}`,
      // Keep the other files: running programs may still use them.
      emptyOutDir: false,
      target: 'node20',
      minify: false,
      rolldownOptions: {
        checks: { pluginTimings: false },
        input: Object.fromEntries(names.map((name) => [name, `local/${folder}/${name}.ts`])),
        output: { format: 'es', entryFileNames: '[name].js', chunkFileNames: 'shared/[name].js' },
      },
    },
  });

/** Builds the HTML pages in a folder's subfolder `page`. */
const buildPages = (folder) =>
  build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    root: `local/${folder}/page`,
    base: './',
    build: {
      outDir: `../../../out/local/${folder}/page`,
      emptyOutDir: true,
      target: 'chrome140',
      // Don't warn about large files: they are loaded from this computer's disk.
      chunkSizeWarningLimit: 2_000,
      rolldownOptions: {
        checks: { pluginTimings: false },
        input: readdirSync(`local/${folder}/page`)
          .filter((name) => name.endsWith('.html'))
          .map((name) => `local/${folder}/page/${name}`),
      },
    },
  });

/**
 * Creates a package `electron` beside the built app, which contains the replacement for Electron. So the app
 * finds it with `import 'electron'`.
 */
const createElectronReplacementPackage = () => {
  const folder = 'out/node_modules/electron';
  mkdirSync(folder, { recursive: true });
  writeFileSync(`${folder}/package.json`, '{ "type": "module", "exports": "./index.js" }\n');
  const target = '../../local/desktop/electron.js';
  writeFileSync(`${folder}/index.js`, `export * from '${target}';\nexport { default } from '${target}';\n`);
};

/**
 * Builds what replaces Electron, the games and the web services during development: `local/<folder>/index.ts`
 * becomes `out/local/<folder>/index.js`. Packages aren't bundled, because this code is never installed.
 */
export const buildElectronAndServiceReplacements = async () => {
  createElectronReplacementPackage();
  const jobs = [];
  for (const folder of readdirSync('local')) {
    const names = ['index', ...(ADDITIONAL_PROGRAMS[folder] ?? [])].filter((name) =>
      existsSync(`local/${folder}/${name}.ts`),
    );
    if (names.length > 0) jobs.push(buildFolder(folder, names));
    if (existsSync(`local/${folder}/page/index.html`)) jobs.push(buildPages(folder));
  }
  await Promise.all(jobs);
};
