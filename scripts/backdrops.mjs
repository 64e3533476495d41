// Blurs each game's cover to a few pixels, which the page stretches behind it: a live blur holds up scrolling.
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';

const COVERS = resolve(import.meta.dirname, '../src/renderer/src/assets/games');
const FILE = resolve(COVERS, '../backdrops.json');
const PRINTS = resolve(import.meta.dirname, '../art/prints/backdrops.json');

const readJson = (file) => {
  try {
    return JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    return {};
  }
};

const coverNames = () =>
  readdirSync(COVERS)
    .filter((file) => file.endsWith('.webp'))
    .map((file) => basename(file, '.webp'))
    .toSorted();

const readCover = (name) => readFileSync(join(COVERS, `${name}.webp`));
const printOf = (bytes) => createHash('sha1').update(bytes).digest('base64url').slice(0, 8);

/** The covers that were drawn again since their backdrops were made. */
export const staleBackdrops = () => {
  const [prints, backdrops] = [readJson(PRINTS), readJson(FILE)];
  return coverNames().filter((name) => !backdrops[name] || prints[name] !== printOf(readCover(name)));
};

/** In the page of a browser. */
async function shrink(source) {
  const image = new Image();
  image.src = source;
  await image.decode();
  const isWide = image.width > image.height;
  const [width, height] = isWide ? [16, 9] : [12, 16];
  const draw = (picture, scale, blur) => {
    const canvas = Object.assign(document.createElement('canvas'), {
      width: width * scale,
      height: height * scale,
    });
    const pen = canvas.getContext('2d');
    pen.imageSmoothingQuality = 'high';
    pen.filter = blur ? `blur(${blur}px)` : 'none';
    // Past the edges, or the blur would let the ground shine in.
    const edge = blur * 2;
    pen.drawImage(picture, -edge, -edge, canvas.width + 2 * edge, canvas.height + 2 * edge);
    return canvas;
  };
  return draw(draw(image, 8, 6), 1, 0)
    .toDataURL('image/webp', 0.8)
    .split(',')[1];
}

/** Only the picture itself: the colour profile that browsers add is four times as long. */
function bare(base64) {
  const file = Buffer.from(base64, 'base64');
  for (let at = 12; at < file.length;) {
    const size = file.readUInt32LE(at + 4);
    const end = at + 8 + size + (size % 2);
    if (file.toString('latin1', at, at + 4) === 'VP8 ') {
      const head = Buffer.from('RIFF....WEBP', 'latin1');
      head.writeUInt32LE(4 + end - at, 4);
      return Buffer.concat([head, file.subarray(at, end)]).toString('base64');
    }
    at = end;
  }
  return base64;
}

/** Makes what is missing or old; `openPage` answers a page of a browser. */
export async function makeBackdrops(openPage) {
  const stale = staleBackdrops();
  if (stale.length === 0) return;
  const page = await openPage();
  const [oldPrints, old] = [readJson(PRINTS), readJson(FILE)];
  const [prints, backdrops] = [{}, {}];
  for (const name of coverNames()) {
    const bytes = readCover(name);
    const address = `data:image/webp;base64,${bytes.toString('base64')}`;
    backdrops[name] = stale.includes(name) ? bare(await page.evaluate(shrink, address)) : old[name];
    prints[name] = stale.includes(name) ? printOf(bytes) : oldPrints[name];
  }
  for (const [file, content] of [
    [FILE, backdrops],
    [PRINTS, prints],
  ]) {
    writeFileSync(file, `${JSON.stringify(content, null, 2)}\n`);
  }
  console.log(`backdrops  ${stale.length} made`);
}
