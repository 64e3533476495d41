import { existsSync, mkdirSync, readdirSync, writeFileSync } from 'node:fs';
import { build } from 'vite';

/** The desktop host is started by names of its own. */
const ENTRIES = { desktop: ['run', 'electron', 'layout'] };

const folderBuild = (folder, names) =>
  build({
    configFile: false,
    publicDir: false,
    logLevel: 'warn',
    ssr: { external: ['electron'] },
    build: {
      ssr: true,
      outDir: `out/local/${folder}`,
      // Other programs may be running from this folder while it is built again.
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

/** A folder may have pages of its own, for a browser. */
const pageBuild = (folder) =>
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
      // They are read from this disk.
      chunkSizeWarningLimit: 2_000,
      rolldownOptions: {
        checks: { pluginTimings: false },
        input: readdirSync(`local/${folder}/page`)
          .filter((name) => name.endsWith('.html'))
          .map((name) => `local/${folder}/page/${name}`),
      },
    },
  });

/** The app that is built beside the desktop host finds it by name, as a package. */
const offerElectron = () => {
  const folder = 'out/node_modules/electron';
  mkdirSync(folder, { recursive: true });
  writeFileSync(`${folder}/package.json`, '{ "type": "module", "exports": "./index.js" }\n');
  const host = '../../local/desktop/electron.js';
  writeFileSync(`${folder}/index.js`, `export * from '${host}';\nexport { default } from '${host}';\n`);
};

/**
 * What stands in for the outside world while developing: `local/<folder>/index.ts` becomes
 * `out/local/<folder>/index.js`. Packages stay in node_modules, because none of this is ever installed.
 */
export const buildLocal = async () => {
  offerElectron();
  const jobs = [];
  for (const folder of readdirSync('local')) {
    const names = ['index', ...(ENTRIES[folder] ?? [])].filter((name) =>
      existsSync(`local/${folder}/${name}.ts`),
    );
    if (names.length > 0) jobs.push(folderBuild(folder, names));
    if (existsSync(`local/${folder}/page/index.html`)) jobs.push(pageBuild(folder));
  }
  await Promise.all(jobs);
};
