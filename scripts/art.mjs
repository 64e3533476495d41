import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { getPriority, setPriority } from 'node:os';
import { basename, dirname, extname, join, relative, resolve } from 'node:path';
import { chromium } from 'playwright-core';
import { build } from 'vite';
import { makeBackdrops } from './backdrops.mjs';
import { ensureBrowser } from './browser.mjs';
import { readCommandLine } from './commandLine.mjs';
import { cutTrailers } from './trailers.mjs';
import { photographPoster } from './posterPhoto.mjs';
import { photographRooms, ROOM_PHOTOS } from './roomPhotos.mjs';
import { HOST_PHOTOS, photographHosts, photographWidgets, WIDGET_PHOTOS } from './widgetPhotos.mjs';

const USAGE = `npm run art                        draws the pictures of art/ that have changed
npm run art -- covers/pony-derby   only these: a group, a game's part of one, or a picture

art/README.md lists the options.`;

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
// The machine is shared: pictures wait for people and tests, unless `nice` has chosen already.
const priority = getPriority() || 19;
setPriority(priority);
setInterval(stepBack, 1000).unref();

/** What isn't drawn here: photos of the pages that show it. */
const PHOTOS = [
  [WIDGET_PHOTOS, photographWidgets],
  [ROOM_PHOTOS, photographRooms],
  [HOST_PHOTOS, photographHosts],
  [['poster'], photographPoster],
];
for (const [names, photograph] of PHOTOS) {
  const asked = names.filter((name) => positionals.includes(name));
  if (asked.length > 0) await photograph(asked);
}
const photos = PHOTOS.flatMap(([names]) => names);
const wanted = positionals.filter((name) => !photos.includes(name));
if (positionals.length > 0 && wanted.length === 0) process.exit();

const files = groupsIn(join(root, 'art'));
const groups = [...new Set(wanted.map((name) => name.split('/')[0]))];
if (options.accept && wanted.length === 0) fail('Name the pictures that --accept is meant for');
for (const group of groups) {
  if (!files.has(group)) fail(`No group ${group}. There are: ${[...files.keys()].toSorted().join(', ')}`);
}
const chosen = new Map([...files].filter(([group]) => groups.length === 0 || groups.includes(group)));
const bundle = await bundleStudio(chosen);
const browsers = [];
const results = [];
try {
  const first = await openStudio();
  const all = await first.evaluate(() => globalThis.studio.list());
  const chosenPictures = all
    .filter(
      ({ id, file }) =>
        // Sketches are made only when they are asked for.
        (wanted.length === 0 && !isSketch(file)) ||
        wanted.some((name) => id === name || id.startsWith(`${name}/`)),
    )
    .filter((_, i) => i % Number(options.every) === 0);
  if (chosenPictures.length === 0) {
    const others = all.map(({ id }) => id).join(', ');
    fail(`No picture is called ${wanted.join(' or ')}${others && `. There are: ${others}`}`);
  }
  console.log(`${countOf(chosenPictures.length)} to look through`);
  const queue = [...chosenPictures];
  const work = async (page) => {
    for (let next = queue.shift(); next; next = queue.shift()) results.push(await render(page, next));
  };
  const more = Math.min(Number(options.jobs), chosenPictures.length) - 1;
  await Promise.all([work(first), ...Array.from({ length: more }, async () => work(await openStudio()))]);
  const order = chosenPictures.map(({ id }) => id);
  results.sort((a, b) => order.indexOf(a.id) - order.indexOf(b.id));
  const drawn = results.filter((result) => result.drawn).length;
  console.log(`${countOf(drawn)} drawn, ${chosenPictures.length - drawn} left as they were`);
  if (options.contact) await contactSheet(first, results);
  if (!options.draft) await makeBackdrops(() => first);
  const filmed = results.filter(({ id }) => id.startsWith('trailers/')).map(({ id }) => id.split('/')[1]);
  if (!options.draft && options.every === '1' && !results.some((result) => result.failed))
    await cutTrailers([...new Set(filmed)]);
} finally {
  await Promise.all(browsers.map((browser) => browser.close()));
}
if (results.some((result) => result.failed)) process.exitCode = 1;

