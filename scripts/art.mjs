import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { getPriority, setPriority } from 'node:os';
import { basename, dirname, extname, join, relative, resolve } from 'node:path';
import { chromium } from 'playwright-core';
import { build } from 'vite';
import { updateBackdrops } from './backdrops.mjs';
import { ensureBrowser } from './browser.mjs';
import { readCommandLine } from './readCommandLine.mjs';
import { createTrailers } from './createTrailers.mjs';
import { saveReadmeScreenshot } from './readmeScreenshot.mjs';
import { saveFurnishedRoomThumbnails, ROOM_THUMBNAILS } from './roomThumbnails.mjs';
import {
  COHOST_PORTRAITS,
  saveCohostPortraits,
  saveWidgetThumbnails,
  WIDGET_THUMBNAILS,
} from './widgetPictures.mjs';

const USAGE = `npm run art                        draws the pictures in art/ that have changed
npm run art -- covers/pony-derby   draws only these: a group, one game in a group, or one picture
npm run art -- pony-derby          draws the stickers, covers and screenshots of this game

The options are described in art/README.md.`;

const root = resolve(import.meta.dirname, '..');
const { values: options, positionals } = readCommandLine(USAGE, {
  draft: { type: 'boolean', default: false },
  contact: { type: 'boolean', default: false },
  force: { type: 'boolean', default: false },
  accept: { type: 'boolean', default: false },
  width: { type: 'string', default: '240' },
  ground: { type: 'string', default: '#17171c' },
  jobs: { type: 'string', default: '2' },
  blind: { type: 'boolean', default: false },
  turns: { type: 'string' },
  every: { type: 'string', default: '1' },
  out: { type: 'string', default: '.cache/art' },
});
const browserPath = ensureBrowser({ display: false });
// Use the lowest priority unless the command was started with `nice`. Drawing takes long, and the computer is
// used for other work meanwhile.
const priority = getPriority() || 19;
setPriority(priority);
setInterval(lowerPriority, 1000).unref();

/** The groups that contain a game's pictures. Trailers are missing, because drawing one takes an hour. */
const GAME_GROUPS = ['stickers', 'covers', 'shots'];
/** The groups whose pictures contain stickers. They are drawn last, when the stickers are finished. */
const GROUPS_WITH_STICKERS = ['shots', 'trailers'];

/** Some pictures aren't drawn but are screenshots of the app. */
const SCREENSHOT_TASKS = [
  [WIDGET_THUMBNAILS, saveWidgetThumbnails],
  [ROOM_THUMBNAILS, saveFurnishedRoomThumbnails],
  [COHOST_PORTRAITS, saveCohostPortraits],
  [['poster'], saveReadmeScreenshot],
];
for (const [names, saveScreenshots] of SCREENSHOT_TASKS) {
  const requestedNames = names.filter((name) => positionals.includes(name));
  if (requestedNames.length > 0) await saveScreenshots(requestedNames);
}
const screenshotNames = SCREENSHOT_TASKS.flatMap(([names]) => names);
const pictureNames = positionals
  .filter((name) => !screenshotNames.includes(name))
  .flatMap((name) =>
    existsSync(join(root, `art/games/sheets/${name}.ts`))
      ? GAME_GROUPS.map((group) => `${group}/${name}`)
      : name,
  );
if (positionals.length > 0 && pictureNames.length === 0) process.exit();

