import { cpSync, existsSync, mkdirSync, readFileSync, readdirSync, writeFileSync } from 'node:fs';
import { basename, dirname, join, relative, resolve } from 'node:path';
import { build } from 'vite';
import { licencesPlugin } from './licences.mjs';
import { OLDEST_CHROME, convertForOldestBrowser } from './oldestBrowser.mjs';

const SOURCE = resolve('src/overlays');
const WIDGETS = join(SOURCE, 'widgets');
const KIT = join(SOURCE, 'kit/kit.ts');

/**
 * Returns the folders that contain a widget page. The other folders contain code that several widgets share.
 */
export const listWidgetFolders = () =>
  readdirSync(WIDGETS).filter((name) => existsSync(join(WIDGETS, name, 'page.html')));

/** Whether a widget is part of a release. `_template` and `_kit` are only for developers of widgets. */
export const isReleasedWidget = (widgetKind) => !widgetKind.startsWith('_');

export const listWidgetKinds = () => listWidgetFolders().filter(isReleasedWidget);

/** Returns the kit's texts in all languages in a compact form, which `_i18n.script.ts` reads. */
const packTexts = () => {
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

/**
 * Bundles a file into one classic script, because pages that are opened from disk can't load modules. The kit
 * isn't included: each page loads it once, as the global `WKFX`.
 */
const bundleScript = async (input, { name, define } = {}) => {
  const [result] = [
    await build({
      configFile: false,
      publicDir: false,
      logLevel: 'warn',
      plugins: [licencesPlugin],
      define,
      build: {
        write: false,
        target: `chrome${OLDEST_CHROME}`,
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

const createInlineScript = (script) => `<script>\n${script.replaceAll('</script', '<\\/script')}\n</script>`;

const IMPORT = /^@import '(.+)';$/gm;

/**
 * Reads a stylesheet with everything that it imports. A single file is faster: each further one would delay
 * the widget's first frame.
 */
const readStyles = (path) => {
  const text = readFileSync(path, 'utf8');
  const imported = [...text.matchAll(IMPORT)].map(([, file]) => readStyles(join(dirname(path), file)));
  return [...imported, convertForOldestBrowser(text.replaceAll(IMPORT, ''), relative('.', path))]
    .join('\n')
    .trim();
};

/**
 * Creates the complete page of a widget. The widget's own files contain only its title, its elements, its
 * styles and its code.
 */
const createWidgetPage = ({ markup, styles, script }) => {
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
${createInlineScript(script)}
</body>
</html>
`;
};

const buildWidget = async (kind, output) => {
  const folder = join(WIDGETS, kind);
  writeFileSync(
    join(output, `${kind}.html`),
    createWidgetPage({
      markup: readFileSync(join(folder, 'page.html'), 'utf8'),
      styles: readStyles(join(folder, 'page.css')),
      script: await bundleScript(join(folder, 'page.ts')),
    }),
  );
};

/** Builds `x.script.ts` as `x.js`, which pages load by this name. */
const buildScript = async (path, output) => {
  const script = await bundleScript(path, { define: { PACKED_TEXTS: packTexts() } });
  writeFileSync(join(output, `${basename(path, '.script.ts')}.js`), script);
};

/** Builds `x.document.html`, a complete page. The code in `x.document.ts` is added at the end of its body. */
const buildDocument = async (path, output) => {
  const script = await bundleScript(path.replace(/html$/, 'ts'));
  const document = readFileSync(path, 'utf8')
    .replace(/(?<=<style>).*(?=<\/style>)/s, (css) => convertForOldestBrowser(css, relative('.', path)))
    .replace('</body>', () => `${createInlineScript(script)}\n</body>`);
  writeFileSync(join(output, `${basename(path, '.document.html')}.html`), document);
};

/**
 * Builds the widget pages into the launcher page's folder, because both use the same fonts and pictures. The
 * same pages are opened from disk, through the local link and on the web, so all their addresses are
 * relative. Tests build only the widgets that they open, into a folder of their own.
 */
export const buildOverlays = async (folder = 'out/renderer/overlays', isWantedWidget = (_kind) => true) => {
  const output = resolve(folder);
  mkdirSync(output, { recursive: true });
  const files = readdirSync(SOURCE, { recursive: true }).map((file) => join(SOURCE, file));
  await Promise.all([
    bundleScript(KIT, { name: 'WKFX' }).then((script) => writeFileSync(join(output, '_wkfx.js'), script)),
    ...files.filter((file) => file.endsWith('.script.ts')).map((file) => buildScript(file, output)),
    ...files.filter((file) => file.endsWith('.document.html')).map((file) => buildDocument(file, output)),
    ...listWidgetFolders()
      .filter(isWantedWidget)
      .map((kind) => buildWidget(kind, output)),
  ]);
  writeFileSync(join(output, '_widgetkit.css'), readStyles(join(SOURCE, 'kit/look/widgetkit.css')));
  // Copy pictures, fonts and sounds unchanged. They are in folders that contain no code, and in single mp3
  // files.
  for (const entry of readdirSync(SOURCE, { withFileTypes: true })) {
    const source = join(SOURCE, entry.name);
    const isAsset = entry.isDirectory()
      ? !readdirSync(source, { recursive: true }).some((file) => file.endsWith('.ts'))
      : entry.name.endsWith('.mp3');
    if (!isAsset) continue;
    cpSync(source, join(output, entry.name), { recursive: true });
  }
};
