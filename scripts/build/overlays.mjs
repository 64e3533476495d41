import { cpSync, existsSync, mkdirSync, readFileSync, readdirSync, writeFileSync } from 'node:fs';
import { basename, dirname, join, relative, resolve } from 'node:path';
import { build } from 'vite';
import { licencesPlugin } from './licences.mjs';
import { OLDEST, forOldestBrowser } from './oldestBrowser.mjs';

const SOURCE = resolve('src/overlays');
const WIDGETS = join(SOURCE, 'widgets');
const KIT = join(SOURCE, 'kit/kit.ts');

/** Every folder that holds a page. One without is there for its neighbours. */
export const pageFolders = () =>
  readdirSync(WIDGETS).filter((name) => existsSync(join(WIDGETS, name, 'page.html')));

/** What streamers get; `_template` and `_kit` are for those who make widgets. */
export const isShipped = (kind) => !kind.startsWith('_');

export const widgetKinds = () => pageFolders().filter(isShipped);

/** See `_i18n.script.ts`, which unpacks them. */
const packedTexts = () => {
  const folder = join(SOURCE, 'kit/texts');
  const files = readdirSync(folder).filter((file) => file.endsWith('.json'));
  const languages = files.map((file) => [
    basename(file, '.json'),
    JSON.parse(readFileSync(join(folder, file), 'utf8')),
  ]);
  const keys = [...new Set(languages.flatMap(([, texts]) => Object.keys(texts)))];
  return JSON.stringify({
    keys: keys.join('\n'),
    languages: Object.fromEntries(
      languages.map(([code, texts]) => [code, keys.map((key) => texts[key] ?? '').join('\n')]),
    ),
  });
};

/** One classic script, because pages opened from disk can't load modules. The kit stays outside, as `WKFX`. */
const bundle = async (input, { name, define } = {}) => {
  const [result] = [
    await build({
      configFile: false,
      publicDir: false,
      logLevel: 'warn',
      plugins: [licencesPlugin],
      define,
      build: {
        write: false,
        target: `chrome${OLDEST}`,
        modulePreload: false,
        rolldownOptions: {
          checks: { pluginTimings: false },
          input,
          preserveEntrySignatures: 'exports-only',
          external: (id) => input !== KIT && id.endsWith('/kit/kit.ts'),
          output: { format: 'iife', name, globals: () => 'WKFX' },
        },
      },
    }),
  ].flat();
  return result.output[0].code.trim();
};

const inline = (script) => `<script>\n${script.replaceAll('</script', '<\\/script')}\n</script>`;

const IMPORT = /^@import '(.+)';$/gm;

/** One text with all that it imports, because each further file would delay the first picture of every widget. */
const stylesOf = (path) => {
  const text = readFileSync(path, 'utf8');
  const imported = [...text.matchAll(IMPORT)].map(([, file]) => stylesOf(join(dirname(path), file)));
  return [...imported, forOldestBrowser(text.replaceAll(IMPORT, ''), relative('.', path))].join('\n').trim();
};

/** What every widget page shares. A widget writes its title, its markup, its look and its script. */
const widgetPage = ({ markup, styles, script }) => {
  const [title, ...body] = markup.trim().split('\n');
  return `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
${title}
<script src="_bridge.js"></script>
<link rel="stylesheet" href="_widgetkit.css">
<style>
${styles}
</style>
</head>
<body>
${body.join('\n')}
<script src="_i18n.js"></script>
<script src="_wkfx.js"></script>
${inline(script)}
</body>
</html>
`;
};

const buildWidget = async (kind, output) => {
  const folder = join(WIDGETS, kind);
  writeFileSync(
    join(output, `${kind}.html`),
    widgetPage({
      markup: readFileSync(join(folder, 'page.html'), 'utf8'),
      styles: stylesOf(join(folder, 'page.css')),
      script: await bundle(join(folder, 'page.ts')),
    }),
  );
};

/** `x.script.ts` becomes the script `x.js` that pages load by name. */
const buildScript = async (path, output) => {
  const script = await bundle(path, { define: { PACKED_TEXTS: packedTexts() } });
  writeFileSync(join(output, `${basename(path, '.script.ts')}.js`), script);
};

/** `x.document.html` is a whole page of its own; `x.document.ts` beside it runs at the end of its body. */
const buildDocument = async (path, output) => {
  const script = await bundle(path.replace(/html$/, 'ts'));
  const document = readFileSync(path, 'utf8')
    .replace(/(?<=<style>).*(?=<\/style>)/s, (css) => forOldestBrowser(css, relative('.', path)))
    .replace('</body>', () => `${inline(script)}\n</body>`);
  writeFileSync(join(output, `${basename(path, '.document.html')}.html`), document);
};

/**
 * The widget pages lie inside the launcher page's folder, so that both find the same fonts and pictures. The same
 * files run from disk, under the link server and on a web host: every address in them is relative to the page.
 * Tests build only the widgets that they open, into a folder of their own.
 */
export const buildOverlays = async (folder = 'out/renderer/overlays', isWanted = (_kind) => true) => {
  const output = resolve(folder);
  mkdirSync(output, { recursive: true });
  const files = readdirSync(SOURCE, { recursive: true }).map((file) => join(SOURCE, file));
  await Promise.all([
    bundle(KIT, { name: 'WKFX' }).then((script) => writeFileSync(join(output, '_wkfx.js'), script)),
    ...files.filter((file) => file.endsWith('.script.ts')).map((file) => buildScript(file, output)),
    ...files.filter((file) => file.endsWith('.document.html')).map((file) => buildDocument(file, output)),
    ...pageFolders()
      .filter(isWanted)
      .map((kind) => buildWidget(kind, output)),
  ]);
  writeFileSync(join(output, '_widgetkit.css'), stylesOf(join(SOURCE, 'kit/look/widgetkit.css')));
  // Pictures, faces and sounds are copied as they stand: the folders without code, and clips beside the pages.
  for (const entry of readdirSync(SOURCE, { withFileTypes: true })) {
    const from = join(SOURCE, entry.name);
    const isAsset = entry.isDirectory()
      ? !readdirSync(from, { recursive: true }).some((file) => file.endsWith('.ts'))
      : entry.name.endsWith('.mp3');
    if (!isAsset) continue;
    cpSync(from, join(output, entry.name), { recursive: true });
  }
};