const groupFiles = findGroups(join(root, 'art'));
const requestedGroups = [...new Set(pictureNames.map((name) => name.split('/')[0]))];
if (options.accept && pictureNames.length === 0) fail('With --accept, name the pictures to accept');
for (const group of requestedGroups) {
  if (!groupFiles.has(group))
    fail(
      `There is no group called ${group}, and no game with the fact sheet art/games/sheets/${group}.ts. Groups: ${[...groupFiles.keys()].toSorted().join(', ')}`,
    );
}
const chosenFiles = new Map(
  [...groupFiles].filter(([group]) => requestedGroups.length === 0 || requestedGroups.includes(group)),
);
const drawingCode = await bundleDrawingCode(chosenFiles);
const browsers = [];
const results = [];
try {
  const firstPage = await openDrawingPage();
  const allPictures = await firstPage.evaluate(() => globalThis.studio.list());
  const chosenPictures = allPictures
    .filter(
      ({ id, file }) =>
        // Sketches are drawn only if their names are given.
        (pictureNames.length === 0 && !isSketch(file)) ||
        pictureNames.some((name) => id === name || id.startsWith(`${name}/`)),
    )
    .filter((_, i) => i % Number(options.every) === 0);
  if (chosenPictures.length === 0) {
    const otherIds = allPictures.map(({ id }) => id).join(', ');
    fail(`No picture is called ${pictureNames.join(' or ')}${otherIds && `. Pictures: ${otherIds}`}`);
  }
  console.log(`Checking ${formatCount(chosenPictures.length)} …`);
  const extraPages = Math.min(Number(options.jobs), chosenPictures.length) - 1;
  const pages = [firstPage, ...Array.from({ length: extraPages }, openDrawingPage)];
  const hasStickers = ({ id }) => GROUPS_WITH_STICKERS.includes(id.split('/')[0]);
  for (const queue of [
    chosenPictures.filter((picture) => !hasStickers(picture)),
    chosenPictures.filter(hasStickers),
  ]) {
    const drawFromQueue = async (page) => {
      for (let picture = queue.shift(); picture; picture = queue.shift())
        results.push(await drawPicture(await page, picture));
    };
    await Promise.all(pages.map(drawFromQueue));
  }
  const idOrder = chosenPictures.map(({ id }) => id);
  results.sort((a, b) => idOrder.indexOf(a.id) - idOrder.indexOf(b.id));
  const drawnCount = results.filter((result) => result.drawn).length;
  const failedCount = results.filter((result) => result.failed).length;
  const unchangedCount = results.length - drawnCount - failedCount;
  console.log(
    `${formatCount(drawnCount)} drawn, ${unchangedCount} unchanged${failedCount ? `, ${failedCount} failed: see above` : ''}`,
  );
  if (options.contact) await createContactSheet(firstPage, results);
  if (!options.draft) await updateBackdrops(() => firstPage);
  const filmedGames = results
    .filter(({ id }) => id.startsWith('trailers/'))
    .map(({ id }) => id.split('/')[1]);
  if (!options.draft && options.every === '1' && !results.some((result) => result.failed))
    await createTrailers([...new Set(filmedGames)]);
} finally {
  await Promise.all(browsers.map((browser) => browser.close()));
}
if (results.some((result) => result.failed)) process.exitCode = 1;

/**
 * Gives all processes that this command has started the same low priority as the command itself. This is
 * repeated every second, because Chromium raises the priority of its graphics process.
 */
function lowerPriority() {
  if (process.platform !== 'linux') return;
  const processIds = new Set([process.pid]);
  // Go through the processes by id: a child usually has a higher id than its parent, so `processIds` already
  // contains the parent. When the system has used up all ids, it starts again with low ones. A child with a
  // lower id than its parent is missed here, and keeps the priority with which it was started.
  const allIds = readdirSync('/proc').map(Number).filter(Boolean);
  for (const pid of allIds.toSorted((a, b) => a - b)) {
    try {
      const [, parentId] = /^PPid:\s+(\d+)/m.exec(readFileSync(`/proc/${pid}/status`, 'utf8')) ?? [];
      if (!processIds.has(Number(parentId))) continue;
      processIds.add(pid);
      for (const thread of readdirSync(`/proc/${pid}/task`)) setPriority(Number(thread), priority);
    } catch {
      // The process has ended.
    }
  }
}

function findGroups(folder) {
  const groups = new Map();
  for (const name of readdirSync(folder, { recursive: true })) {
    if (!name.endsWith('.pictures.ts')) continue;
    const group = basename(name, '.pictures.ts');
    const otherFile = groups.get(group);
    if (otherFile)
      fail(
        `Two groups are called ${group}. Rename one of them. The first one is ${relative(root, otherFile)}`,
      );
    groups.set(group, join(folder, name));
  }
  return groups;
}

/**
 * Builds the code that draws, with the requested groups and games only. So an unfinished picture elsewhere
 * can't break it.
 */