/** Chromium lifts its graphics process above everybody's work: it is sent back with all its threads. */
function stepBack() {
  if (process.platform !== 'linux') return;
  const family = new Set([process.pid]);
  // A child has a higher number than its parent, but for the rare turn of the numbers, which the next second mends.
  const running = readdirSync('/proc').map(Number).filter(Boolean);
  for (const pid of running.toSorted((a, b) => a - b)) {
    try {
      const [, parent] = /^PPid:\s+(\d+)/m.exec(readFileSync(`/proc/${pid}/status`, 'utf8')) ?? [];
      if (!family.has(Number(parent))) continue;
      family.add(pid);
      for (const thread of readdirSync(`/proc/${pid}/task`)) setPriority(Number(thread), priority);
    } catch {
      // It ended meanwhile.
    }
  }
}

function groupsIn(folder) {
  const groups = new Map();
  for (const name of readdirSync(folder, { recursive: true })) {
    if (!name.endsWith('.pictures.ts')) continue;
    const group = basename(name, '.pictures.ts');
    const other = groups.get(group);
    if (other) fail(`Two groups are called ${group}, the other in ${relative(root, other)}: rename one`);
    groups.set(group, join(folder, name));
  }
  return groups;
}

/** Only what is asked for is read, groups and single games alike: an unfinished one elsewhere stops nobody. */
async function bundleStudio(chosen) {
  const entry = 'virtual:studio';
  const nothing = '\0nothing';
  const games = join(root, 'art/games');
  const names = [...chosen.keys()];
  const code = [
    `import { openStudio } from ${JSON.stringify(join(root, 'art/studio/page.ts'))};`,
    ...[...chosen.values()].map((file, i) => `import { pictures as g${i} } from ${JSON.stringify(file)};`),
    `globalThis.studio = openStudio({ ${names.map((name, i) => `${JSON.stringify(name)}: g${i}`).join(', ')} });`,
  ].join('\n');
  const result = await build({
    configFile: false,
    root,
    logLevel: 'error',
    publicDir: false,
    plugins: [
      {
        name: 'studio',
        // Before Vite's own, which would answer for files first.
        enforce: 'pre',
        resolveId: (id, importer = '') => {
          if (id === entry) return `\0${entry}`;
          const [, game] = dirname(importer) === games ? (/^\.\/\w+\/([\w-]+)\.ts$/.exec(id) ?? []) : [];
          return game && !isWanted(`${basename(importer, '.pictures.ts')}/${game}`) ? nothing : undefined;
        },
        load: (id) => (id === `\0${entry}` ? code : id === nothing ? 'export {}' : undefined),
      },
    ],
    build: { write: false, minify: false, rolldownOptions: { input: entry, output: { format: 'iife' } } },
    // The message names the file and the place in it.
  }).catch((error) => fail(error.message));
  return [result].flat()[0].output[0].code;
}

function isWanted(game) {
  return (
    wanted.length === 0 ||
    wanted.some((name) => `${game}/`.startsWith(`${name}/`) || name.startsWith(`${game}/`))
  );
}

async function openStudio() {
  const browser = await chromium.launch({
    executablePath: browserPath,
    args: ['--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist'],
  });
  browsers.push(browser);
  const page = await browser.newPage();
  await page.exposeFunction('readFile', (file) => readFileSync(join(root, file), 'base64'));
  await page.addScriptTag({ content: bundle });
  return page;
}

/** A game's pictures have a book of their own, so that two people can draw two games. */
function bookOf(id, file) {
  const [name, ...folders] = id.split('/').toReversed();
  const books = isSketch(file) ? '.cache/art/prints' : 'art/prints';
  return { book: join(root, books, `${folders.toReversed().join('/')}.json`), name };
}

