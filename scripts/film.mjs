import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { runnerImport } from 'vite';
import { ensureBrowser } from './browser.mjs';
import { listWidgetFolders, listWidgetKinds } from './build/overlays.mjs';
import { readCommandLine } from './readCommandLine.mjs';
import { ensureBuild } from './ensureBuild.mjs';
import { loadWidgetScreenshotSettings } from './widgetPictures.mjs';

const USAGE = `npm run film                                  photographs every widget while viewers like, follow and send gifts
npm run film -- gift_alert lang=de skin=gold  photographs one widget with these settings

The pictures are saved in .cache/film/.`;

const { positionals } = readCommandLine(USAGE);
const query = Object.fromEntries(
  new URLSearchParams(positionals.filter((word) => word.includes('=')).join('&')),
);
const requestedKinds = positionals.filter((word) => !word.includes('='));
const kinds = requestedKinds.length > 0 ? requestedKinds : listWidgetKinds();
const unknownKinds = requestedKinds.filter((kind) => !listWidgetFolders().includes(kind));
if (unknownKinds.length > 0) {
  console.error(
    `There is no widget called ${unknownKinds.join(' or ')}. Widgets: ${listWidgetFolders().join(', ')}.`,
  );
  process.exit(2);
}
ensureBrowser({ display: false });
ensureBuild(['overlays']);

const importModule = async (file) =>
  (await runnerImport(file, { configFile: false, logLevel: 'error' })).module;
const [{ openWidgetBrowser }, { saveContactSheet }, { takeWidgetScreenshots }] = await Promise.all(
  ['openWidgetBrowser', 'takeScreenshots', 'takeWidgetScreenshots'].map((name) =>
    importModule(`./tests/overlays/${name}.ts`),
  ),
);

const folder = '.cache/film';
mkdirSync(folder, { recursive: true });
const widgetBrowser = await openWidgetBrowser(...kinds);
try {
  for (const kind of kinds) {
    const file = join(folder, `${kind}.png`);
    const rows = await takeWidgetScreenshots(
      widgetBrowser,
      kind,
      query,
      (await loadWidgetScreenshotSettings(kind)).situations,
    );
    await saveContactSheet((await widgetBrowser.open(kind, { needsPictureAndSound: true })).page, rows, file);
    console.log(file);
  }
} finally {
  await widgetBrowser.close();
}
// `close` keeps the browser open for further use, and an open browser keeps this process running. So end the
// process.
process.exit();