async function bundleDrawingCode(chosen) {
  const entry = 'virtual:studio';
  const emptyModule = '\0nothing';
  const games = join(root, 'art/games');
  const names = [...chosen.keys()];
  const code = [
    `import { startPictureRenderer } from ${JSON.stringify(join(root, 'art/studio/page.ts'))};`,
    ...[...chosen.values()].map((file, i) => `import { pictures as g${i} } from ${JSON.stringify(file)};`),
    `globalThis.studio = startPictureRenderer({ ${names.map((name, i) => `${JSON.stringify(name)}: g${i}`).join(', ')} });`,
  ].join('\n');
  const result = await build({
    configFile: false,
    root,
    logLevel: 'error',
    publicDir: false,
    plugins: [
      {
        name: 'studio',
        // Run before Vite's own plugins: they would resolve the files first.
        enforce: 'pre',
        resolveId: (id, importer = '') => {
          if (id === entry) return `\0${entry}`;
          const [, game] = dirname(importer) === games ? (/^\.\/\w+\/([\w-]+)\.ts$/.exec(id) ?? []) : [];
          return game && !isRequested(`${basename(importer, '.pictures.ts')}/${game}`)
            ? emptyModule
            : undefined;
        },
        load: (id) => (id === `\0${entry}` ? code : id === emptyModule ? 'export {}' : undefined),
      },
    ],
    build: { write: false, minify: false, rolldownOptions: { input: entry, output: { format: 'iife' } } },
    // The message contains the file and the line.
  }).catch((error) => fail(error.message));
  return [result].flat()[0].output[0].code;
}

function isRequested(game) {
  return (
    pictureNames.length === 0 ||
    pictureNames.some((name) => `${game}/`.startsWith(`${name}/`) || name.startsWith(`${game}/`))
  );
}

async function openDrawingPage() {
  const browser = await chromium.launch({
    executablePath: browserPath,
    args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'],
  });
  browsers.push(browser);
  const page = await browser.newPage();
  await page.exposeFunction('readFile', (file) => {
    if (!existsSync(join(root, file))) throw new Error(`${file} is missing. Draw it first, without --draft`);
    return readFileSync(join(root, file), 'base64');
  });
  await page.addScriptTag({ content: drawingCode });
  return page;
}

/**
 * Returns the file that stores a picture's fingerprint. Each game has a file of its own, so that two people
 * can draw different games without conflicts.
 */
function locateFingerprint(id, file) {
  const [name, ...folders] = id.split('/').toReversed();
  const folder = isSketch(file) ? '.cache/art/prints' : 'art/prints';
  return { fingerprintsFile: join(root, folder, `${folders.toReversed().join('/')}.json`), name };
}

async function drawPicture(page, { id, file }) {
  const { fingerprintsFile, name } = locateFingerprint(id, file);
  // `page.html#name` means the image with the id `name` in that page.
  const [target, imageId] = file.split('#');
  const savedPath = join(root, target);
  const savedFingerprint =
    options.draft || options.force || !existsSync(savedPath) ? '' : readFingerprints(fingerprintsFile)[name];
  try {
    const turns = options.turns ?? (options.draft ? 8 : undefined);
    // For a draft on a contact sheet, draw only as many pixels as the sheet shows.
    const maxPixels = Math.max(...parseWidths().map(([width, height = 0]) => Math.max(width, height * 2)));
    const request = {
      id,
      turns: turns && Number(turns),
      known: savedFingerprint,
      accept: options.accept,
      ...(options.draft && options.contact && { widest: maxPixels }),
    };
    const { print, bytes, photo, seconds } = await page.evaluate(
      (request) => globalThis.studio.render(request),
      request,
    );
    if (photo) return saveModel({ id, savedPath, bytes, photo, seconds });
    if (options.accept && existsSync(savedPath)) saveFingerprint(fingerprintsFile, name, print);
    if (!bytes) return { id, path: imageId || !existsSync(savedPath) ? undefined : savedPath };
    const data = Buffer.from(bytes, 'base64');
    const extension = imageId ? '.webp' : extname(target);
    const path = options.draft ? resolve(root, options.out, id + extension) : savedPath;
    mkdirSync(dirname(path), { recursive: true });
    if (imageId && !options.draft) embedInPage(path, imageId, bytes);
    else writeFileSync(path, data);
    if (!options.draft) saveFingerprint(fingerprintsFile, name, print);
    console.log(
      `${id}  ${seconds.toFixed(1)} s  ${Math.round(data.length / 1024)} KB  ${relative(root, path)}`,
    );
    return { id, path: imageId && !options.draft ? undefined : path, drawn: true };
  } catch (error) {
    // Leave out the lines of the stack that aren't in this project.
    console.error(`${id}  ${error.message.replaceAll(/\n +at .*(?:node_modules|node:).*/g, '')}`);
    return { id, failed: true };
  }
}

/**
 * Saves a 3D model if it has changed. Unlike pictures, models need no fingerprint: they are created so
 * quickly that the new file can always be compared with the saved one. The contact sheet shows a picture of
 * the model.
 */