async function render(page, { id, file }) {
  const { book, name } = bookOf(id, file);
  // `page.html#name` is a picture inside that page.
  const [target, inside] = file.split('#');
  const kept = join(root, target);
  const known = options.draft || options.force || !existsSync(kept) ? '' : printsIn(book)[name];
  try {
    const turns = options.turns ?? (options.draft ? 8 : undefined);
    // A look at a sheet needs no more pixels than the sheet shows.
    const widest = Math.max(...widthsOf().map(([width, height = 0]) => Math.max(width, height * 2)));
    const order = {
      id,
      turns: turns && Number(turns),
      known,
      accept: options.accept,
      ...(options.draft && options.contact && { widest }),
    };
    const { print, bytes, photo, seconds } = await page.evaluate(
      (order) => globalThis.studio.render(order),
      order,
    );
    if (photo) return keepModel({ id, kept, bytes, photo, seconds });
    if (options.accept && existsSync(kept)) remember(book, name, print);
    if (!bytes) return { id, path: inside || !existsSync(kept) ? undefined : kept };
    const data = Buffer.from(bytes, 'base64');
    const kind = inside ? '.webp' : extname(target);
    const path = options.draft ? resolve(root, options.out, id + kind) : kept;
    mkdirSync(dirname(path), { recursive: true });
    if (inside && !options.draft) putIntoPage(path, inside, bytes);
    else writeFileSync(path, data);
    if (!options.draft) remember(book, name, print);
    console.log(
      `${id}  ${seconds.toFixed(1)} s  ${Math.round(data.length / 1024)} KB  ${relative(root, path)}`,
    );
    return { id, path: inside && !options.draft ? undefined : path, drawn: true };
  } catch (error) {
    console.error(`${id}  ${error.message}`);
    return { id, failed: true };
  }
}

/** A model is made in a moment: the file itself tells whether it has changed. Sheets show a photo of it. */
function keepModel({ id, kept, bytes, photo, seconds }) {
  const data = Buffer.from(bytes, 'base64');
  const path = options.draft ? resolve(root, options.out, `${id}.glb`) : kept;
  const look = resolve(root, options.out, `${id}.png`);
  const isNew = !existsSync(path) || !readFileSync(path).equals(data);
  for (const file of [path, look]) mkdirSync(dirname(file), { recursive: true });
  writeFileSync(look, Buffer.from(photo, 'base64'));
  if (!isNew) return { id, path: look };
  writeFileSync(path, data);
  console.log(
    `${id}  ${seconds.toFixed(1)} s  ${Math.round(data.length / 1024)} KB  ${relative(root, path)}`,
  );
  return { id, path: look, drawn: true };
}

/** A picture for the workshop's own eyes, never committed. */
function isSketch(file) {
  return file.startsWith('.cache/');
}

function printsIn(book) {
  return existsSync(book) ? JSON.parse(readFileSync(book, 'utf8')) : {};
}

function remember(book, name, print) {
  mkdirSync(dirname(book), { recursive: true });
  const entries = Object.entries({ ...printsIn(book), [name]: print }).toSorted(([a], [b]) =>
    a < b ? -1 : 1,
  );
  writeFileSync(book, `${JSON.stringify(Object.fromEntries(entries), null, 2)}\n`);
}

/** Makes the picture the source of the page's image with that id, so that the page needs no second file. */
function putIntoPage(path, id, bytes) {
  const text = readFileSync(path, 'utf8');
  const place = new RegExp(`(id="${id}"[^>]*? src=")[^"]*`, 's');
  if (!place.test(text)) throw new Error(`${path} has no picture called ${id}`);
  writeFileSync(path, text.replace(place, `$1data:image/webp;base64,${bytes}`));
}

/** `480,160x213`: a width, or a frame that the picture fills. */
function widthsOf() {
  return options.width.split(',').map((size) => size.split('x').map(Number));
}

/** All pictures of this run side by side, at each width in which they are shown. */
async function contactSheet(page, results) {
  const widths = widthsOf();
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
  const cell = widths.reduce((sum, [width]) => sum + width + 4, -4);
  const columns = Math.max(1, Math.min(cells.length, Math.floor(1500 / (cell + 12))));
  await page.setViewportSize({ width: columns * (cell + 12) + 12, height: 40 });
  await page.setContent(`<style>
    body { margin: 6px; background: ${options.ground}; color: #99a; font: 11px sans-serif; display: grid;
      grid-template-columns: repeat(${columns}, ${cell}px); gap: 12px; align-items: end }
    figure { margin: 0; display: flex; flex-wrap: wrap; gap: 4px; align-items: end }
    img { display: block; aspect-ratio: auto; max-height: ${Math.max(...widths.flat()) * 2}px; object-fit: contain }
    figcaption { width: 100%; height: 14px; overflow: hidden }
  </style>${cells.join('')}`);
  const path = resolve(root, options.out, 'contact.png');
  mkdirSync(dirname(path), { recursive: true });
  await page.screenshot({ path, fullPage: true });
  console.log(`contact sheet  ${relative(root, path)}`);
}

function countOf(pictures) {
  return pictures === 1 ? '1 picture' : `${pictures} pictures`;
}

function fail(message) {
  console.error(message);
  process.exit(1);
}
