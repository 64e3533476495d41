// Makes the backdrops of the games' pages: each game's cover, blurred and reduced to a few pixels. The page
// stretches this small image. Blurring the cover in the page would make scrolling slow.
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, join, resolve } from 'node:path';

const COVERS = resolve(import.meta.dirname, '../src/renderer/src/assets/games');
const BACKDROPS_FILE = resolve(COVERS, '../backdrops.json');
const FINGERPRINTS_FILE = resolve(import.meta.dirname, '../art/prints/backdrops.json');

const readJson = (file) => {
  try {
    return JSON.parse(readFileSync(file, 'utf8'));
  } catch {
    return {};
  }
};

const listCovers = () =>
  readdirSync(COVERS)
    .filter((file) => file.endsWith('.webp'))
    .map((file) => basename(file, '.webp'))
    .toSorted();

const readCover = (name) => readFileSync(join(COVERS, `${name}.webp`));
const createFingerprint = (bytes) => createHash('sha1').update(bytes).digest('base64url').slice(0, 8);

/** Returns the games whose covers have changed since their backdrops were made. */
export const findOutdatedBackdrops = () => {
  const [fingerprints, backdrops] = [readJson(FINGERPRINTS_FILE), readJson(BACKDROPS_FILE)];
  return listCovers().filter(
    (name) => !backdrops[name] || fingerprints[name] !== createFingerprint(readCover(name)),
  );
};

/** Runs in a browser page. Returns the backdrop as a WebP in base64. */
async function blurCover(source) {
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
    const context = canvas.getContext('2d');
    context.imageSmoothingQuality = 'high';
    context.filter = blur ? `blur(${blur}px)` : 'none';
    // Draw the cover larger than the canvas. Otherwise the blur would mix its edges with the background.
    const edge = blur * 2;
    context.drawImage(picture, -edge, -edge, canvas.width + 2 * edge, canvas.height + 2 * edge);
    return canvas;
  };
  return draw(draw(image, 8, 6), 1, 0)
    .toDataURL('image/webp', 0.8)
    .split(',')[1];
}

/**
 * Removes everything except the picture from a WebP file. Browsers add a color profile that is four times as
 * long.
 */
function removeMetadata(base64) {
  const file = Buffer.from(base64, 'base64');
  for (let position = 12; position < file.length;) {
    const size = file.readUInt32LE(position + 4);
    const end = position + 8 + size + (size % 2);
    if (file.toString('latin1', position, position + 4) === 'VP8 ') {
      const head = Buffer.from('RIFF....WEBP', 'latin1');
      head.writeUInt32LE(4 + end - position, 4);
      return Buffer.concat([head, file.subarray(position, end)]).toString('base64');
    }
    position = end;
  }
  return base64;
}

/** Makes the backdrops that are missing or outdated. `openPage` opens a browser page. */
export async function updateBackdrops(openPage) {
  const outdatedNames = findOutdatedBackdrops();
  if (outdatedNames.length === 0) return;
  const page = await openPage();
  const [oldFingerprints, oldBackdrops] = [readJson(FINGERPRINTS_FILE), readJson(BACKDROPS_FILE)];
  const [fingerprints, backdrops] = [{}, {}];
  for (const name of listCovers()) {
    const bytes = readCover(name);
    const address = `data:image/webp;base64,${bytes.toString('base64')}`;
    backdrops[name] = outdatedNames.includes(name)
      ? removeMetadata(await page.evaluate(blurCover, address))
      : oldBackdrops[name];
    fingerprints[name] = outdatedNames.includes(name) ? createFingerprint(bytes) : oldFingerprints[name];
  }
  for (const [file, content] of [
    [BACKDROPS_FILE, backdrops],
    [FINGERPRINTS_FILE, fingerprints],
  ]) {
    writeFileSync(file, `${JSON.stringify(content, null, 2)}\n`);
  }
  console.log(`backdrops  ${outdatedNames.length} made`);
}