function saveModel({ id, savedPath, bytes, photo, seconds }) {
  const data = Buffer.from(bytes, 'base64');
  const path = options.draft ? resolve(root, options.out, `${id}.glb`) : savedPath;
  const photoPath = resolve(root, options.out, `${id}.png`);
  const isNew = !existsSync(path) || !readFileSync(path).equals(data);
  for (const file of [path, photoPath]) mkdirSync(dirname(file), { recursive: true });
  writeFileSync(photoPath, Buffer.from(photo, 'base64'));
  if (!isNew) return { id, path: photoPath };
  writeFileSync(path, data);
  console.log(
    `${id}  ${seconds.toFixed(1)} s  ${Math.round(data.length / 1024)} KB  ${relative(root, path)}`,
  );
  return { id, path: photoPath, drawn: true };
}

/** Sketches help only the person who draws the pictures. They are saved in `.cache` and never committed. */
function isSketch(file) {
  return file.startsWith('.cache/');
}

function readFingerprints(fingerprintsFile) {
  return existsSync(fingerprintsFile) ? JSON.parse(readFileSync(fingerprintsFile, 'utf8')) : {};
}

function saveFingerprint(fingerprintsFile, name, print) {
  mkdirSync(dirname(fingerprintsFile), { recursive: true });
  const entries = Object.entries({ ...readFingerprints(fingerprintsFile), [name]: print }).toSorted(
    ([a], [b]) => (a < b ? -1 : 1),
  );
  writeFileSync(fingerprintsFile, `${JSON.stringify(Object.fromEntries(entries), null, 2)}\n`);
}

/**
 * Writes the picture into a page, as the source of the image with this id. So the page needs no second file.
 */
function embedInPage(path, id, bytes) {
  const text = readFileSync(path, 'utf8');
  const imageSource = new RegExp(`(id="${id}"[^>]*? src=")[^"]*`, 's');
  if (!imageSource.test(text)) throw new Error(`${path} has no picture called ${id}`);
  writeFileSync(path, text.replace(imageSource, `$1data:image/webp;base64,${bytes}`));
}

/**
 * Parses the option `--width`. Example: `480,160x213` shows each picture at a width of 480 pixels, and
 * cropped to 160 × 213 pixels.
 */
function parseWidths() {
  return options.width.split(',').map((size) => size.split('x').map(Number));
}

/** Saves an image that shows all pictures of this run side by side, in each size of `--width`. */
async function createContactSheet(page, results) {
  const widths = parseWidths();
  const cells = results
    .filter((result) => result.path)
    .map(({ id, path }) => {
      const kind = path.slice(path.lastIndexOf('.') + 1);
      const source = `data:image/${kind};base64,${readFileSync(path).toString('base64')}`;
      const pictures = widths.map(([width, height]) => {
        const crop = height ? `;height:${height}px;object-fit:cover` : '';
        return `<img src="${source}" style="width:${width}px${crop}">`;
      });
      const title = options.blind ? '' : id.slice(id.indexOf('/') + 1);
      return `<figure>${pictures.join('')}<figcaption>${title}</figcaption></figure>`;
    });
  const cellWidth = widths.reduce((sum, [width]) => sum + width + 4, -4);
  const columns = Math.max(1, Math.min(cells.length, Math.floor(1500 / (cellWidth + 12))));
  await page.setViewportSize({ width: columns * (cellWidth + 12) + 12, height: 40 });
  await page.setContent(`<style>
    body { margin: 6px; background: ${options.ground}; color: #99a; font: 11px sans-serif; display: grid;
      grid-template-columns: repeat(${columns}, ${cellWidth}px); gap: 12px; align-items: end }
    figure { margin: 0; display: flex; flex-wrap: wrap; gap: 4px; align-items: end }
    img { display: block; aspect-ratio: auto; max-height: ${Math.max(...widths.flat()) * 2}px; object-fit: contain }
    figcaption { width: 100%; height: 14px; overflow: hidden }
  </style>${cells.join('')}`);
  const path = resolve(root, options.out, 'contact.png');
  mkdirSync(dirname(path), { recursive: true });
  await page.screenshot({ path, fullPage: true });
  console.log(`contact sheet  ${relative(root, path)}`);
}

function formatCount(pictures) {
  return pictures === 1 ? '1 picture' : `${pictures} pictures`;
}

function fail(message) {
  console.error(message);
  process.exit(1);
}
